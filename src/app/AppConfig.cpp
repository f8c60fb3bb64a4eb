#include "app/AppConfig.h"

#include "content/AppAssetManager.h"
#include "content/AppUtils.h"
#include "core/OvrenDebug.h"

BIND(AppConfig)

namespace {

LocalizedString::ServerURL ReadContentAddresses(const Json& bundleUrl) {
    std::vector<std::string> addresses;
    for (const Json& address : bundleUrl.Elements()) addresses.push_back(address.AsText() + "/prod");
    if (addresses.empty()) throw WrongJson("the content has no address");
    return LocalizedString::ServerURL(addresses);
}

// Reads a setting that is JSON inside a text. An empty or malformed text gives an empty object.
Json ReadInner(const Json& object, std::string_view member) {
    const Json* text = object.Find(member);
    Json inner = Json::Object();
    Guarded("a list of films", [&] {
        if (text && !text->AsText().empty()) inner = Json::Parse(text->AsText());
    });
    return inner;
}

}  // namespace

void AppConfig::Init(const std::string& jsonString) {
    const Json answer = Json::Parse(jsonString);
    OvrenDebug::Log(fmt::format("code version: {}", AppUtils::CodeVersion()));
    AppAssetManager::ResourceUrl = ReadContentAddresses(answer["bundle_url"]);
    AppAssetManager::NextLine();
    OvrenDebug::EnableLog = answer["use_log_switch"].AsBool();
    AppNeedUpgrade = answer["must_update"].AsBool();

    AppAssetManager::ServerResourseVersion = static_cast<uint32_t>(answer["bundle_version"].AsUnsigned());
    AppAssetManager::AppResourseBaseVersion = static_cast<uint32_t>(answer["base_bundle_version"].AsUnsigned());
    if (AppAssetManager::ServerResourseVersion == 0)
        AppAssetManager::ServerResourseVersion = AppAssetManager::AppResourseBaseVersion;

    ShowDLCTipUI = answer["dlc_ui_switch"].AsBool();
    ShowCDK = answer["cdk_switch"].AsBool();
    ShowRechargePushGift = answer["push_gift_switch"].AsBool();
    LanguageJsonData = Json::Parse(answer["language"].AsText());
    LanguageUrl = answer["languageUrl"].AsText();
    const Json* constants = answer.Find("constant");
    ReadConstants(constants ? *constants : Json());
}

void AppConfig::ReadConstants(const Json& constants) {
    ConstantConfig.clear();
    for (const auto& [key, value] : constants.GetMembers()) ConstantConfig[key] = value.AsText();
    VideoData = ReadInner(constants, "video_manifest");
    VideoMaxCount = ReadInner(constants, "video_maxcount");
    VideoUrl = ConstantConfig.contains("video_url") ? ConstantConfig["video_url"] : "";
    HotfixStorageSub = ReadConstant<uint64_t>(constants, "hotfix_storage", kUsualStorage, kUsualStorage);
    OpenServerChange = ReadConstant(constants, "server_change", false, false);
    OpenMonthCard = ReadConstant(constants, "month_card", true, false);
    OpenSub = ReadConstant(constants, "subscription", false, false);
}

template <class T>
T AppConfig::ReadConstant(const Json& constants, const char* key, T otherwise, T ifWrong) {
    const Json* value = constants.Find(key);
    if (!value) return otherwise;
    try {
        if constexpr (std::is_same_v<T, bool>)
            return value->AsBool();
        else
            return value->AsUnsigned();
    } catch (const WrongJson&) {
        OvrenDebug::LogError(fmt::format("{} parse {} error", key, std::is_same_v<T, bool> ? "bool" : "ulong"));
        return ifWrong;
    }
}
