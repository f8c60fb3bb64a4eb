#pragma once

// The occupations of a hero on the world map.
enum TeamStatus : int32_t {
    TeamStatus_Idle = 0,
    TeamStatus_March = 1,
    TeamStatus_Guard = 2,
    TeamStatus_Fight = 3,
    TeamStatus_Return = 4,
    TeamStatus_Supply = 5,
};

// The state of an exploration.
namespace ArchaeologysTaskState {
enum Id : int32_t { none = 0, progressing = 1, canGetReward = 2, hadGottenReward = 3 };
}
