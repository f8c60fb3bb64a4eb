#pragma once

// Draws every atlas of assets/sprites as one picture, for developers to look at: city_tips.png in the folder.
void DrawSpriteSheets(const std::string& folder);
