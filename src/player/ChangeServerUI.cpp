/*
 * Loads the list of servers over HTTP, lets the player select one and asks for the move after two
 * confirmations. GetServerList repeats the request until ReadServers accepts an answer, and then
 * hands li_data to the scroll list. ClickItem stores the choice in selected_. From the button,
 * control passes through ClickChangeServer, SureToChangeServer and SendChangeServer, each called
 * by the window that the one before it opened.
 */
#include "player/ChangeServerUI.h"

#include "alliance/members/AllianceModel.h"
#include "app/AccountData.h"
#include "app/App.h"
#include "city/buildings/BuildingInfoModel.h"
#include "core/OvrenConstant.h"
#include "core/OvrenDebug.h"
#include "core/OvrenUtils.h"
#include "engine/data/Json.h"
#include "engine/web/HttpRequest.h"
#include "engine/web/Url.h"
#include "net/ModelManager.h"
#include "net/OvrenNetworkManager.h"
#include "player/ChangeServerItem.h"
#include "player/PlayerInfoModel.h"
#include "player/ServerListConfirmUIInfo.h"
#include "protocol/RouteName.h"
#include "rules/BuildingRules.h"
#include "rules/ServerStatus.h"
#include "rules/ShipLimit.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/LoopScrollRect.h"
#include "ui/windows/UIManager.h"
#include "world/model/WorldItemModel.h"

BIND(ChangeServerUI, scroll, textMyServer, btnChange, ClickChangeServer)

namespace {

bool HasFreeMove() { return Model<PlayerInfoModel>()->GetPlayerInfo()->leftFreeMoveServerTimer > 0; }

// Returns the key of the text that says why the player can't move to this server; null if nothing prevents it.
const char* FindObstacle(const ServerDataItem& target) {
    // The first obstacle found is the one the player is told, so a ship that is too large hides
    // the other reasons.
    if (Model<BuildingInfoModel>()->GetShipLevel() > kLargestShipToMove) return "Tips.TransferLevelExceed";
    if (Model<AllianceModel>()->IsBoss()) return "Tips.TransferAllianceLimit";
    if (target.serverStatus == ServerStatus::Maintenance) return "Tips.ServerMaintenance";
    return nullptr;
}

}  // namespace

void ChangeServerUI::InitUIData(const Values&) {
    UIManager::SetButtonInteractable(btnChange, HasFreeMove());
    InitServerName();
    StartRoutine(GetServerList());
}

void ChangeServerUI::InitServerName() {
    const std::string& known = App::Instance()->ServerAccountData->ServerName;
    // An account without a known server name shows the server's id instead.
    const std::string name = known.empty() ? App::ServerId : OvrenUtils::ToUpper(known);
    textMyServer->SetText(LocalizationMgr::GetTextForKey("UI.MyServerName", {name}));
}

// ---- The list ----

Routine ChangeServerUI::GetServerList() {
    auto request = Request();
    co_await Until([&] { return request->IsDone(); });
    // There is no limit to the attempts. After the first, the routine waits a fixed time instead
    // of waiting for the end of the request; an answer that isn't complete by then counts as
    // failed, and a new request replaces it.
    while (!ReadServers(*request)) {
        request = Request();
        co_await RealSeconds(OvrenConstant::TimeOutTime);
    }
    scroll->RegisterHandler({this, &ChangeServerUI::ClickItem});
    scroll->SetItemData(li_data);
    scroll->RefillCells(0);
}

Ref<HttpRequest> ChangeServerUI::Request() {
    const std::string address =
        fmt::format("{}1003?account={}&language={}", App::CenterServerUrl.Next(), EscapeForUrl(App::accountId),
                    static_cast<int>(LocalizationMgr::LocalizationLanguage));
    OvrenDebug::Log(address);
    return HttpRequest::Get(address);
}

bool ChangeServerUI::ReadServers(const HttpRequest& answer) {
    if (!answer.IsSuccess()) {
        // A request that is still running is no error, so it isn't logged.
        if (answer.IsDone()) OvrenDebug::Log("GetServerList error...." + answer.ErrorText());
        return false;
    }
    return Guarded(*this, "the list of servers", [&] {
        const Json json = Json::Parse(answer.Text());
        // Leaves the block before li_data is touched.
        if (json["code"].AsInteger() != 0) throw WrongJson("the service refuses: " + json["code"].AsText());
        // An earlier attempt may have stopped halfway, and its servers would then be listed twice.
        li_data.clear();
        for (const Json& server : json["serverlist"].Elements()) {
            auto item =
                MakeRef(ServerDataItem{server["name"].AsText(), static_cast<int32_t>(server["server_id"].AsInteger()),
                                       static_cast<int32_t>(server["status"].AsInteger())});
            // Leaves out the server on which the player already is. App::ServerId is a text, hence
            // the conversion.
            if (std::to_string(item->serverId) != App::ServerId) li_data.push_back(std::move(item));
        }
        // Puts the highest id first: 3, 12, 7 become 12, 7, 3.
        std::stable_sort(li_data.begin(), li_data.end(),
                         [](const auto& a, const auto& b) { return a->serverId > b->serverId; });
    });
}

void ChangeServerUI::ClickItem(Handle<BaseItemData> cell) {
    selected_ = Cast<ChangeServerItem>(cell)->GetServer();
    scroll->CurrentSelectIndex(cell->GetMyIndex());
    scroll->RefreshCellsInPlaying();
}

// ---- Moving ----

void ChangeServerUI::ClickChangeServer() {
    const auto window = Cast<ServerListConfirmUIInfo>(UIManager::OpenMenuUI(UIName::UI_ServerListConfirm));
    if (window) window->confirm = {this, &ChangeServerUI::SureToChangeServer};
}

void ChangeServerUI::SureToChangeServer() {
    const auto tell = [](const char* key) { UIManager::OpenConfirmPopupUI({LocalizationMgr::GetTextForKey(key)}); };
    // The button was set when the window opened, and the number of free moves may have changed
    // since, so it is tested again.
    if (!HasFreeMove()) return tell("Tips.TransferTimeLow");
    // Both FindObstacle and SendChangeServer read selected_ without a test and rely on this
    // return.
    if (!selected_) return;
    if (const char* obstacle = FindObstacle(*selected_)) return tell(obstacle);
    UIManager::OpenConfirmServerTransferUI({LocalizationMgr::GetTextForKey("Tips.ServerTransfer")},
                                           {this, &ChangeServerUI::SendChangeServer});
}

void ChangeServerUI::SendChangeServer() { Model<WorldItemModel>()->SendChangeServer(selected_->serverId); }
