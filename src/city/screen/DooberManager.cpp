#include "city/screen/DooberManager.h"

#include "city/scene/props/GainRes.h"
#include "content/AssetManager.h"
#include "ui/windows/UIManager.h"

void DooberManager::CreaterDoober(const DooberItem& item) {
    const auto sprite = AssetManager::Instance()->LoadSpriteFromAtlas(item.iconName, item.iconPath);
    for (int i = 0; i < item.count; ++i)
        GainRes::Launch(sprite, UIManager::GetWindowRoot(), {.from = item.startPos, .to = item.targetPos});
}
