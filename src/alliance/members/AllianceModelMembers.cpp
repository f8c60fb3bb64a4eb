// Who is in an alliance, who wants to be, and who could be asked.
#include "alliance/members/AllianceModel.h"
#include "net/AskServer.h"
#include "net/ModelManager.h"
#include "player/PlayerInfoModel.h"
#include "protocol/RouteName.h"
#include "ui/windows/UIManager.h"

namespace {

constexpr size_t kOpenFirst = 3, kOwnLanguageFirst = 7;

template <class List>
List StrongestFirst(List list) {
    std::stable_sort(list.begin(), list.end(),
                     [](const auto& a, const auto& b) { return a->fightPower > b->fightPower; });
    return list;
}

bool HasRoom(const Msg::AllianceInfo& alliance) { return alliance.playerCount < alliance.maxPlayerCount; }

// Moves the first so many of them that fit.
template <class Condition>
void Pick(AllianceModel::Alliances& from, AllianceModel::Alliances& to, size_t most, const Condition& fits) {
    for (auto alliance = from.begin(); alliance != from.end() && most > 0;) {
        if (!fits(**alliance)) {
            ++alliance;
            continue;
        }
        to.push_back(*alliance);
        alliance = from.erase(alliance);
        --most;
    }
}

// For a player who looks for an alliance: a few that he can enter at once, then others that speak his language.
AllianceModel::Alliances SortForJoining(AllianceModel::Alliances alliances) {
    if (alliances.size() < 2) return alliances;
    const int language = Model<PlayerInfoModel>()->GetPlayerInfo()->Langue;
    AllianceModel::Alliances rest = StrongestFirst(std::move(alliances)), sorted;
    const auto suits = [=](const Msg::AllianceInfo& one) { return one.language == language && HasRoom(one); };
    Pick(rest, sorted, kOpenFirst, [&](const auto& one) { return suits(one) && one.isOpen; });
    Pick(rest, sorted, kOwnLanguageFirst, suits);
    std::stable_sort(rest.begin(), rest.end(), [](const auto& a, const auto& b) {
        return std::pair(-a->fightPower, a->playerCount) < std::pair(-b->fightPower, b->playerCount);
    });
    sorted.insert(sorted.end(), rest.begin(), rest.end());
    return sorted;
}

}  // namespace

// ---- Members ----

void AllianceModel::AskMembers(int64_t allianceId, Action arrived) {
    IsInMyAlliance = IsMyAlliance(allianceId);
    AskServerFor<Msg::AllianceMemberListResult>(RouteName::AllianceMemberList,
                                                Msg::AllianceMemberList{.allianceId = allianceId},
                                                {this, [this, arrived](const auto& answer) {
                                                     AlliancePlayerInfos = answer->players;
                                                     arrived();
                                                 }});
}

AllianceModel::Members AllianceModel::GetMemberListByType(int type) const {
    Members members;
    for (const Member& member : AlliancePlayerInfos)
        if (type == kAllMembers || member->position == type || (type == kOfficers && member->position == kBoss))
            members.push_back(member);
    std::stable_sort(members.begin(), members.end(), [](const Member& a, const Member& b) {
        return std::tuple(-a->position, -a->level, -a->fightPower, a->name) <
               std::tuple(-b->position, -b->level, -b->fightPower, b->name);
    });
    return members;
}

int AllianceModel::GetAlliancePositon3Count() const {
    return static_cast<int>(std::count_if(AlliancePlayerInfos.begin(), AlliancePlayerInfos.end(),
                                          [](const Member& member) { return member->position == kOfficer; }));
}

// ---- Applications ----

void AllianceModel::CheckApplyList(Action arrived) {
    AskServerFor<Msg::AllianceApplyListResult>(RouteName::AllianceApplyList, Msg::AllianceApplyList{},
                                               {this, [this, arrived](const auto& answer) {
                                                    ApplyPlayerInfos = answer->players;
                                                    ShowApplicationsWait();
                                                    arrived();
                                                }});
}

void AllianceModel::ShowApplicationsWait() {
    ApplyPlayerInfos.empty() ? RemoveAllianceRedPoint(AllianceRedPointType::Applications)
                             : AddAllianceRedPoint(AllianceRedPointType::Applications);
}

void AllianceModel::ReplyApply(const Member& applicant, bool agree, Answer<int> answered) {
    AskServerFor<Msg::Result>(RouteName::ReplyApply, Msg::ReplyApply{.agree = agree, .uid = applicant->playerUid},
                              {this, [this, applicant, answered](const auto& answer) {
                                   if (answer->errorCode < 1) std::erase(ApplyPlayerInfos, applicant);
                                   ShowApplicationsWait();
                                   answered(answer->errorCode);
                               }});
}

// ---- Other alliances ----

void AllianceModel::SearchAllianceForJoin(const std::string& text, Answer<Alliances> found, bool isForJoining) {
    AskServerFor<Msg::SearchAllianceResult>(
        RouteName::SearchAlliance, Msg::SearchAlliance{.name = text}, [found, isForJoining](const auto& answer) {
            found(isForJoining ? SortForJoining(answer->alliances) : StrongestFirst(answer->alliances));
        });
}

void AllianceModel::CheckAllianceList(Answer<Alliances> found) {
    AskServerFor<Msg::SearchAllianceResult>(RouteName::LookOtherAlliance, Msg::LookOtherAlliance{},
                                            [found](const auto& answer) { found(StrongestFirst(answer->alliances)); });
}

// ---- Becoming a member ----

static void OpenOwnAlliance() {
    UIManager::CloseAllUi();
    UIManager::OpenMenuUI(UIName::UI_Alliance);
}

void AllianceModel::JoinAlliance(int64_t allianceId) {
    if (!IsHallThere()) return UIManager::ShowNoticeByLangueKey("Tips.LeagueLocked");
    AskServer(RouteName::JoinAlliance, Msg::JoinAlliance{.allianceId = allianceId}, &OpenOwnAlliance);
}

void AllianceModel::ApplyJoinAlliance(const Alliance& alliance, Action done) {
    if (!IsHallThere()) return UIManager::ShowNoticeByLangueKey("Tips.LeagueLocked");
    if (!HasRoom(*alliance)) return UIManager::ShowNoticeByLangueKey("Balloon.GuildisFull");
    AskServer(RouteName::ApplyJoinAlliance, Msg::ApplyJoinAlliance{.allianceId = alliance->allianceId},
              [alliance, done] {
                  alliance->isApply = true;
                  done();
              });
}

void AllianceModel::CanceApplying(const Alliance& alliance, Action done) {
    AskServer(RouteName::CanceApplying, Msg::CanceApplying{.allianceId = alliance->allianceId}, [alliance, done] {
        alliance->isApply = false;
        done();
    });
}

void AllianceModel::ReplyInvite(const Alliance& alliance, bool agree, Action done) {
    AskServer(RouteName::ReplyInvite, Msg::ReplyInvite{.allianceId = alliance->allianceId, .agree = agree},
              agree ? Action(&OpenOwnAlliance) : std::move(done));
}

// ---- Invitations ----

void AllianceModel::GetCouldAddAlliancePlayers(const std::string& name, Answer<Members> found) {
    AskServerFor<Msg::SearchPlayerResult>(RouteName::SearchPlayer, Msg::SearchPlayer{.name = name},
                                          [found](const auto& answer) {
                                              if (answer->players.empty())
                                                  UIManager::ShowNoticeByLangueKey("UI.NoSearchPlayer");
                                              found(StrongestFirst(answer->players));
                                          });
}

void AllianceModel::InviteOtherJoinAlliance(int64_t uid, Action done) {
    AskServer(RouteName::InviteJoinAlliance, Msg::InviteJoinAlliance{.uid = uid}, std::move(done));
}

void AllianceModel::AskInvitations(Answer<Alliances> arrived) {
    AskServerFor<Msg::AllianceInvitationListResult>(RouteName::AllianceInvitationList, Msg::AllianceInvitationList{},
                                                    [arrived](const auto& answer) { arrived(answer->alliances); });
}
