#include "platform/LocalPlatform.h"

#include <filesystem>

#include "engine/data/Crypto.h"
#include "engine/data/Json.h"
#include "engine/device/Device.h"
#include "engine/device/Files.h"
#include "engine/device/Preferences.h"
#include "platform/OvrenSDKListiner.h"

namespace {

enum Asked { kAsksLogin = 1, kAsksLogout = 2, kAsksUserCenter = 5 };
constexpr const char* kAccount = "LocalAccount";  // 0 or 1
constexpr size_t kNameLength = 12;

// Names and tokens of the accounts follow from it, so nothing else has to be kept.
std::string Secret() {
    const std::string folder = Files::PersistentFolder() + "/platform", file = folder + "/secret";
    if (!Files::Exists(file)) {
        // Nobody else may look into the folder, not even while the file is being written.
        Files::CreateFolder(folder);
        std::filesystem::permissions(folder, std::filesystem::perms::owner_all);
        Files::Write(file, ToHex(RandomBytes(32)));
    }
    return Files::ReadText(file);
}

std::string Derive(const std::string& secret, std::string_view purpose, int account) {
    return ToHex(Sha256(AsBytes(fmt::format("{}/{}/{}", secret, purpose, account))));
}

}  // namespace

void LocalPlatform::StandIn() {
    auto& nativePart = Device::Current().nativePart;
    if (!nativePart) nativePart = {&Engine::Get<LocalPlatform>(), &LocalPlatform::OnMessage};
}

void LocalPlatform::OnMessage(const std::string&, const std::string& text) {
    const Json message = Json::Parse(text);
    const Json* function = message.Find("funcType");
    switch (function ? function->AsInteger() : 0) {
        case kAsksLogin: return Login();
        case kAsksUserCenter: Preferences::SetInt(kAccount, 1 - Preferences::GetInt(kAccount)); [[fallthrough]];
        case kAsksLogout: return Answer(Json::Members{{"func", "OnQKLogoutFinished"}});
        default: return;
    }
}

void LocalPlatform::Login() const {
    const std::string secret = Secret();
    const int account = Preferences::GetInt(kAccount);
    const std::string name = "local-" + Derive(secret, "name", account).substr(0, kNameLength);
    Answer(Json::Members{{"func", "OnQKLoginFinished"},
                         {"uid", name},
                         {"token", Derive(secret, "token", account)},
                         {"displayUid", name},
                         {"loginType", "local"},
                         {"isGuest", "true"}});
}

void LocalPlatform::Answer(const Json& message) {
    Device::AnswerFromNative(OvrenSDKListiner::kObject, "AndroidMsg", message.ToText());
}
