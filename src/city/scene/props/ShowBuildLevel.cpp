/*
 * Writes the level as plain digits and makes the sign visible.
 */
#include "city/scene/props/ShowBuildLevel.h"

#include "engine/render/TextMesh.h"

BIND(ShowBuildLevel, levelText)

void ShowBuildLevel::ShowLevel(int level) {
    levelText->text = std::to_string(level);
    Owner().SetActive(true);
}
