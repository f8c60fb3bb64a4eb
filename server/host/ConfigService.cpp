#include "server/host/ConfigService.h"

#include "server/host/Accounts.h"
#include "server/host/Downloads.h"
#include "server/host/Realms.h"
#include "server/host/SharedTables.h"
#include "server/host/World.h"

namespace server {

static constexpr int64_t kBuiltIn = 1;  // version of the content that came with the game

std::optional<Json> ConfigService::Answer(const WebRequest& request) {
    const std::string endpoint = request.path.substr(1);
    Json answer;
    if (endpoint == "1000")
        answer = Services();
    else if (endpoint == "1001")
        answer = Settings();
    else if (endpoint == "1002" && request.query.contains("account"))
        answer = ServerOf(request.query.at("account"));
    else if (endpoint == "1003")
        answer = Servers();
    else
        return std::nullopt;
    for (const auto& [name, value] : replaced_[endpoint].GetMembers()) answer.Set(name, value);
    return answer;
}

Json ConfigService::Services() const {
    Json answer;
    answer.Set("centerUrl", web_.Address("https"));
    return answer;
}

Json ConfigService::Settings() {
    const int64_t version = std::max(downloads_.NewestVersion(), kBuiltIn);
    Json answer;
    Json bundles;
    bundles.Add(downloads_.Address());
    answer.Set("bundle_url", bundles);
    answer.Set("use_log_switch", true);
    answer.Set("must_update", false);
    answer.Set("bundle_version", version);
    answer.Set("base_bundle_version", version);
    answer.Set("dlc_ui_switch", true);
    answer.Set("cdk_switch", true);
    answer.Set("push_gift_switch", true);
    answer.Set("language", downloads_.Languages().ToText());
    answer.Set("languageUrl", downloads_.Address() + "/languages/");

    Json more;
    more.Set("video_manifest", downloads_.VideoDigests().ToText());
    more.Set("video_url", downloads_.Address() + "/videos");
    more.Set("video_maxcount", downloads_.VideoSizes().ToText());
    more.Set("server_change", true);
    more.Set("month_card", true);
    more.Set("subscription", true);
    answer.Set("constant", more);
    return answer;
}

Json ConfigService::ServerOf(std::string account) {
    // Removes the ending that clients append to the account's name: "@" and the kind of login.
    account.resize(std::min(account.rfind('@'), account.size()));
    const auto known = accounts_.Find(account);
    const Realm* realm = &kRealms[0];
    int shipLevel = 0;
    if (known)
        world_.InTransaction([&] {
            // If the player's record can't be read, the client gets the first server. The login there then tells the
            // player what is wrong.
            AttemptForEach(world_, {known->uid}, [&](Player& player) {
                if (const auto* info = world_.Peek<Msg::PlayerInfo>(player.uid))
                    if (const Realm* home = FindRealm(info->point->serverId)) realm = home;
                if (const auto* base = world_.Peek<Msg::PlayerBaseInfo>(player.uid)) shipLevel = base->shipLv;
            });
        });
    Json answer;
    answer.Set("code", 0);
    answer.Set("server_addr", "localhost");
    answer.Set("server_port", fmt::format("{}/{}", web_.Port(), SharedTables::Current().Edition()));
    answer.Set("server_id", realm->id);
    answer.Set("name", realm->name);
    answer.Set("ship_lvl", shipLevel);
    answer.Set("new", known ? 0 : 1);
    answer.Set("map_size", kMapSize);
    answer.Set("gds", downloads_.Tables());
    return answer;
}

Json ConfigService::Servers() const {
    Json list;
    for (const Realm& realm : kRealms) {
        Json entry;
        entry.Set("name", realm.name);
        entry.Set("server_id", realm.id);
        entry.Set("status", realm.status);
        list.Add(std::move(entry));
    }
    Json answer;
    answer.Set("code", 0);
    answer.Set("serverlist", list);
    return answer;
}

}  // namespace server
