#pragma once

class BuildingNameTips;

// What floats over the city: the names of its buildings while it is being dragged, and nothing at all while a building
// is being upgraded in its window or moved.
class CityLabels : public Component {
public:
    void OnCreate() override;
    void OnFrame() override;

private:
    BOUND(CityLabels)
    void ShowBuildName();
    void HideBuildName();

    std::vector<Handle<BuildingNameTips>> names_;
};
