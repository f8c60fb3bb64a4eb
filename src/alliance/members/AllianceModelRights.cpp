// The part of AllianceModel about the rights of each rank in an alliance.
#include "alliance/members/AllianceModel.h"
#include "app/App.h"
#include "gds/LeagueAuthority.h"
#include "gds/ServerConfig.h"
#include "net/ServerRequests.h"
#include "player/PlayerInfoModel.h"
#include "player/settings/LanguageSetUI.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIEntity.h"
#include "ui/windows/UIManager.h"

namespace {

// Rights that get no button in the menu beside a member. If one is used all the same, kOnlyCloses only closes the menu,
// and kDoesNothing does nothing.
constexpr int kOnlyCloses = 25, kDoesNothing = 26;

// Returns the window that a right opens, or an empty name if the right does something else.
std::string_view WindowOf(int right) {
    switch (right) {
        case AllianceRightId::ChangeRank: return UIName::UI_AllianceJobChange_win;
        case AllianceRightId::Invite: return UIName::UI_AllianceMemberInvite;
        case AllianceRightId::RightsTable: return UIName::UI_AllianceRight_win;
        case AllianceRightId::Relations: return UIName::UI_AllianceRelation;
        case AllianceRightId::Notice: return UIName::UI_AllianceNoticeEdit;
        case AllianceRightId::JoinSettings: return UIName::UI_AllianceJoinSetting_win;
        case AllianceRightId::Depot: return UIName::UI_AllianceDepot_win;
        case AllianceRightId::Flag: return UIName::UI_AllianceFlag_win;
        default: return {};
    }
}

// Asks the player before something that can't be undone. `answer` is the text of the button that does it.
void Ask(std::string_view question, std::string_view answer, const AllianceModel::Action& action,
         const Values& parameters = {}) {
    UIManager::OpenConfirmPopupUI({Word(question, parameters), 0, Word(answer)}, action);
}

void UseRightOver(const Msg::AlliancePlayerInfo& member, int right) {
    const int64_t uid = member.playerUid;
    if (right == AllianceRightId::Profile) return PlayerInfoModel::CheckOtherInfo(uid);
    if (right == AllianceRightId::HandOver)
        return UIManager::OpenConfirmPopupUI({Word("Tips.LeagueMarshal", {member.name})}, [uid] {
            AllianceModel::SetAlliancePosition(uid, AllianceModel::kBoss, {});
        });
    const auto remove = [uid] { SendOrder(Msg::KickOutAlliance{.uid = uid}, {}); };
    Ask("League.DeportTheMemberBalloon", "Right.Remove", remove, {member.name});
}

void OpenWindowOf(int right, const Values& parameters) {
    if (right == AllianceRightId::OtherAlliances)
        UIManager::OpenMenuUI(UIName::UI_AllianceCheckOtherAllianceList);
    else if (right == AllianceRightId::Language)
        UIManager::OpenMenuUI(UIName::UI_LanguageSetting_win, {LanguageSetType::AllianceLanguageSet});
    else if (right == AllianceRightId::Donations) {
        const auto firstTab = MakeRef<NormalUiEntity>();
        firstTab->TypeId = 1;
        UIManager::OpenMenuUI(UIName::UI_DonateList_win, {firstTab});
    } else if (const std::string_view window = WindowOf(right); !window.empty())
        UIManager::OpenMenuUI(window, parameters);
    else
        UIManager::ShowNoticeByLangueKey("UI.NoOpen");
}

}  // namespace

void AllianceModel::InitLeagueAuthoritys(RightList list, int position) {
    _leagueAuthoritys.clear();
    for (const auto& [id, right] : LeagueAuthorityManager::Instance()->GetAllDataDict()) {
        if (id >= kOnlyCloses || (id == AllianceRightId::Relations && !App::IsShowAllianceRelation())) continue;
        if (right->GetIsShowList() == static_cast<int>(list) && right->GetLevel() <= position)
            _leagueAuthoritys.push_back(right);
    }
    std::ranges::stable_sort(_leagueAuthoritys, {}, [](const Right& right) { return right->GetSequence(); });
}

const AllianceModel::Rights& AllianceModel::GetLeagueAuthorityByPosition(int own, int target) {
    if (target >= own)
        std::erase_if(_leagueAuthoritys, [](const Right& right) { return right->GetIsNeedTargetPosition(); });
    return _leagueAuthoritys;
}

void AllianceModel::ManagerAlliance(const Ovren::GDS::LeagueAuthority& right, const Action& chosen,
                                    const Values& parameters) {
    const int id = right.GetID();
    if (id < AllianceRightId::ChangeRank || id > kDoesNothing) return UIManager::ShowNoticeByLangueKey("UI.NoOpen");
    const Action leave{this, &AllianceModel::SendLeave};
    switch (id) {
        case kDoesNothing: return;
        case kOnlyCloses: return chosen();
        case AllianceRightId::Leave:
            if (!IsBoss() || allianceInfo->playerCount < 2)
                return Ask("Tips.SureToLeaveAlliance", "Right.Leave", leave,
                           {ServerConfigManager::Instance()->GetExitLeagueTime()});
            UIManager::ShowNoticeByLangueKey("League.ExitAllianceBalloon");
            return chosen();
        case AllianceRightId::Disband:
            if (IsBoss() && allianceInfo->playerCount == 1)
                Ask("League.DisbandedAllianceBalloon", "MapButton.Disband", leave);
            return;
        case AllianceRightId::Applications: chosen(); return OpenApplications();
        case AllianceRightId::HandOver:
        case AllianceRightId::Remove:
        case AllianceRightId::Profile:
            chosen();
            if (parameters[0].Is<Member>()) UseRightOver(*parameters[0].As<Member>(), id);
            return;
        default: chosen(); return OpenWindowOf(id, parameters);
    }
}

bool AllianceModel::HasRight(AllianceRightId::Id right) const {
    const auto row = LeagueAuthorityManager::Instance()->GetDataByID(right);
    return IsInAlliance() && (!row || allianceInfo->position >= row->GetLevel());
}

void AllianceModel::OpenApplications() {
    if (!HasRight(AllianceRightId::Applications)) return UIManager::ShowNoticeByLangueKey("ErrorCode_NoRight");
    const FetchNowOrFail now;
    CheckApplyList([] { UIManager::OpenMenuUI(UIName::UI_AllianceApplyList); });
}

void AllianceModel::SendLeave() { SendOrder(Msg::LeaveAlliance{}, {this, &AllianceModel::QuitAlliance}); }

void AllianceModel::SetAlliancePosition(int64_t uid, int position, Action done) {
    SendOrder(Msg::SetAlliancePosition{.uid = uid, .position = position}, std::move(done));
}
