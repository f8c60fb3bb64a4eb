#pragma once
#include "tests/support/GameTest.h"
#include "tests/support/MarchPlayer.h"
#include "ui/windows/UIManager.h"

class MarchTest : public GameTest {
protected:
    static constexpr int kRecruit = MarchPlayer::kRecruit, kLineLancer = MarchPlayer::kLineLancer,
                         kOtherRecruit = MarchPlayer::kOtherRecruit;
    static constexpr int kRefusal = 1007;
    using Troops = std::vector<std::pair<int, int>>;

    static WorldMarchContainer& Draft() { return *WorldMarchContainer::Instance(); }

    static Troops TroopsOf(const std::vector<Ref<Msg::Troop>>& troops) {
        Troops counts;
        for (const auto& troop : troops) counts.emplace_back(troop->troopId, troop->count);
        return counts;
    }

    // Returns the request that this march button sends. The server refuses it.
    Ref<Msg::C2SWorldMarch> RequestOf(std::string_view button) {
        AllowError("error code");
        RefuseNext(RouteName::WorldMarch, kRefusal);
        const int before = CountSent(RouteName::WorldMarch);
        Tap(std::string(button));
        WaitUntil([&] { return CountSent(RouteName::WorldMarch) > before; }, "the request");
        Wait(1);
        return Sent<Msg::C2SWorldMarch>(RouteName::WorldMarch).back();
    }

    MarchPlayer marches{*this};
};
