#pragma once
#include "ui/windows/UISounds.h"

namespace engine {
class Image;
class Text;
}  // namespace engine

// How much of one resource a healing takes. When the player has less, it leads to the items of that resource.
class BuildingHospitalResCell : public UISounds {
public:
    void Init(int type, int64_t need);
    bool Refresh(int64_t need);  // whether he has enough
    void ClickSupplyBtn();

private:
    BOUND(BuildingHospitalResCell)
    Handle<Image> EnoughIcon;
    Handle<Text> ResCount;
    Handle<SceneObject> SupplyBtn;
    Color enoughColor, missingColor;
    int type_ = 0;
};
