// What a member may do, by his rank.
#include "alliance/members/AllianceModel.h"
#include "content/AssetManager.h"
#include "gds/LeagueAuthority.h"
#include "net/AskServer.h"
#include "player/PlayerInfoModel.h"
#include "player/settings/LanguageSetUI.h"
#include "protocol/RouteName.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

namespace {

enum RightId {
    kChangeRank = 1,
    kApplications = 2,
    kLeave = 3,
    kRelations = 7,
    kDisband = 10,
    kHandOver = 11,
    kLanguage = 12,
    kRemove = 13,
    kProfile = 24,
};
constexpr int kLeader = 4;

// Those that only lead to a window.
std::string_view WindowOf(int right) {
    switch (right) {
        case kChangeRank: return UIName::UI_AllianceJobChange_win;
        case kApplications: return UIName::UI_AllianceApplyList;
        case 4: return UIName::UI_AllianceMemberInvite;
        case 5: return UIName::UI_AllianceRight_win;
        case 6: return UIName::UI_AllianceCheckOtherAllianceList;
        case kRelations: return UIName::UI_AllianceRelation;
        case 8: return UIName::UI_AllianceNoticeEdit;
        case 9: return UIName::UI_AllianceJoinSetting_win;
        case kLanguage: return UIName::UI_LanguageSetting_win;
        case 15: return UIName::UI_AllianceDepot_win;
        case 22: return UIName::UI_DonateList_win;
        case 23: return UIName::UI_AllianceFlag_win;
        default: return {};
    }
}

bool LeadsSomewhere(int right) {
    if (right == kRelations && !AllianceModel::IsShowAllianceRelation()) return false;
    if (right == kLeave || right == kDisband || right == kHandOver || right == kRemove || right == kProfile)
        return true;
    const std::string_view window = WindowOf(right);
    return !window.empty() && AssetManager::Instance()->LoadPrefab(window);
}

void Ask(std::string_view question, const Values& words, const AllianceModel::Action& action) {
    UIManager::OpenConfirmPopupUI({LocalizationMgr::GetTextForKey(question, words), 0}, action);
}

}  // namespace

std::vector<AllianceModel::Right> AllianceModel::GetLeagueAuthorityByPosition(RightList list, int own, int target) {
    std::vector<Right> rights;
    for (const auto& [id, right] : LeagueAuthorityManager::Instance()->GetAllDataDict()) {
        const bool isAllowed = right->GetLevel() <= own && (!right->GetIsNeedTargetPosition() || target < own);
        if (right->GetIsShowList() == static_cast<int>(list) && isAllowed && LeadsSomewhere(id))
            rights.push_back(right);
    }
    std::stable_sort(rights.begin(), rights.end(),
                     [](const Right& a, const Right& b) { return a->GetSequence() < b->GetSequence(); });
    return rights;
}

void AllianceModel::ManagerAlliance(const Ovren::GDS::LeagueAuthority& right, const Action& chosen,
                                    const Member& member) {
    const int id = right.GetID();
    const bool isAlone = allianceInfo->playerCount < 2;
    if (id == kLeave && IsBoss() && !isAlone) {
        UIManager::ShowNoticeByLangueKey("League.ExitAllianceBalloon");
        return chosen();
    }
    if (id == kDisband && !isAlone) return UIManager::ShowNoticeByLangueKey("Tips.MembersFirst");
    if (id == kLeave || id == kDisband)
        return Ask(id == kLeave ? "Tips.SureToLeaveAlliance" : "League.DisbandedAllianceBalloon", {},
                   {this, &AllianceModel::SendLeave});

    chosen();
    if (id == kHandOver && member)
        return Ask("Tips.LeagueMarshal", {member->name},
                   [uid = member->playerUid] { SetAlliancePosition(uid, kLeader, {}); });
    if (id == kRemove && member)
        return Ask("League.DeportTheMemberBalloon", {}, [uid = member->playerUid] {
            AskServer(RouteName::KickOutAlliance, Msg::KickOutAlliance{.uid = uid}, {});
        });
    if (id == kProfile && member) return PlayerInfoModel::CheckOtherInfo(member->playerUid);
    if (id == kApplications) return CheckApplyList([] { UIManager::OpenMenuUI(UIName::UI_AllianceApplyList); });
    if (const std::string_view window = WindowOf(id); !window.empty())
        UIManager::OpenMenuUI(window, id == kLanguage ? Values{LanguageSetType::AllianceLanguageSet} : Values{member});
}

void AllianceModel::SendLeave() {
    AskServer(RouteName::LeaveAlliance, Msg::LeaveAlliance{}, {this, &AllianceModel::QuitAlliance});
}

void AllianceModel::SetAlliancePosition(int64_t uid, int position, Action done) {
    AskServer(RouteName::SetAlliancePosition, Msg::SetAlliancePosition{.uid = uid, .position = position},
              std::move(done));
}
