#pragma once
#include <cstdint>

// What somebody in the city wants of the player.
namespace RandomEventType {
enum : int32_t { Question = 0, Reward = 1, Story = 2 };
inline constexpr int kCount = 3;
}  // namespace RandomEventType
