#pragma once

// Switches the tab on. Its handlers are called even if it is already on.
inline void SelectTab(Toggle& tab) { tab.IsOn() ? tab.RaiseChange(true) : tab.SetOn(true); }
