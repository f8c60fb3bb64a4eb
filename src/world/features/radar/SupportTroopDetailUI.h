#pragma once
#include "core/OvrenUtils.h"
#include "hero/roster/CommonHeroItem.h"
#include "ui/widgets/BaseItemData.h"
#include "world/marches/detail/RadarMarchWindow.h"

// The window about troops that come to help the player, with the effects on their soldiers.
class SupportTroopDetailUI : public RadarMarchWindow {
public:
    void InitUIData(const Values& parameters) override;

private:
    BOUND(SupportTroopDetailUI)
    void RedarArmyDetils(const Msg::RebarArmyInfo& answer);
    void ArmyData(const Msg::MarchDetail& detail);

    std::vector<Handle<CommonHeroItem>> heroItem;
    Handle<BaseItemData> titan;
    Handle<Text> titanText, Power_var, Population_var;
    Handle<SceneObject> troopUnit, Buffdetail, HaveSoliderEffect, NoSoliderEffect;
    OvrenUtils::Cells soldierCells_, effectCells_;
};
