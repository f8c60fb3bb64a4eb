#include "city/DooberManager.h"

#include "city/GainRes.h"
#include "content/AssetManager.h"
#include "ui/UIManager.h"

void DooberManager::CreaterDoober(const DooberItem& item) {
    const auto sprite = AssetManager::Instance()->LoadSpriteFromAtlas(item.iconName, item.iconPath);
    for (int i = 0; i < item.count; ++i)
        GainRes::Launch(sprite, UIManager::GetWindowRoot(), {.from = item.startPos, .to = item.targetPos});
}
