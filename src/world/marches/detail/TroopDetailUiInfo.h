#pragma once
#include "ui/windows/BaseUI.h"

class CommonHeroItem;
class LoopScrollRect;
namespace Msg {
struct BattleReportTroop;
struct MarchDetail;
struct SpyTitan;
}  // namespace Msg
namespace engine {
class Text;
}

// The heroes, soldiers and titan of one march: [Ref<Msg::S2CWorldGetMarch>, whether numbers are shown], or of one side
// in a report: [Ref<Msg::BattleReportTroop>].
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
    Handle<BaseItemData> titanCell;  // may be missing in the template
    Handle<Text> titanText, powerText, soldierCountText;
    Handle<SceneObject> emptyGo;
};
