#include "world/map/huds/WorldEntityIcon.h"

#include "content/AssetManager.h"
#include "engine/motion/TweenAnimation.h"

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
    if (face->Owner().IsActive())
        face->SetSprite(AssetManager::Instance()->LoadSpriteFromAtlas(icon + "_face", AssetManager::Atlas_WorldMap));
    AddButton();
}

void WorldEntityIcon::ShowEntityIcon() {
    if (!entityiconImage) return;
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
    entityButton->onClick.Clear();
    entityButton->onClick.Add(this, &WorldEntityIcon::FocusToTarget);
}
