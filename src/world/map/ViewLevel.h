#pragma once

// How far the player has zoomed out of the world map. Each number is the camera height at which the level begins; A1
// also applies below its height. At A1 and A5 the player sees models and may open menus; at the others, icons.
enum class ViewLevel : int32_t { None = 0, A1 = 100, A5 = 150, A2 = 220, A3 = 360, A4 = 600 };
