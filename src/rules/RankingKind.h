#pragma once

// The rankings by their numbers. Each group has three rankings, which are the tabs of one window.
namespace RankingKind {
enum Id : int32_t {
    PlayerPower = 1,
    PlayerKills = 2,
    PlayerCity = 3,
    AlliancePower = 101,
    AllianceKills = 102,
    AllianceTerritory = 103,
};

constexpr bool IsOfAlliances(int32_t kind) { return kind >= AlliancePower; }
}  // namespace RankingKind
