#pragma once
#include "core/OvrenUtils.h"
#include "ui/widgets/BaseItemData.h"
#include "world/marches/detail/RadarMarchWindow.h"

class CommonHeroItem;

// A cell that shows one bonus of an army that the radar has seen.
class RaderBuffCell : public BaseItemData {
public:
    void ChangeData(int index, const Value& item) override;  // `item`: a buffdetailInfo

private:
    BOUND(RaderBuffCell)
    Handle<Text> Desc, Data;
};

// The window about an army on its way to the player, as far as the radar shows it.
class TroopDetailUIDataInfo : public RadarMarchWindow {
public:
    void InitUIData(const Values& parameters) override;

private:
    BOUND(TroopDetailUIDataInfo)
    std::string Describe() const;
    void RedarArmyDetils(const Msg::RebarArmyInfo& answer);

    std::vector<Handle<CommonHeroItem>> heroItems;
    Handle<BaseItemData> titanCell;  // the army's titan; may be missing in the template
    Handle<Text> titanText, powerText, soldierCountText, buffDesc;
    Handle<SceneObject> soldierContent, buffContent;
    OvrenUtils::Cells soldierCells_, buffCells_;
};
