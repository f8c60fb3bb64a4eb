#pragma once

namespace ExpeditionMissionType {
enum Id : int32_t {
    Normal = 1,
    Limited = 2,          // a few free attempts per day; additional ones cost diamonds
    Once = 3,             // can be won only once
    HeroArchaeology = 4,  // no battle: heroes explore it
};
}

// The ways in which a battle of the campaign can end.
enum class EndBattleType : int32_t { Win = 1, Failure = 2, TimeOut = 3, Retreat = 4 };

inline constexpr int kFirstMission = 101;

// Returns whether the mission is a rematch with an enemy who is back for an event, or another fight that is only open
// while a task asks for it. Rematches have the highest numbers of the enemy's chapter, such as 161 to 167 in the first
// one.
inline bool IsRematch(int mission) { return mission % 100 > 60; }

inline constexpr int kMaxSweeps = 100;  // largest number of battles that one request can skip and win
