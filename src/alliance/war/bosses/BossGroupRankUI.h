#pragma once
#include "core/OvrenUtils.h"
#include "events/activities/RankBadge.h"
#include "ui/widgets/LoopScrollRect.h"
#include "ui/windows/BaseUI.h"
#include "ui/windows/UIMaskManager.h"

// The window that ranks the alliances in the event of the group bosses, with the player's own alliance below.
class BossGroupRankUI : public BaseUI {
public:
    // `parameters`: [the ranking: Ref<Msg::ActRankInfo>, the event: Ref<Msg::ActivityInfo>]
    void InitUIData(const Values& parameters) override;
    void OpenHelpDetail();

private:
    BOUND(BossGroupRankUI)
    void LateShowRankList();
    void ShowOwnPlace(const Ref<Msg::RankInfo>& own);

    Handle<Image> headImage;
    Handle<Text> nameText, allianceText, scoreText;
    Handle<RankBadge> badge;
    Handle<SceneObject> inAllianceGo, noAllianceGo, noDataGo, rewardRoot;
    Handle<LoopScrollRect> rankScroll;
    Handle<UIMaskManager> maskManager;

    Ref<Msg::ActRankInfo> rankInfos;
    OvrenUtils::Cells cellGos;
};
