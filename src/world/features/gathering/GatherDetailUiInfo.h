#pragma once
#include "hero/roster/CommonHeroItem.h"
#include "ui/widgets/BaseItemData.h"
#include "ui/widgets/LoopScrollRect.h"
#include "world/features/gathering/DepositWindow.h"
#include "world/model/WorldItemModel.h"

// The window of a deposit: free, taken by another player, or with the player's own troops at work.
class GatherDetailUiInfo : public DepositWindow {
public:
    void UpdateData();
    void OnClickGather();
    void OnGatherBack();
    void OnGatherSpeedChange() { OfferGatheringBuff(); }
    void OpenWorldHelp();
    void SetButtonState(bool state);

    void OnResume() override;
    void OnFrame() override;

private:
    BOUND(GatherDetailUiInfo)
    void ShowNode() override;
    bool IsOwnGathering() const;
    void UpdateSelfData(const Msg::S2CWorldGetDetail& detail);
    void UpdateDataSelfSoldier(const Ref<Msg::S2CWorldGetMarch>& answer);
    void UpdateOtherData(const Msg::S2CWorldGetDetail& detail);

    Handle<SceneObject> selfDetail, otherDetail, gatherBuffGo, ownerAllianceGo;
    Handle<Text> dropTitleText, rightOwnNameText, fightText, soldierCountText;
    Handle<LoopScrollRect> soldierScroll;
    std::vector<Handle<CommonHeroItem>> heroItem;
    Handle<BaseItemData> titan;  // the titan that marches with the gatherers; may be missing in the template
    Ref<WorldItemModel> worldModel;
};
