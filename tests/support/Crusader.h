#pragma once
#include "alliance/kingdom/CastleLooks.h"
#include "server/alliance/Alliance.h"
#include "server/alliance/kingdom/Kingdom.h"
#include "server/city/Buffs.h"
#include "server/world/NeighbourLife.h"
#include "tests/support/MapSetup.h"
#include "tests/support/OnTheMap.h"
#include "ui/text/LocalizationMgr.h"

// What tests and the tour need for the wars of the castles: a leader of an alliance whose army can take one.
class Crusader {
public:
    static constexpr int kKingsCity = 1, kCapital = 2, kGate = 9;  // the nearest of each kind
    static constexpr int kApplyDay = 2, kCapitalsDay = 4, kPeaceDay = 6, kCrownDay = 7, kDaysOfRound = 14;
    static constexpr int kBestLancers = 10105;

    explicit Crusader(Playthrough& game) : game_(game) {}

    void Start(bool hasRivalMarches = false) {
        game_.GiveRiches();
        game_.GiveShipLevel(20);
        game_.GiveTroops(kBestLancers, 60'000);
        game_.Change([=, this](server::Player& player) {
            if (!hasRivalMarches) server::QuietenNeighbours(player.world);
            server::DropShield(player);
            ally = MapSetup::PutAlly(player, 100);
            player.world.Get<Msg::PlayerInfo>(ally).name = player.world.Get<Msg::PlayerBaseInfo>(ally).name = "Orla";
            player.world.Get<server::Membership>(ally).lastSeen = player.Now();
        });
        game_.Start();
    }

    static int64_t StartOfDay(int day) {  // the world's first day is 1
        return Playthrough::kFirstMorning / server::kDay * server::kDay + (day - 1) * server::kDay;
    }
    // Until a minute after its beginning.
    void PassUntilDay(int day, const std::function<void()>& arrived = [] {}) {
        game_.Pass(static_cast<double>(StartOfDay(day) + 60) - Clock::UnixTime());
        game_.Wait(2);
        arrived();
        game_.BackToMainScreen();
    }

    void OpenActivity(const std::string& title) {
        game_.BackToMainScreen();
        game_.Tap("activity");
        game_.WaitForWindow(UIName::UI_Activity);
        game_.ScrollTo("loopScrollRect/" + title, "loopScrollRect");
        game_.Tap("loopScrollRect/" + title);
        game_.Wait(1);
    }

    static Msg::WPoint TileOf(int castle) {
        return CastleLooks::TileOf(*CastleDefenseManager::Instance()->GetDataByID(castle));
    }

    // On the map.
    void TapCastle(int castle) {
        game_.BackToMainScreen();
        OnTheMap::LookAt(game_, TileOf(castle));
        game_.Tap(OnTheMap::ScreenPointOf(TileOf(castle)));
        game_.Wait(1);
    }

    void Open(int castle, const char* button, std::string_view window) {
        TapCastle(castle);
        game_.Tap(button);
        game_.WaitForWindow(window);
        game_.Wait(0.5);
    }

    // Attacks from the castle's open menu, and waits until the fight is over and, after a victory, celebrated.
    void Attack(int castle, const std::function<void()>& arrived = [] {}, const std::function<void()>& won = [] {}) {
        game_.Tap("MapButton.Attack");
        game_.WaitForWindow(UIName::UI_March);
        game_.Tap("march");
        game_.Settle();
        int64_t arrival = 0;
        game_.Change([&](server::Player& player) {
            for (const server::March* march : server::March::AllOf(player))
                if (march->target.cid == castle && march->IsOutbound()) arrival = march->end;
        });
        if (arrival == 0) throw PlayError("no march has left: " + game_.Describe());
        game_.Pass(static_cast<double>(arrival) - Clock::UnixTime());
        game_.Wait(2);
        arrived();
        game_.Wait(9);
        won();
        game_.BackToMainScreen();
    }

    // Without a fight, and out on the map afterwards.
    void BecomeKing(const std::function<void()>& crowned = [] {}) {
        PassUntilDay(kCrownDay);
        game_.Change([](server::Player& player) {
            server::Conquer(player.world, server::Kingdom::Of(player.world).Find(kKingsCity), player.uid);
        });
        PassUntilDay(kCrownDay + 1, crowned);
        OnTheMap::FlyOut(game_);
    }

    server::Castle OnServer(int castle) {
        server::Castle found;
        game_.Change([&](server::Player& player) { found = server::Kingdom::Of(player.world).Find(castle); });
        return found;
    }

    int64_t ally = 0;  // Orla

private:
    Playthrough& game_;
};
