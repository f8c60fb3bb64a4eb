#pragma once
#include "ui/windows/BaseUI.h"

class CommonHeroItem;
class LoopScrollRect;

// The window with the heroes, soldiers and titan of one army. Parameters: [Ref<Msg::S2CWorldGetMarch>, whether numbers
// are shown] for a march, or [Ref<Msg::BattleReportTroop>] for an army in a report.
class TroopDetailUiInfo : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;

private:
    BOUND(TroopDetailUiInfo)
    void UpdateDataSelfSoldier(const Msg::MarchDetail& march, bool showDetail);
    void UpdateDataSoldiers(const Msg::BattleReportTroop& troop);
    void ShowTitan(const Ref<Msg::SpyTitan>& titan);

    Handle<LoopScrollRect> soldierScroll;
    std::vector<Handle<CommonHeroItem>> heroItems;
    Handle<BaseItemData> titanCell;  // the army's titan; may be missing in the template
    Handle<Text> titanText, powerText, soldierCountText;
    Handle<SceneObject> emptyGo;
};
