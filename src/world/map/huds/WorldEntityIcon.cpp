/*
 * Shows a node's icon and remembers two names: the icon last requested and the one last shown. A
 * request made while the object is inactive is only stored, and ShowEntityIcon without arguments
 * applies it later. A new icon also brings its face picture and a fresh tap handler, through which
 * a tap reaches FocusTarget.
 */
#include "world/map/huds/WorldEntityIcon.h"

#include "content/AssetManager.h"
#include "engine/motion/TweenAnimation.h"
#include "world/map/huds/MainShipHUD.h"

BIND(WorldEntityIcon, entityiconImage, face, entityButton)

void WorldEntityIcon::SetEntityIcon(const std::string& icon) {
    lastEntityIcon = icon;
    if (Owner().IsActive()) ShowEntityIcon(icon);
}

void WorldEntityIcon::ShowEntityIcon(const std::string& icon) {
    if (showEntityIcon == icon) return;
    showEntityIcon = icon;
    if (!entityiconImage) return;
    entityiconImage->SetSprite(AssetManager::Instance()->LoadSpriteFromAtlas(icon, AssetManager::Atlas_WorldMap));
    entityiconImage->SetNaturalSize();
    ShowFace();
    AddButton();
}

void WorldEntityIcon::SetFlag(const std::string& flag) {
    // The exchange yields the old flag, so the face is reloaded only if the flag has changed.
    // Before the first icon, ShowFace would ask for a picture named just "_face".
    if (std::exchange(flag_, flag) != flag && !showEntityIcon.empty()) ShowFace();
}

void WorldEntityIcon::ShowFace() {
    if (!face->Owner().IsActive()) return;
    const std::string picture = showEntityIcon + "_face";
    face->SetSprite(flag_.empty() ? AssetManager::Instance()->LoadSpriteFromAtlas(picture, AssetManager::Atlas_WorldMap)
                                  : MainShipHUD::InFlagColor(picture, flag_));
}

void WorldEntityIcon::ShowEntityIcon() {
    if (!entityiconImage) return;
    // Comes before the visibility test, so that an icon already on the screen still changes its
    // picture; only the animation is skipped.
    ShowEntityIcon(lastEntityIcon);
    if (entityiconImage->Owner().IsActiveInScene()) return;
    Owner().SetActive(true);
    if (const auto appearing = entityiconImage->GetComponent<TweenAnimation>()) appearing->Restart();
}

void WorldEntityIcon::SetEntityIconColor(Color color) {
    if (entityiconImage) entityiconImage->SetColor(color);
}

void WorldEntityIcon::SetButtonEnable(bool enabled) {
    if (entityButton) entityButton->SetEnabled(enabled);
    if (entityiconImage) entityiconImage->SetCatchesTouches(enabled);
}

void WorldEntityIcon::AddButton() {
    if (!entityButton) entityButton = entityiconImage->Owner().GetOrAddComponent<Button>();
    // Clearing first leaves a single handler, however many icons this object has shown.
    entityButton->onClick.Clear();
    entityButton->onClick.Add(this, &WorldEntityIcon::FocusToTarget);
}
