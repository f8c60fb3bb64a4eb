#pragma once
#include "city/troops/TroopUnit.h"
#include "ui/windows/BaseUI.h"

class LoopScrollRect;

// The window that lists the player's soldiers: all, those at home, or those in marches.
class TroopAllDetailUIInfo : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;
    void OnToggle(int index);  // lists soldiers; 0: all, 1: those at home, 2: those in marches

private:
    BOUND(TroopAllDetailUIInfo)
    struct Group {
        std::vector<UnitCellData> units;
        int64_t count = 0, power = 0;
    };
    void UpdateTroop();
    void ShowGroup();

    Handle<LoopScrollRect> loop;
    std::vector<Handle<Toggle>> tabs;
    Handle<Text> tabText, totalNameText, totalSoilderText, powerNameText, ownerPowerText, woundedSoilderText;
    Handle<SceneObject> noTroops;

    std::array<Group, 3> groups_;
    int shown_ = 0;
};
