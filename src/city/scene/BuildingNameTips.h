#pragma once

class MainPlainLand;
namespace engine {
class Text;
}

// The name of a building, which stands before it on the screen.
class BuildingNameTips : public Component {
public:
    void Init(const MainPlainLand& land);
    void OnLateFrame() override;

private:
    BOUND(BuildingNameTips)
    Handle<Text> buildName;
    Vector3 place_{0};
};
