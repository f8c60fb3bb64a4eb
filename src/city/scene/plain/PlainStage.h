#pragma once
#include "gds/MainPlainExpand.h"

// The plain around the city grows in three stages, from 1. A stage is reached with the main ship's level, and seen once
// the camera has flown over its land.
namespace PlainStage {
inline constexpr int kCount = 3;

int Reached();
bool BeginsWith(int shipLevel);  // whether a stage with a flight begins at this level
int Seen();
void SaveSeen(int stage);
bool IsOpen(int stage);  // reached and seen
Ref<Ovren::GDS::MainPlainExpand> Row(int stage);
}  // namespace PlainStage
