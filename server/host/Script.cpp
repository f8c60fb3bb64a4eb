#include "server/host/Script.h"

#include "engine/data/WholeNumber.h"
#include "server/host/GameServer.h"
#include "server/host/Handler.h"
#include "server/host/MessageFromJson.h"
#include "server/social/Chat.h"

namespace server {

namespace {

struct StandingOrders {
    std::vector<std::string> lines;
    BOUND_RECORD(StandingOrders)
};
BIND(StandingOrders, lines)

void LogBlockedPlayers(World& world) {
    std::map<int64_t, int> counts;
    for (const int64_t uid : world.Ids<Msg::ChatBlackList>())
        for (const auto& [blocked, known] : world.Read<Msg::ChatBlackList>(uid).players) ++counts[blocked];
    for (const auto& [uid, count] : counts)
        LogInfo("Player {} ({}) is blocked by {}", uid, world.Read<Msg::PlayerInfo>(uid).name, count);
}

}  // namespace

Script::Script(GameServer& server) : server_(server) {
    StandingOrders orders;
    Guarded("the commands that stay in force", [&] {
        server_.Change([&](World& world) {
            if (const auto* known = world.Peek<StandingOrders>(0)) orders = *known;
        });
    });
    for (const std::string& line : orders.lines) {
        LogInfo("As before: {}", line);
        Guarded(line.c_str(), [&] { Do(line); });
    }
}

void Script::Keep(const std::string& command, const std::string& argument) {
    server_.Change([&](World& world) {
        auto& lines = world.Get<StandingOrders>(0).lines;
        std::erase_if(lines, [&](const std::string& line) { return line.starts_with(command + " "); });
        lines.push_back(command + " " + argument);
    });
}

void Script::Add(std::string_view text) {
    rest_ += text;
    for (size_t end; (end = rest_.find('\n')) != std::string::npos; rest_.erase(0, end + 1))
        lines_.push_back(rest_.substr(0, end));
}

void Script::Work() {
    while (!lines_.empty() && Clock::RealTime() >= waitsUntil_) {
        const std::string line = std::move(lines_.front());
        lines_.pop_front();
        Guarded(line.c_str(), [&] { Do(line); });
    }
}

std::string Script::AccountOf(const std::string& player) const {
    Accounts& accounts = server_.GetAccounts();
    if (accounts.Find(player)) return player;
    const auto uid = engine::ParseWhole<int64_t>(player);
    const auto name = uid ? accounts.NameOf(*uid) : std::nullopt;
    if (!name) throw std::invalid_argument("there is no account " + player);
    return *name;
}

int64_t Script::Player(const std::string& player) const { return server_.GetAccounts().Find(AccountOf(player))->uid; }

void Script::Do(const std::string& line) {
    std::istringstream words(line);
    const auto text = [&] {
        std::string word;
        words >> word;
        return word;
    };
    const auto number = [&] {
        const std::string word = text();
        return std::stod(word);
    };
    const auto json = [&] {
        std::string rest;
        std::getline(words, rest);
        return Json::Parse(rest);
    };
    const std::string command = text();
    Faults& faults = server_.faults;
    if (command.empty() || command[0] == '#') return;
    if (command == "push" || command == "set") {
        const int64_t uid = Player(text());
        const Msg::MessageType& type = FindMessageType(text());
        if (command == "set") {
            const auto nameOf = [=](World& world) { return world.Read<Msg::PlayerInfo>(uid).name; };
            std::string former;
            server_.Change([&](World& world) { former = nameOf(world); });
            server_.Set(uid, type, json());
            return server_.Change([&](World& world) {
                if (!former.empty() && nameOf(world) != former) ReplaceName(world, uid, former);
            });
        }
        return server_.Change([&, message = MessageFromJson(type, json())](World& world) { world.Push(uid, message); });
    }
    if (command == "kick") {
        const int64_t uid = Player(text());
        return server_.Kick(uid, static_cast<int>(number()));
    }
    if (command == "answer") {
        const std::string endpoint = text();
        const Json members = json();
        server_.Configuration().Replace(endpoint, members);
        return Keep(command + " " + endpoint, members.ToText());
    }
    if (command == "suspend" || command == "release") {
        const std::string account = AccountOf(text());
        server_.GetAccounts().SetSuspended(account, command == "suspend");
        if (command == "release") return;
        const int64_t uid = Player(account);
        server_.Cut(uid);
        return server_.Change([=](World& world) { ForgetAllLines(world, uid); });
    }
    if (command == "silence") {
        const int64_t uid = Player(text());
        const auto seconds = static_cast<int64_t>(number() * 3600);
        return server_.Change([=](World& world) {
            server::Player player(world, uid);
            Silence(player, world.Now() + seconds);
        });
    }
    if (command == "lines") {
        const int64_t uid = Player(text());
        return server_.Change([=](World& world) { LogTextsOf(world, uid); });
    }
    if (command == "blocked") return server_.Change(&LogBlockedPlayers);
    if (command == "break") return server_.CutAll();
    if (command == "refuse") {
        server_.loginRefusal = static_cast<int>(number());
        return Keep(command, std::to_string(server_.loginRefusal));
    }
    if (command == "queue") return server_.queue.SetCrowd(static_cast<int>(number()));
    if (command == "seats") return void(server_.queue.seats = static_cast<size_t>(std::max(number(), 0.0)));
    if (command == "wait") return void(waitsUntil_ = Clock::RealTime() + number());
    for (const auto& [name, fault] :
         std::initializer_list<std::pair<std::string_view, double*>>{{"drop", &faults.drop},
                                                                     {"garble", &faults.garble},
                                                                     {"reorder", &faults.reorder},
                                                                     {"cut", &faults.cut},
                                                                     {"delay", &faults.delay}})
        if (command == name) return void(*fault = number());
    throw std::invalid_argument("an unknown command");
}

}  // namespace server
