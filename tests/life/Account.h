// A simulated player without a client. It sends the requests that a client would send, and every tap takes game time.
#pragma once
#include "engine/Dice.h"
#include "engine/Engine.h"
#include "engine/device/Files.h"
#include "gds/Shop.h"
#include "platform/LocalPlatform.h"
#include "rules/ItemId.h"
#include "server/alliance/Alliance.h"
#include "server/city/Bag.h"
#include "server/city/City.h"
#include "server/host/Accounts.h"

using namespace engine;
using server::City;
using server::Player;

class Account {
public:
    // With a folder, the world is stored there, so that `./run` can continue it. Its last simulated day is then
    // yesterday. If the folder already has a world, the player goes on there, on the day after the last one.
    Account(int dice, int days, const std::string& folder) {
        const int64_t today = std::llrint(Clock::UnixTime()) / server::kDay * server::kDay;
        const int64_t first = folder.empty() ? 1'767'225'600 : today - days * server::kDay;
        Clock::SetManual(static_cast<double>(first + 9 * 3600));  // in the morning
        Dice::Seed(dice);
        if (!folder.empty()) Files::SetDeviceFolder(folder);
        const std::string home = folder.empty() ? Files::PrivateFolder() : folder + "/server";
        Files::CreateFolder(home);
        const bool isNew = !Files::Exists(home + "/world.sqlite");
        world.emplace(home + "/world.sqlite");
        for (const char* fast : {"synchronous = OFF", "locking_mode = EXCLUSIVE", "journal_mode = MEMORY"})
            world->File().Run(std::string("PRAGMA ") + fast);
        world->deliver = [this](int64_t, const std::string& route, const std::string& body) {
            if (route == "onAllianceSupplyList") boxes = Msg::ParseFrom<Msg::AllianceSupplyList>(body);
        };
        const auto [name, token] = LocalPlatform::Current().Account();
        server::Accounts accounts(*world);
        int64_t since = 0;
        world->InTransaction([&] {
            const auto account = accounts.LogIn(name, token);
            uid = account.uid;
            since = account.since;
        });
        With([](Player& self) { self.Get<Msg::PlayerInfo>().fteStep = -1; });  // the player has finished the tutorial
        if (isNew) return;
        const int64_t next = Of<server::Membership>().lastSeen / server::kDay + 1;
        daysBefore = static_cast<int>(next - since / server::kDay);
        Clock::SetManual(static_cast<double>(next * server::kDay));
    }

    // ---- Time

    static int64_t Now() { return std::llrint(Clock::UnixTime()); }
    void Pass(double seconds) {
        for (; seconds > 0; seconds -= 600) {
            Clock::Advance(std::min(seconds, 600.0));
            world->RunTimers();
        }
    }
    void PassUntil(double hour) {  // passes the time until the next time that the clock shows this hour
        const double since = std::fmod(Clock::UnixTime() - hour * 3600, server::kDay);
        Pass(server::kDay - since);
    }
    void Enter() {
        world->online.insert(uid);
        With([](Player& self) { server::OnEnter::Run(self); });
    }
    void Leave() { world->online.erase(uid); }

    // ---- Requests of the player

    // Nothing when the server refuses; then `refusal` says why.
    template <class Answer = Msg::Result, class Request>
    std::optional<Answer> Do(std::string_view route, const Request& request) {
        const auto* handler = server::Handler::Find(route);
        if (!handler) throw std::runtime_error("nobody answers " + std::string(route));
        const std::string body = Msg::ToBytes(request);
        std::string answer;
        try {
            With([&](Player& self) { answer = handler->answer(self, body); });
        } catch (const server::Refusal& no) {
            refusal = no.what();
            return {};
        }
        refusal = "";
        if (SecondsFor(route) > 0) ++orders[std::string(route)];
        Clock::Advance(SecondsFor(route));
        return *Msg::ParseFrom<Answer>(answer);
    }
    // Returns the seconds that a finger needs for this request, including the way to its button.
    static double SecondsFor(std::string_view route) {
        static const std::set<std::string_view> byItself{"GetAllianceTech", "GetMilestoneList",
                                                         "LoadAllianceSupplyList", "StartBattle", "WorldMarchRecords"};
        static const std::set<std::string_view> slow{"CreateBuilding",  "GetChapterReward",  "RecruitHero",
                                                     "Research",        "StartArchaeologys", "TalentPage",
                                                     "UpgradeBuilding", "WorldMarch"};
        return byItself.contains(route) ? 0 : slow.contains(route) ? 13 : 3.5;
    }
    std::string refusal;
    std::map<std::string, int> orders;  // number of requests that the player has tapped, by route

    // ---- The player's records

    template <class Look>
    std::invoke_result_t<Look, Player&> With(const Look& look) {
        using Result = std::invoke_result_t<Look, Player&>;
        std::conditional_t<std::is_void_v<Result>, int, Result> result{};
        world->InTransaction([&] {
            Player self(*world, uid);
            if constexpr (std::is_void_v<Result>)
                look(self);
            else
                result = look(self);
        });
        if constexpr (!std::is_void_v<Result>) return result;
    }
    template <class Record>
    Record Of() {
        return With([](Player& self) { return self.Get<Record>(); });
    }
    int Count(int item) {
        return With([=](Player& self) { return server::Bag(self).Count(item); });
    }
    int Effect(int id) {
        return With([=](Player& self) { return City(self).Effect(id); });
    }
    int Ship() {
        return With([](Player& self) { return City(self).ShipLevel(); });
    }
    int64_t Crystals() { return Of<Msg::ResourceInfo>().money; }
    enum Resource { Metal = 1, Energy, Velium, Aether, Resources };
    static constexpr const char* kResources[] = {"", "metal", "energy", "velium", "aether"};
    std::vector<int64_t> Stock() {
        auto stock = With([](Player& self) { return City(self).Resources().resources; });
        stock.resize(Resources);
        return stock;
    }

    void Use(int item, int count) { Do<Msg::DropItems>("UseItems", Msg::UseItem{.id = item, .count = count}); }
    static int PriceOf(int item) {  // in crystals; 0: the shop has none
        const auto offer = ShopManager::Instance()->GetDataByID(item);
        return offer ? offer->GetDiscountPrice() : 0;
    }
    bool Buy(int item, int count = 1) {
        return PriceOf(item) > 0 && Crystals() >= PriceOf(item) * count &&
               Do("BuyItem", Msg::BuyItem{.id = item, .count = count});
    }

    // Returns whether the player can pay these costs, and opens packs for missing resources. With a `share` below 1,
    // only that part of the stock may be spent, and no packs are opened. `lacking` names the missing resource.
    bool Afford(const std::vector<int64_t>& costs, double share = 1) {
        // The smallest ones.
        static constexpr int kPacks[] = {0, ItemId::Metal1K, ItemId::Energy1K, ItemId::Adamantium1K, ItemId::Psychic1K};
        static constexpr int64_t kSizes[] = {1'000, 5'000, 10'000, 50'000, 100'000, 500'000};
        const auto stock = Stock();
        std::map<int, int> toOpen;
        for (size_t type = Metal; type < std::min<size_t>(Resources, costs.size()); ++type) {
            int64_t missing = costs[type] - static_cast<int64_t>(stock[type] * share);
            if (costs[type] <= 0 || missing <= 0) continue;
            lacking = kResources[type];
            if (share < 1) return false;
            // The large ones first, then one that is more than enough.
            for (const bool isLast : {false, true})
                for (int i = 0; i < 6 && missing > 0; ++i) {
                    const int size = isLast ? i : 5 - i, pack = kPacks[type] + size;
                    const int64_t fit = (missing + (isLast ? kSizes[size] - 1 : 0)) / kSizes[size];
                    const int some = static_cast<int>(std::min<int64_t>(fit, Count(pack) - toOpen[pack]));
                    toOpen[pack] += some;
                    missing -= some * kSizes[size];
                }
            if (missing > 0) return false;
        }
        for (const auto& [pack, count] : toOpen)
            if (count > 0) Use(pack, count);
        return true;
    }
    std::string lacking;

    Engine engine;
    std::optional<server::World> world;
    int64_t uid = 0;
    int daysBefore = 0;                  // simulated by earlier runs
    Ref<Msg::AllianceSupplyList> boxes;  // as the alliance last showed them
};
