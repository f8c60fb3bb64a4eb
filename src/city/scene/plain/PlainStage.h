#pragma once
#include "gds/MainPlainExpand.h"

// The plain around the city grows in three stages, numbered from 1. Each stage is reached at a level of the main ship.
// It counts as seen as soon as the camera begins to fly over its land.
namespace PlainStage {
inline constexpr int kCount = 3;

int Reached();
bool BeginsWith(int shipLevel);  // whether a stage with a camera flight begins at this level
int Seen();
void SaveSeen(int stage);
bool IsOpen(int stage);  // whether the stage has been reached and seen
bool IsNextDue();        // whether the main ship is large enough for the stage after the last one seen
Ref<Ovren::GDS::MainPlainExpand> Row(int stage);
}  // namespace PlainStage
