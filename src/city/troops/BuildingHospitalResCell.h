#pragma once
#include "ui/windows/UISounds.h"

// A widget that shows the amount of one resource that a healing costs. If the player has less, a button opens the items
// of that resource.
class BuildingHospitalResCell : public UISounds {
public:
    void Init(int type, int64_t need);
    bool Refresh(int64_t need);  // shows the needed amount; returns whether the player has enough
    void ClickSupplyBtn();

private:
    BOUND(BuildingHospitalResCell)
    Handle<Image> EnoughIcon;
    Handle<Text> ResCount;
    Handle<SceneObject> SupplyBtn;
    Color enoughColor, missingColor;
    int type_ = 0;
};
