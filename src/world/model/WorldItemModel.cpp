/*
 * Sends the player's requests about tiles, rallies, garrisons and marches, and turns the answers
 * into windows, notices and events. Answers with details are first stored in the model;
 * RallyOperate and GarrisonOperate then decide from the stored record, so it must be set before
 * they run. Two flags go through that path: `joint` leads towards sending troops, and `jUpdate`
 * limits the work to a window that is already open. Orders such as moving the city or changing a
 * rally go through SendUnlessPending and show the error code if the server refuses.
 */
#include "world/model/WorldItemModel.h"

#include "app/App.h"
#include "city/screen/EffectModel.h"
#include "core/OvrenEventManager.h"
#include "core/OvrenUtils.h"
#include "net/ModelManager.h"
#include "net/ServerRequests.h"
#include "player/PlayerInfoModel.h"
#include "protocol/RouteName.h"
#include "rules/MapRules.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"
#include "world/map/WorldMapManager.h"
#include "world/marches/dispatch/WorldMarchContainer.h"

namespace {

bool IsRallyWindowOpen() { return UIManager::IsHasBaseUi(UIName::UI_RallyDetail); }

// Fetches the details of a rally or garrison. With `jUpdate`, only refreshes an open window, and does nothing without a
// connection. Otherwise the player has tapped: without a connection, the request fails at once instead of waiting.
template <Msg::Message Answer>
void AskAboutGroup(const RoutedRequest& request, bool jUpdate, Delegate<void(const Ref<Answer>&)> take) {
    if (jUpdate && (!IsRallyWindowOpen() || !OvrenNetworkManager::Instance()->IsNetWork())) return;
    std::optional<FetchNowOrFail> now;
    // Declared outside the `if` so that it still exists when FetchFromServer runs; a local inside
    // the `if` would be gone before the request is made.
    if (!jUpdate) now.emplace();
    FetchFromServer<Answer>(request, std::move(take), /*isBlock=*/false);
}

// Reaching either limit makes the group full: with 3 of 5 in curCount but 1000 of 1000 in
// curSoldier, there is no room.
bool HasRoom(const Msg::RallyBaseInfo& group) {
    return group.curCount != group.totalCount && group.curSoldier != group.totalSolider;
}

// An open window gets an event and reads the new details from the model. If the window was closed
// while a refresh was under way, nothing happens, so a late answer can't open it again.
void ShowGroup(Msg::MarchType type, const std::string& rallyId, bool jUpdate) {
    if (IsRallyWindowOpen())
        OvrenEventManager::SendMessage(EventName::MarchRally_Update);
    else if (!jUpdate)
        UIManager::OpenMenuUI(UIName::UI_RallyDetail, {type, rallyId});
}

// A player who wanted to join gets a notice. Otherwise the windows are closed if the rally window
// is among them, since the group it shows no longer exists.
void TellGroupIsGone(bool joint) {
    if (joint)
        UIManager::ShowNoticeByLangueKey("Tips.AggregationDoesNotExist");
    else if (IsRallyWindowOpen())
        UIManager::CloseAllUi(false);
}

// Shared by the orders that change a rally or garrison. Success doesn't edit RallyDetail or
// GarrisonDetail; it sends the event that makes open windows fetch their data again, the same one
// RefreshGroupOf sends after a push.
void ChangeGroup(const RoutedRequest& request) {
    const auto answered = [](const Msg::Result& answer) {
        if (answer.errorCode != 0) return OvrenUtils::ErrorCodeShow(answer.errorCode);
        OvrenEventManager::SendMessage(EventName::MarchRally_NeedUpdate);
    };
    SendUnlessPending(request, answered, /*isBlock=*/false);
}

Ref<Msg::ItemData> OneOf(int itemId) { return MakeRef(Msg::ItemData{.id = itemId, .count = 1}); }

}  // namespace

Ref<Msg::WPoint> TileAt(int x, int y) { return MakeRef(Msg::WPoint{.x = x, .y = y}); }

// ---- Details ----

void WorldItemModel::SetGetWorldDetail(int gridX, int gridY, Delegate<void()> callBack) {
    // A record without a point is dropped first, because the next line reads the point's
    // coordinates.
    if (WorldGetDetail && !WorldGetDetail->point) WorldGetDetail = nullptr;
    // Details of another tile are blanked at once, so that they can't be taken for the new tile's.
    // With (10, 20) stored, a request for (10, 21) empties the record, while one for (10, 20)
    // keeps the old details until the answer arrives.
    if (WorldGetDetail && (WorldGetDetail->point->x != gridX || WorldGetDetail->point->y != gridY))
        WorldGetDetail = MakeRef<Msg::S2CWorldGetDetail>();
    const auto take = [this, callBack](const Ref<Msg::S2CWorldGetDetail>& detail) {
        // Stored before the notifications, so that listeners who read the model find the new
        // details.
        WorldGetDetail = detail;
        NotifyUI();
        OvrenEventManager::SendMessage(EventName::NodeDetail_Update);
        // The player may have left the map before the answer came. The details are stored even
        // then, but the callback is skipped.
        if (WorldMapManager::Instance()) callBack();
    };
    FetchFromServer<Msg::S2CWorldGetDetail>(
        {RouteName::WorldGetDetail, Msg::C2SWorldGetDetail{.point = TileAt(gridX, gridY)}}, {this, take},
        /*isBlock=*/false);
}

void WorldItemModel::GetRallyDetail(const std::string& rallyId, bool joint, bool jUpdate) {
    // Copies the id and the flags, because the lambda runs after this function has returned and a
    // reference to `rallyId` might no longer be valid.
    const auto take = [=, this](const Ref<Msg::S2CRallyDetail>& detail) {
        RallyDetail = detail;
        RallyOperate(rallyId, joint, jUpdate);
    };
    AskAboutGroup<Msg::S2CRallyDetail>(Msg::RallyDetailGet{.rallyId = rallyId}, jUpdate, {this, take});
}

// Works through its cases in order: the rally is gone, the player only wants to look, the player's
// marches rule out joining, the rally is full, and last the question about the shield. It reads
// RallyDetail, so GetRallyDetail must have stored the answer.
void WorldItemModel::RallyOperate(const std::string& rallyId, bool joint, bool jUpdate) {
    if (!RallyDetail->rallyInfo) return TellGroupIsGone(joint);
    if (!joint) return ShowGroup(Msg::MarchType::Union, rallyId, jUpdate);
    if (!WorldMarchContainer::IsAlreadyInMarchs(RallyDetail->marchs, true)) return;
    if (!HasRoom(*RallyDetail->rallyInfo)) return UIManager::ShowNoticeByLangueKey("Garrison.RallyFull");
    // Holds its own reference to the details. If another answer replaces RallyDetail while the
    // confirmation is open, the dispatch window still gets the rally the player agreed to.
    const auto join = [detail = RallyDetail, rallyId] {
        WorldMarchContainer::OnOpenWorldMarch({Msg::MarchType::Union, detail, rallyId});
    };
    const bool isShielded = std::ranges::count(Model<EffectModel>()->GetShipEffect(), MapRules::Shielded) > 0;
    // Asks for confirmation only if the player is shielded and the target isn't a beast. Without a
    // shield, or with a shield against a beast, the dispatch window opens directly.
    if (!isShielded || MapRules::IsBeast(RallyDetail->rallyInfo->toType)) return join();
    UIManager::OpenConfirmPopupUI({LocalizationMgr::GetTextForKey("March.protectBrokenTips"), 0}, join);
}

void WorldItemModel::GetGarrisonDetail(const Ref<Msg::WPoint>& point, bool joint, bool jUpdate) {
    if (!point) return;
    // Copies the tile's coordinates, so a later change to the caller's point doesn't affect what
    // GarrisonOperate gets.
    const auto take = [=, this, tile = *point](const Ref<Msg::S2CGarrisonDetail>& detail) {
        GarrisonDetail = detail;
        GarrisonOperate(tile, joint, jUpdate);
    };
    AskAboutGroup<Msg::S2CGarrisonDetail>(Msg::GarrisonDetailGet{.point = Msg::Clone(*point)}, jUpdate, {this, take});
}

void WorldItemModel::GarrisonOperate(const Msg::WPoint& point, bool joint, bool jUpdate) {
    const auto garrison = GarrisonDetail->rallyInfo;
    if (!garrison) return TellGroupIsGone(joint);
    // Fills in the tile that was asked for if the answer names no captain's point. `garrison`
    // refers to the stored record, so the window and the dispatch below both get the completed
    // one; this must therefore come before them.
    if (!garrison->captainPoint) garrison->captainPoint = Msg::Clone(point);
    if (!joint) return ShowGroup(Msg::MarchType::YuanSolider, "", jUpdate);
    if (!WorldMarchContainer::IsAlreadyInMarchs(GarrisonDetail->marchs, true)) return;
    const auto reinforce = [detail = GarrisonDetail] {
        WorldMarchContainer::OnOpenWorldMarch({Msg::MarchType::YuanSolider, detail});
    };
    // Unlike a full rally, a full garrison doesn't end the attempt: the player may still send
    // troops after confirming.
    if (HasRoom(*garrison)) return reinforce();
    UIManager::OpenConfirmPopupUI({LocalizationMgr::GetTextForKey("Garrison.RallyFullToJoin"), 0}, reinforce);
}

void WorldItemModel::OnGetTroopDetail(const std::string& marchId, bool showDetail,
                                      Delegate<void(const Ref<Msg::S2CWorldGetMarch>&)> cb) {
    const Msg::C2SWorldGetMarch request{.marchId = marchId};
    // Returns before FetchNowOrFail is created, so a request with a callback isn't made to fail at
    // once when there is no connection.
    if (cb)
        return FetchFromServer<Msg::S2CWorldGetMarch>({RouteName::WorldGetMarch, request}, std::move(cb),
                                                      /*isBlock=*/false);
    const FetchNowOrFail now;
    const auto open = [showDetail](const Ref<Msg::S2CWorldGetMarch>& answer) {
        if (answer->detail) UIManager::OpenMenuUI(UIName::UI_WorldGetMarch, {answer, showDetail});
    };
    FetchFromServer<Msg::S2CWorldGetMarch>({RouteName::WorldGetMarch, request}, open, /*isBlock=*/false);
}

void WorldItemModel::OnGetTroopDetailWithTime(const std::string& marchId, int64_t startTime, int64_t endTime) {
    const FetchNowOrFail now;
    const auto open = [startTime, endTime](const Ref<Msg::S2CWorldGetMarch>& answer) {
        if (!answer->detail) return;  // the march has come home meanwhile
        // With a count of 0 the march is shown alone, with its numbers. From 1 on, the rally
        // window opens instead and also gets the start and end times.
        if (answer->detail->rallyPlayerCount < 1)
            UIManager::OpenMenuUI(UIName::UI_WorldGetMarch, {answer, true});
        else
            UIManager::OpenMenuUI(UIName::UI_TroopRallyDetail_win, {answer, startTime, endTime});
    };
    FetchFromServer<Msg::S2CWorldGetMarch>({RouteName::WorldGetMarch, Msg::C2SWorldGetMarch{.marchId = marchId}}, open,
                                           /*isBlock=*/false);
}

void WorldItemModel::OnMsgMiniMapGet(Delegate<void(const Ref<Msg::S2CSmallMapGet>&)> opera) {
    FetchFromServer<Msg::S2CSmallMapGet>(Msg::C2SSmallMapGet{}, std::move(opera),
                                         /*isBlock=*/false);
}

// ---- Orders ----

void WorldItemModel::OnMoveCity(int gridX, int gridY) {
    const auto answered = [gridX, gridY](const Msg::S2CWorldCityMove& answer) {
        if (answer.result != 0) return OvrenUtils::ErrorCodeShow(answer.result);
        // Changes the player's existing point in place, and only after the server has agreed.
        // After a refusal the old position stays.
        Msg::WPoint& home = *Model<PlayerInfoModel>()->GetPlayerInfo()->point;
        home.x = gridX;
        home.y = gridY;
    };
    SendUnlessPending<Msg::S2CWorldCityMove>(
        {RouteName::WorldCityMove,
         Msg::C2SWorldCityMove{.point = TileAt(gridX, gridY), .item = MakeRef<Msg::ItemData>()}},
        answered,
        /*isBlock=*/false);
}

void WorldItemModel::OnMarchRetreat(const std::string& marchId, int itemId) {
    // Success changes nothing here. The march in the list changes when pushes reach
    // MarchRecordUpdate or DelSelfMarchRecord.
    const auto answered = [](const Msg::S2CWorldMarch& answer) {
        if (answer.errorCode != 0) OvrenUtils::ErrorCodeShow(answer.errorCode);
    };
    SendUnlessPending<Msg::S2CWorldMarch>(
        {RouteName::WorldMarchRetreat, Msg::C2SWorldMarchRetreat{.marchId = marchId, .item = OneOf(itemId)}}, answered,
        /*isBlock=*/false);
}

void WorldItemModel::OnMarchSpeedUp(const std::string& marchId, int itemId) {
    SendUnlessPending<Msg::S2CWorldMarchSpeedUp>(
        {RouteName::WorldSpeedUp, Msg::C2SWorldMarchSpeedUp{.marchId = marchId, .item = OneOf(itemId)}},
        [this](const Msg::S2CWorldMarchSpeedUp&) { NotifyUI(); }, /*isBlock=*/false);
}

// Sent directly over the socket without a handler for an answer, so a failure isn't reported here.
void WorldItemModel::SetMarchFollow(const std::string& marchId) {
    OvrenNetworkManager& network = *OvrenNetworkManager::Instance();
    if (marchId.empty())
        network.SendMessageByWebSocket(RouteName::MarchFollowEnd, Msg::MarchFollowEnd{});
    else
        network.SendMessageByWebSocket(RouteName::MarchFollowStart, Msg::MarchFollowStart{.marchid = marchId});
}

void WorldItemModel::OnRallyDisband(const std::string& rallyId) {
    ChangeGroup(Msg::DisbandedRally{.rallyId = rallyId});
}

void WorldItemModel::OnRepatriateGarrison(const std::string& marchId, int64_t uid) {
    ChangeGroup(Msg::RepatriateGarrison{.id = marchId, .uid = uid});
}

void WorldItemModel::OnRepatriateRally(const std::string& rallyId, int64_t uid) {
    ChangeGroup(Msg::RepatriateRally{.rallyId = rallyId, .uid = uid});
}

// Makes the player who has sent this march the garrison's captain. The server identifies the new captain by the march.
void WorldItemModel::OnGarrisonChangeCaptain(const std::string& marchId, int64_t /*uid*/) {
    ChangeGroup(Msg::GarrisonChangeCaptain{.id = marchId});
}

// Logs in again only after the server has accepted the move; a refusal shows the error and leaves
// the session as it is.
void WorldItemModel::SendChangeServer(int serverId) {
    const auto answered = [](const Msg::Result& answer) {
        if (answer.errorCode != 0) return OvrenUtils::ErrorCodeShow(answer.errorCode);
        ChangeServerNow();
    };
    SendUnlessPending(Msg::MoveToOtherServer{.serverId = serverId}, answered);
}

void WorldItemModel::ChangeServerNow() {
    UIManager::CloseAllUi(false);
    App::ReLogin();
}
