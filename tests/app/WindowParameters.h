#pragma once
#include <map>

// What the windows of the game are opened with that need to be told, by their names. Asked of the tables, and of the
// models of a rich player who leads an alliance.
std::map<std::string_view, Values> ParametersInTheCity();
std::map<std::string_view, Values> ParametersOnTheMap();  // of those that only open there

// Why a window cannot be opened by itself, or leaves something else behind. Empty: there is no reason.
std::string_view WhyLeftOut(std::string_view uiName);
