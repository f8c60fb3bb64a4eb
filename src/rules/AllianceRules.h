#pragma once

// The ranks of an alliance's members; the last is the leader's. Max stands for all of them together.
struct AlliancePositionType {
    enum : int { Position0, Position1, Position2, Position3, Position4, Max };
};

inline constexpr int kMostOfficers = 5;  // those in position 3
