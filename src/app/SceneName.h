#pragma once

// Names of the game's scenes; each has a file in assets/scenes/.
namespace SceneName {
inline constexpr const char *Loading = "Loading", *MainPlain = "MainPlain", *OpeningAnimation = "OpeningAnimation";
inline constexpr const char *StarMap = "WorldMap", *VIDEO_NAME = "video_Battle", *DEMO = "BattleMap_Plain_02";
}  // namespace SceneName
