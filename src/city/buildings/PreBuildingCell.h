#pragma once

namespace engine {
class Image;
class Text;
}  // namespace engine

// A building that has to reach a level first.
class PreBuildingCell : public Component {
public:
    void Show(int buildLevelId);

private:
    BOUND(PreBuildingCell)
    Handle<Image> preBuildingImage;
    Handle<Text> preBuildingName, preBuildingLevel;
};
