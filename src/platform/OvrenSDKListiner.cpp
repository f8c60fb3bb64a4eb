#include "platform/OvrenSDKListiner.h"

#include "app/App.h"
#include "content/LoadingErrorPanel.h"
#include "core/OvrenDebug.h"
#include "engine/data/Json.h"
#include "engine/data/WholeNumber.h"
#include "platform/DataStatisticsManager.h"
#include "platform/SDKManager.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

BIND(OvrenSDKListiner, AndroidMsg, IOSMsg, Register)

namespace {

std::string MemberText(const Json& message, std::string_view member) {
    return message.Has(member) ? message[member].AsText() : "";
}

SDKFuncType ErrorTypeOf(const Json& message) {
    return static_cast<SDKFuncType>(ParseWhole(MemberText(message, "errorType")).value_or(0));
}

// Returns whether results of this function aren't shown to the player, who doesn't know that the game calls it.
bool IsSilent(SDKFuncType type) {
    const int number = static_cast<int>(type);
    return type == SDKFuncType::getAccount || number == 7 || number == 9;
}

std::string NameOfFunction(SDKFuncType type) {
    if (type == SDKFuncType::Init) return "Init";
    const auto names = FieldTypeOf<SDKFuncType>().names;
    const auto number = static_cast<size_t>(type);
    return number < names.size() && !names[number].empty() ? std::string(names[number])
                                                           : std::to_string(static_cast<int>(type));
}

std::string TextOfResult(SDKFuncType type, const std::string& word) {
    if (word == "onSuccess") return "";
    if (word != "cancle" && word != "success" && word != "error" && word != "failure") return word;
    const std::string key = NameOfFunction(type) + "_" + word, text = Word(key);
    return text == key && word != "success" ? Word("ErrorCode_UnknownError") : text;
}

bool NeedsErrorPanel(SDKFuncType type) { return type == SDKFuncType::Login && !LoadingErrorPanel::IsActive(); }

}  // namespace

void OvrenSDKListiner::OnCreate() {
    funcs = {{"OnQKLoginFinished", &OvrenSDKListiner::OnQKLoginFinished},
             {"OnQKLoginCancel", &OvrenSDKListiner::OnQKLoginCancel},
             {"OnQKLogoutFinished", &OvrenSDKListiner::OnQKLogoutFinished}};
}

void OvrenSDKListiner::Register(const std::string& func) {
    static const std::map<std::string, SDKFunc> ofPublisher = {
        {"DeviceIdCallBack", &OvrenSDKListiner::DeviceIdCallBack},
        {"DeviceToken", &OvrenSDKListiner::DeviceToken},
        {"SDKVersion", &OvrenSDKListiner::SDKVersion},
        {"FCMessagingToken", &OvrenSDKListiner::FCMessagingToken},
        {"loginResult", &OvrenSDKListiner::LoginResult},
        {"AccountInfo", &OvrenSDKListiner::AccountInfo},
        {"ErrorMsgWithCode", &OvrenSDKListiner::ErrorMsgWithCode},
        {"ErrorMsg", &OvrenSDKListiner::ErrorMsg}};
    funcs[func] = ofPublisher.at(func);
}

void OvrenSDKListiner::AndroidMsg(std::string json) { PlatformMsg(json); }
void OvrenSDKListiner::IOSMsg(std::string json) { PlatformMsg(json); }

// Calls the function that a message of the native part names. The message contains secrets. So only the function's name
// is logged, and not the parser's error, which would quote the text.
void OvrenSDKListiner::PlatformMsg(const std::string& json) {
    if (json.empty()) return OvrenDebug::LogError("the platform has sent an empty message");
    std::string func;
    try {
        const Json message = Json::Parse(json);
        if (message.IsNull()) return;
        func = message["func"].AsText();
        const auto known = funcs.find(func);
        if (known == funcs.end()) return OvrenDebug::LogError("nobody listens to the platform's " + func);
        OvrenDebug::Log("the platform says " + func);
        (this->*known->second)(message);
    } catch (const WrongJson&) {
        OvrenDebug::LogError("the platform has sent a malformed message " + func);
    }
}

// ---- The aggregator

void OvrenSDKListiner::OnQKLoginFinished(const Json& message) { SDKManager::Instance().QKLoginSuccess(message); }
void OvrenSDKListiner::OnQKLoginCancel(const Json&) { SDKManager::SDKSender().Login(); }

void OvrenSDKListiner::OnQKLogoutFinished(const Json&) { SDKManager::Instance().LeaveAccount(); }

// ---- The publisher

void OvrenSDKListiner::DeviceIdCallBack(const Json& message) {
    SDKManager::Instance().DeviceId = message["deviceid"].AsText();
    App::Instance()->InitDataStatistics();
}

void OvrenSDKListiner::DeviceToken(const Json&) {}  // ignored: push messages use the token of FCMessagingToken
void OvrenSDKListiner::SDKVersion(const Json& message) { SDKManager::Instance().Version = message["version"].AsText(); }

void OvrenSDKListiner::FCMessagingToken(const Json& message) {
    SDKManager::Instance().FireBaseToken = message["token"].AsText();
    DataStatisticsManager::UpdatePushToken(SDKManager::Instance().FireBaseToken);
}

void OvrenSDKListiner::LoginResult(const Json& message) { SDKManager::Instance().LoginResult(message); }
void OvrenSDKListiner::AccountInfo(const Json& message) { SDKManager::Instance().AccountMsg(message); }

void OvrenSDKListiner::ErrorMsgWithCode(const Json& message) {
    if (message.Has("errorCode") && !message["errorCode"].IsNull()) {
        const SDKFuncType type = ErrorTypeOf(message);
        if (IsSilent(type)) return;
        const std::string text = Word(fmt::format("sdk_pellith_{}", message["errorCode"].AsText()));
        const auto giveUp = [] {
            SDKManager::Instance().ClearToken();
            Engine::Current().Quit();
        };
        if (UIManager::Instance())
            UIManager::ShowNotice(text);
        else if (NeedsErrorPanel(type))
            LoadingErrorPanel::OpenTwoButton(text, {Word("Btn.Confirm"), [] { SDKManager::Instance().ClearToken(); }},
                                             {Word("Btn.Cancel"), giveUp});
    }
    if (const std::string reason = MemberText(message, "errorMsg"); !reason.empty())
        OvrenDebug::LogError(MemberText(message, "errorType") + "__" + reason);
}

void OvrenSDKListiner::ErrorMsg(const Json& message) {
    const std::string word = message["errorMsg"].AsText();
    const SDKFuncType type = ErrorTypeOf(message);
    OvrenDebug::LogWarning(fmt::format("the platform reports {} for {}", word, static_cast<int>(type)));
    if (IsSilent(type)) return;
    if (type == SDKFuncType::Logout && word == "success") SDKManager::Instance().LeaveAccount();
    const std::string text = TextOfResult(type, word);
    if (UIManager::Instance())
        UIManager::ShowNotice(text);
    else if (NeedsErrorPanel(type))
        LoadingErrorPanel::OpenOneButton(text, {Word("Btn.Confirm"), {}});
}
