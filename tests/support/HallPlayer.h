#pragma once
#include "rules/BuildType.h"
#include "server/hero/Exploration.h"
#include "server/host/World.h"
#include "tests/support/Playthrough.h"
#include "ui/windows/UIName.h"

// A player with heroes, a hall for them and a titan, who knows the ways to their windows.
class HallPlayer {
public:
    static constexpr int kHallPlot = 11, kHangarPlot = 8, kFirstHero = 20001, kTaskForScout = 2;

    explicit HallPlayer(Playthrough& game) : game_(game) {}

    void Give(int heroes = 6, int shipLevel = 10) {
        game_.GiveRiches();
        game_.GiveShipLevel(shipLevel);
        game_.GiveBuilding(kHallPlot, BuildType::AdventurerBase);
        game_.GiveBuilding(kHangarPlot, BuildType::Assembly);
        for (int hero = 0; hero < heroes; ++hero) game_.GiveHero(kFirstHero + hero, 1 + hero);
        game_.Change([](server::Player& player) {
            player.Get<Msg::ExpeditionList>().curExpeditionId = 110;
            // Two tasks for one hero each: for any hero, and for a scout.
            auto& tasks = player.Get<Msg::ArchaeologysTaskList>().Tasks;
            do {
                tasks.resize(std::min<size_t>(tasks.size(), 1));
                server::OpenExplorations(player);
            } while (tasks.at(1)->TaskId != kTaskForScout);
        });
    }
    void OpenOffices() { Open(kHallPlot, "Offices", UIName::UI_HeroAppointment); }
    void OpenExplorations() { Open(kHallPlot, "Expeditions", UIName::UI_HeroExplore); }
    void OpenTitan() { Open(kHangarPlot, "Titan", UIName::UI_TitanInfo); }
    // Taps the element, then waits until the response has come and windows have opened.
    void Tap(const std::string& element) {
        game_.Tap(element);
        game_.Settle();
        game_.Wait(0.6);
    }

private:
    void Open(int plot, const char* button, std::string_view window) {
        game_.TapPlot(plot);
        Tap(button);
        game_.WaitForWindow(window);
    }
    Playthrough& game_;
};
