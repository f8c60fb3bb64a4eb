// The part of AllianceModel about the members of an alliance, applicants, and players who can be invited.
#include "alliance/members/AllianceModel.h"
#include "core/OvrenUtils.h"
#include "gds/ServerConfig.h"
#include "net/ModelManager.h"
#include "net/ServerRequests.h"
#include "player/PlayerInfoModel.h"
#include "player/RankModel.h"
#include "rules/ChatType.h"
#include "social/chat/ChatModel.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

namespace {

constexpr size_t kOpenFirst = 3, kOwnLanguageFirst = 7;

template <class List>
List StrongestFirst(List list) {
    std::stable_sort(list.begin(), list.end(),
                     [](const auto& a, const auto& b) { return a->fightPower > b->fightPower; });
    return list;
}

template <class List>
typename List::value_type EntryAt(const List& list, int index) {
    return index >= 0 && index < std::ssize(list) ? list[index] : nullptr;
}

template <class List>
void RemoveEntryAt(List& list, int index) {
    if (index >= 0 && index < std::ssize(list)) list.erase(list.begin() + index);
}

// Converts the members' logout times to server time. The server sends "so many seconds ago", which is only true on
// arrival.
AllianceModel::Members WithMoments(AllianceModel::Members players) {
    for (const auto& player : players) player->logoutTime = OvrenUtils::GetCurrentSeverTime() - player->logoutTime;
    return players;
}

// Returns the player's index, or the size of the list if the player isn't in it.
int IndexOfPlayer(const AllianceModel::Members& players, int64_t uid) {
    const auto found = std::ranges::find(players, uid, [](const auto& player) { return player->playerUid; });
    return static_cast<int>(found - players.begin());
}

// Moves alliances that fulfil the condition from `from` to the end of `to`, in their order, and at most `most` of them.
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

// Sorts alliances for a player who wants to join one. First come a few in the player's language that have room and can
// be joined at once, then a few others in that language that have room. The rest follow by power.
AllianceModel::Alliances SortForJoining(AllianceModel::Alliances alliances) {
    if (alliances.size() < 2) return alliances;
    const int language = Model<PlayerInfoModel>()->GetPlayerInfo()->Langue;
    AllianceModel::Alliances rest = StrongestFirst(std::move(alliances)), sorted;
    const auto suits = [=](const Msg::AllianceInfo& one) {
        return one.language == language && AllianceModel::HasRoom(one);
    };
    Pick(rest, sorted, kOpenFirst, [&](const auto& one) { return suits(one) && one.isOpen; });
    Pick(rest, sorted, kOwnLanguageFirst, suits);
    std::stable_sort(rest.begin(), rest.end(), [](const auto& a, const auto& b) {
        return std::pair(-a->fightPower, a->playerCount) < std::pair(-b->fightPower, b->playerCount);
    });
    sorted.insert(sorted.end(), rest.begin(), rest.end());
    return sorted;
}

}  // namespace

// ---- Members of an alliance ----

void AllianceModel::AskMembers(int64_t allianceId, Action arrived) {
    IsInMyAlliance = IsMyAlliance(allianceId);
    FetchFromServer<Msg::AllianceMemberListResult>(Msg::AllianceMemberList{.allianceId = allianceId},
                                                   {this, [this, arrived](const auto& answer) {
                                                        InitMember(*answer);
                                                        arrived();
                                                    }});
}

void AllianceModel::InitMember(const Msg::AllianceMemberListResult& list) {
    AlliancePlayerInfos = WithMoments(list.players);
}

AllianceModel::Member AllianceModel::GetMemberByIndex(int index) const { return EntryAt(AlliancePlayerInfos, index); }

int AllianceModel::GetIndexById(int64_t uid) const {
    const int index = IndexOfPlayer(AlliancePlayerInfos, uid);
    return index < GetMemberCount() ? index : 0;
}

AllianceModel::Member AllianceModel::GetAlliancePlayerInfoById(int64_t uid) const {
    return GetMemberByIndex(IndexOfPlayer(AlliancePlayerInfos, uid));
}

void AllianceModel::AddMember(const Member& member) {
    if (std::ranges::none_of(AlliancePlayerInfos, [&](const Member& known) { return *known == *member; }))
        AlliancePlayerInfos.push_back(member);
}

void AllianceModel::RemoveMemberIndex(int index) { RemoveEntryAt(AlliancePlayerInfos, index); }

AllianceModel::Members AllianceModel::GetInfosByPosition(int position) const {
    Members members = AlliancePlayerInfos;
    std::erase_if(members, [=](const Member& member) { return member->position != position; });
    return members;
}

AllianceModel::Members AllianceModel::GetMemberListByType(int type) const {
    Members members;
    for (const Member& member : AlliancePlayerInfos)
        if (type == kAllMembers || member->position == type || (type == kOfficers && member->position == kBoss))
            members.push_back(member);
    std::ranges::stable_sort(members, {}, [](const Member& member) {
        return std::tuple(-member->position, -member->level, -member->fightPower, ToLower(member->name));
    });
    return members;
}

int AllianceModel::GetAlliancePositon3Count() const { return static_cast<int>(GetInfosByPosition(kOfficer).size()); }

// ---- Applications to join the player's alliance ----

void AllianceModel::CheckApplyList(Action arrived) {
    FetchFromServer<Msg::AllianceApplyListResult>(Msg::AllianceApplyList{}, {this, [this, arrived](const auto& answer) {
                                                                                 InitApply(*answer);
                                                                                 arrived();
                                                                             }});
}

void AllianceModel::InitApply(const Msg::AllianceApplyListResult& list) {
    ApplyPlayerInfos = list.players;
    ApplyPlayerInfos.empty() ? RemoveAllianceRedPoint(AllianceRedPointType::Applications)
                             : AddAllianceRedPoint(AllianceRedPointType::Applications);
}

AllianceModel::Member AllianceModel::GetApplyByIndex(int index) const { return EntryAt(ApplyPlayerInfos, index); }

void AllianceModel::RemoveApplyIndex(int index) {
    RemoveEntryAt(ApplyPlayerInfos, index);
    if (ApplyPlayerInfos.empty()) RemoveAllianceRedPoint(AllianceRedPointType::Applications);
}

void AllianceModel::RemoveAllApply() {
    ApplyPlayerInfos.clear();
    RemoveAllianceRedPoint(AllianceRedPointType::Applications);
}

void AllianceModel::ReplyApply(int64_t uid, bool agree, Answer<int> answered) {
    if (!beingAnswered_.insert(uid).second) return;
    const auto take = [this, uid, answered](const Msg::Result& answer) {
        beingAnswered_.erase(uid);
        if (answer.errorCode < 1) RemoveApplyIndex(IndexOfPlayer(ApplyPlayerInfos, uid));
        answered(answer.errorCode);
    };
    SendUnlessPending(Msg::ReplyApply{.agree = agree, .uid = uid}, {this, take});
}

AllianceModel::Members AllianceModel::GetUnansweredApplications() const {
    Members applicants = ApplyPlayerInfos;
    std::erase_if(applicants, [this](const Member& one) { return beingAnswered_.contains(one->playerUid); });
    return applicants;
}

// Refuses each applicant by a request of its own. Responses come in the order of the requests, so `done` is called
// after the last response.
void AllianceModel::RefuseAllAllianceApply(Action done) {
    const Members applicants = GetUnansweredApplications();
    if (applicants.empty()) return done();
    for (const Member& applicant : applicants) {
        const auto answered = [this, isLast = applicant == applicants.back(), done](int errorCode) {
            if (errorCode >= 1) OvrenUtils::ErrorCodeShow(errorCode);
            if (!isLast) return;
            RemoveAllApply();
            done();
        };
        ReplyApply(applicant->playerUid, false, {this, answered});
    }
}

// ---- Other alliances ----

void AllianceModel::SearchAllianceForJoin(const std::string& text, Answer<Alliances> found, bool isForJoining) {
    FetchFromServer<Msg::SearchAllianceResult>(
        Msg::SearchAlliance{.name = text}, [found, isForJoining](const auto& answer) {
            found(isForJoining ? SortForJoining(answer->alliances) : StrongestFirst(answer->alliances));
        });
}

void AllianceModel::CheckAllianceList(Answer<Alliances> found) {
    FetchFromServer<Msg::SearchAllianceResult>(
        Msg::LookOtherAlliance{}, [found](const auto& answer) { found(StrongestFirst(answer->alliances)); });
}

bool AllianceModel::HasRoom(const Msg::AllianceInfo& alliance) {
    return alliance.playerCount < GetMaxAllianceMember(alliance);
}

std::string AllianceModel::GetMembersText(const Msg::AllianceInfo& alliance) {
    return OvrenUtils::OutOf(alliance.playerCount, GetMaxAllianceMember(alliance));
}

// ---- Joining an alliance ----

void AllianceModel::JoinAlliance(int64_t allianceId, Action joined, Action applied) {
    const auto look = [joined, applied](const Alliance& asked) {
        if (!asked) return;  // no data: the alliance no longer exists, and the player has already got a notice about it
        if (!asked->isApply) return joined();
        UIManager::ShowNoticeByLangueKey("Balloon.ApplyJoinAlliance");
        applied();
    };
    SendOrder(Msg::JoinAlliance{.allianceId = allianceId}, [allianceId, joined, look] {
        // The server has accepted the request. If the player isn't a member yet, either the player's new record is
        // still on its way, or the alliance has to accept the application first. `isApply` in the alliance's data tells
        // which.
        if (allianceId == 0 || Model<AllianceModel>()->IsInAlliance()) return joined();
        RankModel::AskAboutAlliance(allianceId, look);
    });
}

void AllianceModel::JoinAlliance(const Alliance& alliance, Action joined, Action applied) {
    JoinAlliance(alliance->allianceId, std::move(joined), [alliance, applied] {
        alliance->isOpen = false;
        alliance->isApply = true;
        applied();
    });
}

void AllianceModel::ApplyJoinAlliance(const Alliance& alliance, Action done) {
    if (!HasRoom(*alliance)) return UIManager::ShowNoticeByLangueKey("Balloon.GuildisFull");
    SendOrder(Msg::ApplyJoinAlliance{.allianceId = alliance->allianceId}, [alliance, done] {
        alliance->isApply = true;
        done();
    });
}

void AllianceModel::CanceApplying(const Alliance& alliance, Action done) {
    SendOrder(Msg::CanceApplying{.allianceId = alliance->allianceId}, [alliance, done] {
        alliance->isApply = false;
        done();
    });
}

// ---- Invitations that the player has received ----

void AllianceModel::AskInvitations(Action arrived) {
    const auto take = [this, arrived](const Ref<Msg::AllianceInvitationListResult>& list) {
        InitAllianceInvitationListResult(*list);
        arrived();
    };
    FetchFromServer<Msg::AllianceInvitationListResult>(Msg::AllianceInvitationList{}, {this, take});
}

void AllianceModel::InitAllianceInvitationListResult(const Msg::AllianceInvitationListResult& list) {
    AllianceInvitationListResult = list.alliances;
}

AllianceModel::Alliance AllianceModel::GetAllianceInvitationListResultByIndex(int index) const {
    return EntryAt(AllianceInvitationListResult, index);
}

void AllianceModel::RemoveInvitationListIndex(int index) { RemoveEntryAt(AllianceInvitationListResult, index); }

void AllianceModel::ReplyInvite(int64_t allianceId, bool agree, Action done, Action joined) {
    const auto drop = [this, allianceId, agree, done, joined] {
        const Alliances& all = AllianceInvitationListResult;
        const auto found = std::ranges::find(all, allianceId, [](const Alliance& one) { return one->allianceId; });
        RemoveInvitationListIndex(static_cast<int>(found - all.begin()));
        done();
        if (agree) joined();
    };
    // If the server refuses the player's reply to an invitation, the list of invitations may be out of date, so it is
    // fetched again.
    const auto askAnew = [this, done] { AskInvitations(done); };
    SendOrder(Msg::ReplyInvite{.allianceId = allianceId, .agree = agree}, {this, drop}, {this, askAnew});
}

// ---- Inviting other players ----

void AllianceModel::GetCouldAddAlliancePlayers(const std::string& name, Answer<Members> found, bool haveAlliance) {
    const auto take = [this, found](const Ref<Msg::SearchPlayerResult>& answer) {
        if (answer->players.empty()) UIManager::ShowNoticeByLangueKey("UI.NoSearchPlayer");
        InvitePlayerInfos = StrongestFirst(WithMoments(answer->players));
        found(InvitePlayerInfos);
    };
    FetchFromServer<Msg::SearchPlayerResult>(Msg::SearchPlayer{.name = name, .haveAlliance = haveAlliance},
                                             {this, take});
}

void AllianceModel::DropTaken(const std::string& name, Action done) {
    const auto drop = [this, done](const Ref<Msg::SearchPlayerResult>& free) {
        const auto isTaken = [&](const Member& found) {
            return IndexOfPlayer(free->players, found->playerUid) == std::ssize(free->players);
        };
        if (std::erase_if(InvitePlayerInfos, isTaken) > 0) done();
    };
    FetchFromServer<Msg::SearchPlayerResult>(Msg::SearchPlayer{.name = name}, {this, drop});
}

void AllianceModel::InviteOtherJoinAlliance(int64_t uid, Action done) {
    if (!IsInAlliance()) return;
    const auto drop = [this, uid, done] {
        RemoveEntryAt(InvitePlayerInfos, IndexOfPlayer(InvitePlayerInfos, uid));
        done();
    };
    SendOrder(Msg::InviteJoinAlliance{.uid = uid}, {this, drop});
}

void AllianceModel::InviteInWorld() {
    const auto invite = [this] {
        const auto line = MakeRef(Msg::ChatContent{.MsgType = ChatContentType::ChatAllianceInvitation});
        line->AllianceInvite = MakeRef<Msg::MsgContentAllianceInvite>();
        line->AllianceInvite->AllianceId = std::to_string(allianceInfo->allianceId);
        line->AllianceInvite->AllianceName = allianceInfo->name;
        line->AllianceInvite->AllianceShortName = allianceInfo->shortName;
        Model<ChatModel>()->SendChat(ChatChannelType::ChatTypeStellar, line,
                                     [] { UIManager::ShowNoticeByLangueKey("Tips.FullServiceInvitationHasBeenSent"); });
    };
    OvrenUtils::OpenPurchaseUi(
        ServerConfigManager::Instance()->GetWorldInvitationSpend(), {this, invite},
        {.Desc = Word("Tips.ReleaseInvitation"), .confirmName = Word("Btn.FullServiceInvitation")});
}
