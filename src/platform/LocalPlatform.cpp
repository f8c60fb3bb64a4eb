/*
 * Receives the messages that the game sends to the app's native part, and answers those that need
 * an answer. OnMessage records a message first, then passes account requests to Login, Logout or
 * OfferOtherAccount, and handles two kinds of library calls itself. Names, tokens and the
 * attribution id are all derived from one stored secret, so they stay the same from one start of
 * the game to the next as long as one copy of it can be read. Answers go back to the game as JSON
 * text through Answer.
 */
#include "platform/LocalPlatform.h"

#include <filesystem>

#include "engine/data/Crypto.h"
#include "engine/data/Json.h"
#include "engine/device/Device.h"
#include "engine/device/Files.h"
#include "engine/device/Preferences.h"
#include "platform/LocalSupportDesk.h"
#include "platform/NativeService.h"
#include "platform/OvrenSDKListiner.h"
#include "platform/SDKManager.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

namespace {

// These numbers must agree with those of Function in MsgSend.cpp, which sends them.
enum Asked { kAsksLogin = 1, kAsksLogout = 2, kAsksUserCenter = 5 };
constexpr const char* kAccount = "LocalAccount";  // setting with the number of the current account, 0 or 1
constexpr size_t kNameLength = 12, kMaxRemembered = 500, kSecretBytes = 32, kSecretLength = 2 * kSecretBytes;
constexpr int64_t kLargestJournal = 1 << 20;

std::string SecretFolder() { return Files::PersistentFolder() + "/platform"; }
std::vector<std::string> SecretFiles() { return {SecretFolder() + "/secret", SecretFolder() + "/secret.copy"}; }

// Hashes the secret together with a purpose and an account number, so that one secret yields
// different values for each use. Changing the hashed text would rename the existing accounts and
// also make the stored secrets fail their check, after which Secret() would create a new one.
std::string Derive(const std::string& secret, std::string_view purpose, int account) {
    return ToHex(Sha256(AsBytes(fmt::format("{}/{}/{}", secret, purpose, account))));
}

// Appends a check value that shows whether the file is complete.
std::string AsKept(const std::string& secret) { return secret + Derive(secret, "check", 0); }

// Returns an empty text if the file is missing or damaged, so that Secret() goes on to the next
// copy.
std::string ReadSecret(const std::string& file) {
    std::string kept;
    if (Files::Exists(file)) Guarded("the account's secret", [&] { kept = Files::ReadText(file); });
    const std::string secret = kept.substr(0, kSecretLength);
    // A whole file has 128 characters: 64 of the secret and 64 of the check value. One cut off
    // after 100 is still accepted, because the secret is complete and the other 36 characters
    // match; one cut off after 50 is not. KeepSecret then completes the shortened file.
    const bool isWhole = secret.size() == kSecretLength && AsKept(secret).starts_with(kept);
    return isWhole ? secret : "";
}

// Stores the secret in its files. The folder's permissions keep other users out, even while a file is being written.
void KeepSecret(const std::string& secret) {
    try {
        for (const std::string& file : SecretFiles()) {
            // OnMessage calls this for every message once there is a secret, so files that are
            // already right are not written again.
            if (Files::Exists(file) && Files::ReadText(file) == AsKept(secret)) continue;
            Files::CreateFolder(SecretFolder());
            std::filesystem::permissions(SecretFolder(), std::filesystem::perms::owner_all);
            Files::Write(file, AsKept(secret));
        }
    } catch (const std::runtime_error& reason) {
        // Errors of std::filesystem arrive here too, because they derive from std::runtime_error.
        // The secret stays in memory, so the accounts work until the game ends.
        LogWarning("the account lasts only for now: {}", reason.what());
    }
}

}  // namespace

void LocalPlatform::StandIn() {
    auto& nativePart = Device::Current().nativePart;
    // From here on NativeService::Exists() is true. Library calls made before this are dropped, so
    // it has to run before the services start.
    if (!nativePart) nativePart = {&Engine::Get<LocalPlatform>(), &LocalPlatform::OnMessage};
}

std::string LocalPlatform::JournalFile() { return Files::PersistentFolder() + "/platform-events.log"; }

std::vector<Json> LocalPlatform::Heard(std::string_view method) const {
    // The limit of kMaxRemembered applies to all methods together, so many messages to one method
    // push out the older ones of another.
    std::vector<Json> found;
    for (const auto& [name, message] : heard_)
        if (name == method) found.push_back(message);
    return found;
}

void LocalPlatform::OnMessage(const std::string& method, const std::string& text) {
    const Json message = Json::Parse(text);
    // Recorded before it is handled, so that the journal has the message even if the handling
    // fails.
    Remember(method, message);
    if (!secret_.empty()) KeepSecret(secret_);  // stores the secret again, because the disk may have been full before
    // Function numbers other than the three in Asked are only recorded and get no answer.
    if (method == SDKManager::kAggregatorChannel)
        return OnAccountMessage(static_cast<int>(message[SDKManager::FunctionTypeName].AsInteger()));
    const std::string call = message.Has("call") ? message["call"].AsText() : "";
    // OvrenAppsFlyerManager::GetAppsFlyerId reads this setting. The id has 24 hexadecimal digits
    // and is derived with the fixed account number 0, so it doesn't change when the player changes
    // accounts.
    if (method == kAttribution.name && call == "init")
        Preferences::SetText(kAttributionIdSetting, Derive(Secret(), "attribution", 0).substr(0, 2 * kNameLength));
    // The metadata are the tags that OvrenHelpShiftManager::ShowScreen puts into the
    // configuration.
    if (method == kHelpDesk.name && (call == "showFAQs" || call == "showConversation"))
        LocalSupportDesk::Show(call == "showConversation", message["configuration"]["issue-metadata"]);
}

// Returns the secret from which the names and tokens of the accounts are derived. It is stored twice, because without
// it the accounts are lost.
const std::string& LocalPlatform::Secret() {
    if (!secret_.empty()) return secret_;
    for (const std::string& file : SecretFiles())
        if (secret_.empty()) secret_ = ReadSecret(file);
    if (secret_.empty()) {
        secret_ = ToHex(RandomBytes(kSecretBytes));
        // A new player may be a child: the device shows no notifications at night until the player wants them.
        Preferences::SetText("OvrenLocalNotifitionSleep", "off");
    }
    // Also needed after a successful read: it restores whichever of the two files is missing or
    // damaged.
    KeepSecret(secret_);
    return secret_;
}

void LocalPlatform::Remember(const std::string& method, Json message) {
    // Keeps the keys of the services out of both the file and `heard_`. Only a member at the top
    // level is replaced, so a key must not be nested deeper in a message.
    if (message.Has("key")) message.Set("key", "hidden");
    try {
        // The size is checked before the message is added, so the file may exceed the limit by its
        // last message.
        if (Files::Exists(JournalFile()) && Files::Size(JournalFile()) > kLargestJournal)
            Files::Move(JournalFile(), JournalFile() + ".old");
        Files::Append(JournalFile(), fmt::format("{} {}\n", method, message.ToText()));
    } catch (const FileError& refusal) {  // the game goes on, although the message isn't written to the file
        LogWarning("{}", refusal.what());
    }
    // Outside the try block, so that Heard finds the message even if the file can't be written.
    heard_.emplace_back(method, std::move(message));
    if (heard_.size() > kMaxRemembered) heard_.pop_front();
}

void LocalPlatform::OnAccountMessage(int function) {
    switch (function) {
        case kAsksLogin: return Login();
        case kAsksUserCenter: return OfferOtherAccount();
        case kAsksLogout: return Logout();
        default: return;
    }
}

void LocalPlatform::OfferOtherAccount() {
    UIManager::OpenConfirmPopupWithTwoButtonUi({Word("Tips.OtherAccount")}, [this] {
        // Switches between 0 and 1: 1 - 0 is 1, and 1 - 1 is 0. The setting changes before the
        // logout is reported, so a login that follows already gets the other account.
        Preferences::SetInt(kAccount, 1 - Preferences::GetInt(kAccount));
        Logout();
    });
}

void LocalPlatform::Logout() { Answer(Json::Members{{"func", "OnQKLogoutFinished"}}); }

std::pair<std::string, std::string> LocalPlatform::Account() {
    const std::string& secret = Secret();
    const int account = Preferences::GetInt(kAccount);
    // The name is "local-" and 12 hexadecimal digits, 18 characters in all; the token is the full
    // 64 digits.
    return {"local-" + Derive(secret, "name", account).substr(0, kNameLength), Derive(secret, "token", account)};
}

void LocalPlatform::Login() {
    if (loginsToCancel > 0) {
        // Counted down before the answer, so that a new login started by the answer sees the new
        // number. With 2, two logins are cancelled and the third succeeds.
        --loginsToCancel;
        return Answer(Json::Members{{"func", "OnQKLoginCancel"}});
    }
    const auto [name, token] = Account();
    Answer(Json::Members{{"func", "OnQKLoginFinished"},
                         {"uid", name},
                         {"token", token},
                         {"displayUid", name},
                         {"loginType", "local"},
                         {"isGuest", "true"}});
}

void LocalPlatform::Answer(const Json& message) {
    Device::AnswerFromNative(OvrenSDKListiner::kObject, "AndroidMsg", message.ToText());
}
