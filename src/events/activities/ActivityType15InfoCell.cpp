#include "events/activities/ActivityType15InfoCell.h"

#include "alliance/members/AllianceLogoImageGroup.h"
#include "content/AssetManager.h"
#include "core/OvrenUtils.h"
#include "events/activities/ActivityModel.h"
#include "events/activities/RankBadge.h"
#include "net/ModelManager.h"
#include "player/RankModel.h"
#include "player/RoleModel.h"
#include "ui/windows/BaseUI.h"
#include "ui/windows/UIManager.h"

BIND(ActivityType15InfoCell, badge, rankGo, emptyRankGo, playerGo, rewardsRoot, playerPic, Logo, name, allianceName,
     score, OnClickPlayer)
BIND(LoopActivityRankCell, OpenPlayerInfoWin)

// Id of the event of the group bosses; its ranking shows the names of alliances, not of players.
static constexpr int kBossGroupActivity = 7;

void ActivityType15InfoCell::ChangeData(int /*index*/, const Value& item) {
    entity = item.As<LoopActivityRankEntity>();
    rankGo->SetActive(bool(entity.rankInfo));
    emptyRankGo->SetActive(!entity.rankInfo);
    entity.rankInfo ? InitRank() : InitEmptyRank();
    const int rank = entity.rankInfo ? entity.rankInfo->rank : entity.rankIndex;
    badge->InitRankTitle(rank);
    ActivityRewards::Show(RewardsFor(rank), rewardsRoot, cellGos, entity.maskManager);
}

void ActivityType15InfoCell::InitRank() {
    const Msg::RankInfo& info = *entity.rankInfo;
    const bool hasFlag = entity.IsAllianceRank && !info.allianceLogo.empty();
    playerGo->SetActive(!hasFlag);
    Logo->Owner().SetActive(hasFlag);
    hasFlag ? Logo->InitLogo(info.allianceLogo) : RoleModel::SetHeadImage(playerPic, info.playerHead);
    const bool isAlliance = entity.activityId == kBossGroupActivity && !info.allianceName.empty();
    name->SetText(OvrenUtils::CovrtToALlName(info.allianceShortName, isAlliance ? info.allianceName : info.playerName));
    allianceName->SetText(info.allianceName);
    score->SetText(OvrenUtils::GetStrForNumber(info.rankValue));
}

void ActivityType15InfoCell::InitEmptyRank() {
    playerGo->SetActive(true);
    Logo->Owner().SetActive(false);
    playerPic->SetEnabled(true);  // the reused row may have hidden the picture for another entry
    playerPic->SetSprite(AssetManager::Instance()->LoadSpriteFromAtlas("Item_bg_Q_Unable", AssetManager::Atlas_Item));
    score->SetText("");
}

ActivityRewards::Items ActivityType15InfoCell::RewardsFor(int /*rank*/) const { return entity.ListRewards(); }

void ActivityType15InfoCell::OnClickPlayer() {
    if (!entity.rankInfo) return;
    if (entity.IsAllianceRank)
        RankModel::GetAllianceData(entity.rankInfo->id, &RankModel::OpenAllianceAlone);
    else
        UIManager::OpenMenuUI(UIName::UI_OtherPlayerInfo_win, {entity.rankInfo->id});
}

void LoopActivityRankCell::OpenPlayerInfoWin() { OnClickPlayer(); }

ActivityRewards::Items LoopActivityRankCell::RewardsFor(int rank) const {
    return ActivityModel::RewardsOf(
        Model<ActivityModel>()->GetTaskRewardsForRank(entity.activityId, entity.stage, rank));
}
