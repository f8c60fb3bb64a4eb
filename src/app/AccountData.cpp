#include "app/AccountData.h"

#include "app/App.h"
#include "app/ConnectServerManager.h"
#include "content/AppUtils.h"
#include "content/LoadingErrorPanel.h"
#include "core/OvrenConstant.h"
#include "core/OvrenDebug.h"
#include "engine/web/HttpRequest.h"
#include "engine/web/Url.h"
#include "platform/DataStatisticsManager.h"
#include "platform/PluginManager.h"
#include "platform/SDKManager.h"
#include "ui/text/LocalizationMgr.h"
#include "world/map/MapGridManager.h"

namespace {

LoadingErrorPanel::Choice Restart() { return {LocalizationMgr::GetTextForKey("Btn.Restart"), &App::OnLoginOut}; }

void ShowRefusal(const Json& answer) {
    const Json* text = answer.Find("text");
    const std::string reason = text ? text->AsText() : LocalizationMgr::GetTextForKey("ErrorCode_UnknownError");
    OvrenDebug::LogError(fmt::format("2222RequestDataErrorText: {} {}", reason, answer["code"].AsText()));
    ConnectServerManager::KeepOut(reason, &App::OnLoginOut);
}

}  // namespace

Ref<HttpRequest> AccountData::Request(const std::string& accountId) {
    const std::string address = fmt::format(
        "{}1002?account={}@{}&code_version={}&language={}&area={}&phone_type={}", App::CenterServerUrl.Next(),
        EscapeForUrl(accountId), EscapeForUrl(SDKManager::Instance().GetCheckQkInfo.qkLoginType),
        AppUtils::CodeVersion(), static_cast<int>(LocalizationMgr::LocalizationLanguage),
        EscapeForUrl(PluginManager::GetCountry()), kAndroid);
    OvrenDebug::Log(address);
    return request_ = HttpRequest::Get(address);
}

bool AccountData::RequestIsDone() {
    if (!request_ || !request_->IsDone()) return false;
    if (!request_->IsSuccess()) {
        OvrenDebug::LogError("GetGameServer error.... " + request_->ErrorText());
        return false;
    }
    bool isGood = false;
    Guarded("the answer about the account", [&] {
        const Json answer = Json::Parse(request_->Text());
        if (answer["code"].AsInteger() != 0) return ShowRefusal(answer);
        if (!answer.Has("gds")) return LoadingErrorPanel::OpenOneButton("no gds in 1002", Restart());
        Read(answer);
        isGood = true;
    });
    return isGood;
}

void AccountData::Read(const Json& answer) {
    std::vector<std::string> addresses;
    ServerPort = answer["server_port"].AsText();
    std::istringstream hosts(answer["server_addr"].AsText());
    for (std::string host; std::getline(hosts, host, ';');)
        if (!host.empty()) addresses.push_back(host + ":" + ServerPort);
    if (addresses.empty()) throw WrongJson("the game server has no address");
    ServerAddr = LocalizedString::ServerURL(addresses);
    ServerId = answer["server_id"].AsText();
    ServerName = answer["name"].AsText();
    ShipLev = answer["ship_lvl"].AsText();
    NewPlayer = answer["new"].AsInteger() == 1;
    if (NewPlayer) DataStatisticsManager::RegistEvent("");
    GDSJsonData = answer["gds"];

    const auto readIfThere = [&](const char* member, std::string& field) {
        if (const Json* value = answer.Find(member)) field = value->AsText();
    };
    readIfThere("account", Account);
    readIfThere("title", Title);
    readIfThere("content", Content);
    readIfThere("customer", OpenUrl);
    readIfThere("button", UrlButtonName);
    if (const Json* close = answer.Find("close")) CloseType = close->AsBool();
    if (const Json* size = answer.Find("map_size")) mapSize_ = static_cast<int>(size->AsInteger());
}

void AccountData::Enter() const {
    App::ServerId = ServerId;
    OvrenConstant::SERVER_URL = ServerAddr;
    MapGridManager::SetMapSizeByServer(mapSize_);
}

void AccountData::SetAccountInfo(const Ref<AccountData>& data) {
    if (!data) return;
    ServerAddr = data->ServerAddr;
    ServerId = data->ServerId;
    ServerPort = data->ServerPort;
    ServerName = data->ServerName;
    ShipLev = data->ShipLev;
}
