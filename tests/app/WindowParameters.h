#pragma once

// The parameters of all windows that need some, by the windows' names. They come from the tables, and from the models
// of a rich player who leads an alliance.
std::map<std::string_view, Values> ParametersInTheCity();
std::map<std::string_view, Values> ParametersOnTheMap();  // for windows that only open on the map

// Why a window cannot be opened by itself, or leaves something else behind. Empty: there is no reason.
std::string_view WhyLeftOut(std::string_view uiName);
