#pragma once

class LoopScrollRect;

// Returns whether the player is touching the screen or typing.
bool IsHandBusy();

// Scrolls a list to its newest line. This takes several steps, because the list's length is only known once its cells
// have come into view. Stops as soon as the player touches the screen or types.
Routine KeepAtNewest(Handle<LoopScrollRect> list);
