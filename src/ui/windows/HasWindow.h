#pragma once
#include <string_view>

// Whether somebody has made the window of that name. Buttons that would lead nowhere are not shown.
bool HasWindow(std::string_view uiName);
