#pragma once
#include "engine/controls/Toggle.h"

// Switches it on. Its handlers hear of that also when it is on already.
inline void SelectTab(Toggle& tab) { tab.IsOn() ? tab.RaiseChange(true) : tab.SetOn(true); }
