#pragma once

// The kinds of events in which a figure in the city waits for the player.
namespace RandomEventType {
enum : int32_t { Question = 0, Reward = 1, Story = 2 };
inline constexpr int kCount = 3;
// The first event of each player: the row of EventReward in which one of two heroes joins.
inline constexpr int kFirstEvent = 7;
// The second event of each player: the row in which the player prepares for the first boss.
inline constexpr int kSecondEvent = 8;
// The event on the morning after the first evening's last battle: the row in which the player chooses the titan's
// paint.
inline constexpr int kPaintEvent = 9;
// The event after the titan has woken: the player chooses whether the titan trains or helps the builders.
inline constexpr int kTitanEvent = 10;
}  // namespace RandomEventType
