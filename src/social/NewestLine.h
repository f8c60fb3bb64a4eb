#pragma once

class LoopScrollRect;

// Returns whether the player is touching the screen or typing.
bool IsHandBusy();

// Keeps a list scrolled to its newest line. This takes several steps, because the list's length is only known once its
// cells have come into view. It stops when the player touches the list.
Routine KeepAtNewest(Handle<LoopScrollRect> list);
