#pragma once

class LoopScrollRect;

// Whether the player touches or types something.
bool IsHandBusy();

// Keeps a list of lines at its newest one: how long the list is shows only as its cells come into view. A hand that
// takes hold of it goes where it wants.
Routine KeepAtNewest(Handle<LoopScrollRect> list);
