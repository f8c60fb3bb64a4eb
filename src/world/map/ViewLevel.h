#pragma once

// How far the player has zoomed out of the world map. The numbers are the heights of the camera at which they begin.
// From the first two he sees models and may open menus; from the others, icons.
enum class ViewLevel : int32_t { None = 0, A1 = 100, A5 = 150, A2 = 220, A3 = 360, A4 = 600 };
