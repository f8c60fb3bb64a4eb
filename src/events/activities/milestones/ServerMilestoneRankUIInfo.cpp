/*
 * Shows how alliances rank in one milestone. The window gets the table row, asks the server for
 * the ranking, and fills both the list and a separate row for the player's alliance. A list cell
 * draws its own entry but doesn't know the milestone, so the window adds the prize through the
 * handler it registers with the list.
 */
#include "events/activities/milestones/ServerMilestoneRankUIInfo.h"

#include "alliance/members/AllianceLogoImageGroup.h"
#include "alliance/members/AllianceModel.h"
#include "city/bag/BagModel.h"
#include "city/screen/ResourceModel.h"
#include "core/OvrenUtils.h"
#include "net/ModelManager.h"
#include "net/ServerRequests.h"
#include "player/PlayerInfoModel.h"
#include "player/RankModel.h"
#include "player/RoleModel.h"
#include "rules/MilestoneUnlock.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/LoopScrollRect.h"
#include "ui/windows/UIManager.h"

BIND(MilestonePrize, iconImage, iconBgImage, itemCount)
BIND(MilestoneRankCell, prize, Rank1, Rank2, Rank3, Logo, rankText, PlayName, AllianceName, scoreText,
     OnShowAllianceInfo)
BIND(ServerMilestoneRankUIInfo, loopScrollRect, rankTitleText, rankTxt, allianceText, nameText, icoImag, awardGo,
     noRankGo, noRankIndexGo, ownRow)

void MilestonePrize::Show(const Ovren::GDS::Milepost& milepost, int rank) {
    const auto& counts = milepost.GetDoneRewardCount();
    const auto item = ItemNewManager::Instance()->GetDataByID(ResourceModel::ChangeItemId(milepost.GetDoneRewardID()));
    // Ranks start at 1: with counts of 500 and 300, rank 2 gets 300, while rank 0 and rank 3 hide
    // the prize. The check also keeps the index below in range.
    const bool isGiven = item && rank >= 1 && rank <= std::ssize(counts);
    Owner().SetActive(isGiven);
    if (!isGiven) return;
    BagModel::SetItemIcon(iconImage, *item);
    BagModel::GetQualityIcon(item->GetQuality(), iconBgImage);
    itemCount->SetText(Word("UI.NameAndCount", {Word(item->GetName()), counts[rank - 1]}));
}

void MilestoneRankCell::ChangeData(int, const Value& item) {
    _rankInfo = item.As<Ref<Msg::MilestoneRankData>>();
    // The counter rises with each medal, so rank 2 lights only Rank2, and ranks beyond 3 light
    // none.
    for (int rank = 1; const auto& medal : {Rank1, Rank2, Rank3}) medal->SetActive(_rankInfo->rank == rank++);
    rankText->SetText(std::to_string(_rankInfo->rank));
    Logo->InitLogo(_rankInfo->logo);
    PlayName->SetText(OvrenUtils::CovrtToALlName(_rankInfo->allianceShortName, _rankInfo->allianceName));
    AllianceName->SetText(_rankInfo->allianceName);
    scoreText->SetText(OvrenUtils::GetStrForNumber(_rankInfo->value));
    // Comes last, and passes the cell on so that OnBaseItem can add the prize.
    handlerItemData(Handle(this));
}

void MilestoneRankCell::OnShowAllianceInfo() {
    RankModel::GetAllianceData(_rankInfo->allianceId, &RankModel::OpenAlliance);
}

// ---- The window with the ranking

void ServerMilestoneRankUIInfo::InitUIData(const Values& parameters) {
    if (parameters.empty()) return;
    milepost = parameters[0].As<Ref<Ovren::GDS::Milepost>>();
    // Registered before the request, so that the handler is in place when the answer fills the
    // list.
    loopScrollRect->RegisterHandler({this, &ServerMilestoneRankUIInfo::OnBaseItem});
    FetchFromServer<Msg::MilestoneRankList>(Msg::MilestoneGetRankData{.id = milepost->GetId()},
                                            {this, [this](const auto& answer) { ShowRanking(*answer); }});
    const int goal = milepost->GetGoalType();
    rankTitleText->SetText(Word(goal == MilestoneGoal::AlliancePower     ? "UI.Power"
                                : goal == MilestoneGoal::AllianceColossi ? "UI.Count"
                                                                         : "UI.Score"));
}

// Shows the ranking, and the entry of the player's alliance again in a row of its own. After the end of the milestone,
// that is the entry with the final rank of the player's alliance.
void ServerMilestoneRankUIInfo::ShowRanking(const Msg::MilestoneRankList& ranking) {
    const auto milestone = Model<MilestoneModel>()->GetMilestoneData(milepost->GetId(), false);
    const int64_t own = Model<AllianceModel>()->GetAllianceInfo()->allianceId;
    Msg::MilestoneRankData MyRank;
    // While the milestone runs, the alliance's id picks the entry. Afterwards the rank stored with
    // the milestone does: with a stored rank of 2, the entry at rank 2 is taken whatever its
    // alliance id. If nothing matches, MyRank stays as created, and ShowOwnRow treats a rank of 0
    // as no rank.
    for (const auto& entry : ranking.rankData)
        if (milestone &&
            (milestone->AState == AwardState::process ? entry->allianceId == own : entry->rank == milestone->Rank()))
            MyRank = *entry;
    noRankGo->SetActive(ranking.rankData.empty());
    FillCells(loopScrollRect, ranking.rankData);
    ShowOwnRow(MyRank);
}

void ServerMilestoneRankUIInfo::ShowOwnRow(const Msg::MilestoneRankData& MyRank) {
    noRankIndexGo->SetActive(MyRank.rank == 0);
    ownRow->SetActive(MyRank.rank != 0);
    // Hides itself when the rank is 0 or beyond the last prize, so it needs no check here.
    awardGo->Show(*milepost, MyRank.rank);
    const auto player = Model<PlayerInfoModel>()->GetPlayerInfo();
    rankTxt->SetText(std::to_string(MyRank.rank));
    allianceText->SetText(OvrenUtils::CovrtToALlName(MyRank.allianceShortName, MyRank.allianceName));
    nameText->SetText(OvrenUtils::CovrtToALlName(MyRank.allianceShortName, player->name));
    RoleModel::SetHeadImage(icoImag, player->HeadId);
}

void ServerMilestoneRankUIInfo::OnBaseItem(Handle<BaseItemData> cell) {
    // The prize follows the position in the list, not the rank in the entry: index 0 gets the
    // first count. Both agree as long as the entries arrive sorted by rank, from 1 and without
    // gaps.
    Cast<MilestoneRankCell>(cell)->prize->Show(*milepost, cell->GetMyIndex() + 1);
}
