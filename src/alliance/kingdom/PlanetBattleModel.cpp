/*
 * Keeps local copies of the castle data that windows ask for: applications, details by castle id,
 * offices and the king's rights. Queries replace a copy with the reply and then send an event or
 * run a callback; lists and logs go straight to the caller without being kept. Changes go through
 * Demand, whose callbacks update the copies or fetch them again. The lookups read these copies
 * alone, so they give null or false until the matching query has been answered.
 */
#include "alliance/kingdom/PlanetBattleModel.h"

#include "alliance/members/AllianceModel.h"
#include "city/screen/LocalPopHintManager.h"
#include "core/OvrenEventManager.h"
#include "core/OvrenUtils.h"
#include "net/ModelManager.h"
#include "net/ServerRequests.h"
#include "player/PlayerInfoModel.h"
#include "ui/windows/UIManager.h"
#include "world/map/WorldDataManager.h"

namespace {

// Returns null if no record has the id, and the first one if several do. The records themselves
// must not be null, as the search reads the id of each one it passes.
template <class Record>
Ref<Record> FirstWithId(const std::vector<Ref<Record>>& records, int id) {
    const auto found = std::ranges::find(records, id, [](const Ref<Record>& record) { return record->id; });
    return found == records.end() ? nullptr : *found;
}

// Requests data of the castles without blocking the screen, and passes the response to `arrived`.
template <class Reply>
void AskQuietly(const RoutedRequest& request, Delegate<void(const Ref<Reply>&)> arrived) {
    FetchFromServer<Reply>(request, std::move(arrived), /*isBlock=*/false);
}

}  // namespace

// Sends a change to the server. Callers put their local updates into `done`, so the copies stay as
// they are while the request is under way.
void PlanetBattleModel::Demand(const RoutedRequest& request, Action done) {
    SendUnlessPending(request, IfAgreed(std::move(done)), /*isBlock=*/false);
}

// ---- Applying for a state capital

void PlanetBattleModel::GetStateApplyInfo() {
    const auto keep = [this](const auto& answer) {
        CurCastlRegInfo = answer;
        OvrenEventManager::SendMessage(EventName::Update_StateApplyInfo);
    };
    AskQuietly<Msg::CastleRegInfo>(Msg::GetCastleReg{}, {this, keep});
}

void PlanetBattleModel::ApplyState(int stateId) {
    const auto applied = [this, stateId] {
        // The copy is updated before the event, so that a listener that calls IsStateApply already
        // gets true for this state.
        ApplyStateSuc(stateId);
        OvrenEventManager::SendMessage(EventName::Update_StateApplyResult, {stateId});
    };
    Demand(Msg::EnterForCastle{.id = stateId}, applied);
}

void PlanetBattleModel::ApplyStateSuc(int id) {
    // Without a loaded record there is nothing to add to; a later GetStateApplyInfo brings the
    // whole list.
    if (CurCastlRegInfo) CurCastlRegInfo->castleId.push_back(id);
}

bool PlanetBattleModel::IsStateApply(int id) const {
    return CurCastlRegInfo && std::ranges::count(CurCastlRegInfo->castleId, id) > 0;
}

void PlanetBattleModel::GetStateApplyDetail(int stateId, Answer<Msg::AllianceInfo> callBack) {
    AskQuietly<Msg::CastleRegDetailInfo>(Msg::GetCastleRegDetail{.id = stateId}, [callBack](const auto& answer) {
        auto alliances = answer->alliance;
        // Sorts by falling power, then by rising rank; full ties keep the server's order. Power
        // 500 with rank 2, 900 with rank 3 and 500 with rank 1 become 900, 500 with rank 1, 500
        // with rank 2. The sort works on a copy of the list, not on the reply.
        std::ranges::stable_sort(alliances, {}, [](const auto& one) { return std::pair(-one->fightPower, one->rank); });
        callBack(alliances);
    });
}

// ---- Castles: their details and histories

void PlanetBattleModel::RequestCastleDetailInfo(int id) {
    // The reply is stored under the id that was asked for. The event carries no id, so listeners
    // fetch their castle with GetCastleDetail, which returns null for one that has not been
    // loaded.
    const auto keep = [this, id](const auto& answer) {
        SetCastleDetail(id, answer);
        OvrenEventManager::SendMessage(EventName::Update_CastleDetail);
    };
    AskQuietly<Msg::CastleDetailInfo>(Msg::GetCastleDetail{.castleId = id}, {this, keep});
}

Ref<Msg::CastleDetailInfo> PlanetBattleModel::GetCastleDetail(int id) const {
    const auto found = CastleDetailInfos.find(id);
    return found == CastleDetailInfos.end() ? nullptr : found->second;
}

void PlanetBattleModel::SetCastleDetail(int id, Ref<Msg::CastleDetailInfo> info) {
    CastleDetailInfos[id] = std::move(info);
}

void PlanetBattleModel::GetBattleLog(Answer<Msg::CastleBattle> refresh, int id) {
    AskQuietly<Msg::CastleBattleRecord>(Msg::GetCastleBattle{.id = id},
                                        [refresh](const auto& answer) { refresh(answer->record); });
}

void PlanetBattleModel::GetPlanetKingLog(Answer<Msg::CastleLeader> refresh) {
    AskQuietly<Msg::CastleLeaderRecord>(Msg::GetCastleLeaderInfo{},
                                        [refresh](const auto& answer) { refresh(answer->leaders); });
}

void PlanetBattleModel::Celebrate(const std::string& king) {
    const auto player = Model<PlayerInfoModel>();
    const auto& alliance = Model<AllianceModel>()->GetAllianceInfo();
    // Goes on only if the new king is the player himself or the president of his alliance.
    if (king != player->GetPlayerInfo()->name && !(alliance && alliance->presidentName == king)) return;
    player->AddGuideToStack(NewKing{king});
    // The entry is on the stack by now, so the refresh can find it. Without a hint manager or a
    // current window, the entry is added and no refresh follows.
    if (const auto hints = LocalPopHintManager::Instance(); hints && UIManager::CurrentUI()) hints->RefreshTips();
}

// ---- Offices

void PlanetBattleModel::GetCastOfficeInfo(int officeId) {
    const auto keep = [this, officeId](const auto& answer) {
        CastleOfficeInfos(answer);
        // Id 0 announces the office data as a whole, any other id just that office. In both cases
        // the reply has already replaced the stored record.
        if (officeId == 0) return OvrenEventManager::SendMessage(EventName::Update_OfficeInfo);
        OvrenEventManager::SendMessage(EventName::Update_OfficeState, {officeId});
    };
    const Msg::GetCastleOfficeInfo request{.id = officeId};
    AskQuietly<Msg::CastleOfficeInfo>(request, {this, keep});
}

void PlanetBattleModel::CastleOfficeInfos(Ref<Msg::CastleOfficeInfo> info) { CurCastleOfficeInfo = std::move(info); }

// Null means either that no office data is loaded or that the data has no entry for this office.
Ref<Msg::CastleOffice> PlanetBattleModel::GetCastleOffice(int id) const {
    return CurCastleOfficeInfo ? FirstWithId(CurCastleOfficeInfo->office, id) : nullptr;
}

bool PlanetBattleModel::IsCastleOffice(int64_t uid) const {
    return CurCastleOfficeInfo &&
           std::ranges::any_of(CurCastleOfficeInfo->office, [uid](const auto& office) { return office->uid == uid; });
}

void PlanetBattleModel::AppointCastleOffice(int castleId, int officeId, int64_t uid) {
    const auto appointed = [this, officeId] {
        UIManager::ShowNoticeByLangueKey("Tips.AppointmentSuccess");
        // The office is fetched again because only its new holder's uid is known here, not the
        // rest of the entry.
        GetCastOfficeInfo(officeId);
    };
    const Msg::AppointCastleOffice request{.castleId = castleId, .officeId = officeId, .uid = uid};
    Demand(request, appointed);
}

void PlanetBattleModel::CancleCastleOffice(int castleId, int officeId) {
    const auto dismissed = [this, officeId] {
        // The entry goes before the event, so that a listener no longer finds the old holder.
        // Unlike an appointment, this needs no new query.
        CancleCastleOffice(officeId);
        UIManager::ShowNoticeByLangueKey("Tips.AppointmentCancel");
        OvrenEventManager::SendMessage(EventName::Update_OfficeState, {officeId});
    };
    const Msg::CancelCastleOffice request{.castleId = castleId, .officeId = officeId};
    Demand(request, dismissed);
}

void PlanetBattleModel::CancleCastleOffice(int officeId) {
    // Changes the local copy only. An office that was found implies that CurCastleOfficeInfo is
    // set, so that needs no check of its own.
    if (const auto office = GetCastleOffice(officeId)) std::erase(CurCastleOfficeInfo->office, office);
}

// ---- The king's rights

void PlanetBattleModel::GetCastleProtectorRight(Action action) {
    const auto keep = [this, action](const auto& answer) {
        // The rights are stored before `action` runs, so it can already use GetCastleGift and the
        // other lookups.
        CurProtectorRight = answer;
        action();
    };
    const int city = WorldDataManager::Instance()->GetMapCastleDefenseID(CastleRules::kKingsCity);
    const Msg::GetCastleProtectorRight request{.castleId = city};
    AskQuietly<Msg::CastleProtectorRightInfo>(request, {this, keep});
}

void PlanetBattleModel::SetCastleFlag(int id) {
    // Sends nothing while the rights are not loaded or if the flag is already the chosen one.
    if (!CurProtectorRight || CurProtectorRight->flagId == id) return;
    Demand(Msg::SetCastleFlag{.flagId = id}, [this, id] { CurProtectorRight->flagId = id; });
}

void PlanetBattleModel::GrantCastleGift(int id, int64_t uid, Action cb) {
    const auto granted = [this, id, uid, cb] {
        // Mirrors the grant in the local copy: a gift with a count of 3 drops to 2, and
        // IsGrantGift becomes true for this player. If the gift is not in the copy, `cb` and the
        // event still follow.
        if (const auto gift = GetCastleGift(id)) {
            gift->uid.push_back(uid);
            --gift->count;
        }
        cb();
        OvrenEventManager::SendMessage(EventName::Update_GrantGfitState, {id});
    };
    Demand(Msg::GrantGift{.id = id, .uid = uid}, granted);
}

Ref<Msg::CastleGift> PlanetBattleModel::GetCastleGift(int id) const {
    return CurProtectorRight ? FirstWithId(CurProtectorRight->gift, id) : nullptr;
}

bool PlanetBattleModel::IsGrantGift(int id, int64_t uid) const {
    return CurProtectorRight && std::ranges::any_of(CurProtectorRight->gift, [&](const auto& gift) {
               return gift->id == id && std::ranges::count(gift->uid, uid) > 0;
           });
}

// Returns a copy of the uids that got the gift. An empty list means that nobody has it yet, while
// nullopt means that the gift is unknown or the rights are not loaded.
std::optional<std::vector<int64_t>> PlanetBattleModel::xxx1(int id) const {
    const auto gift = GetCastleGift(id);
    return gift ? std::optional(gift->uid) : std::nullopt;
}

// AppointIdFlag holds either kAppointing or the id of a gift. It thus decides whether the question
// is if the player holds any office or if he already got that gift.
bool PlanetBattleModel::IsAppointByUid(int64_t playerUid) const {
    return AppointIdFlag == kAppointing ? IsCastleOffice(playerUid) : IsGrantGift(AppointIdFlag, playerUid);
}
