#include "world/marches/skin/PaintingItemCell.h"

#include "content/AssetManager.h"
#include "core/OvrenEventManager.h"
#include "core/OvrenUtils.h"
#include "events/shop/ShopModel.h"
#include "gds/ResourceGroupConfig.h"
#include "net/ModelManager.h"
#include "player/PlayerInfoModel.h"
#include "ui/windows/UIManager.h"

BIND(PaintingItemCell, icon, currentGo, lockGo)

void PaintingItemCell::OnCreate() {
    BaseItemDataCanSelect::OnCreate();
    OvrenEventManager::RegisterMessage(EventName::RefreshPainting, this, &PaintingItemCell::RefreshPainting);
}

void PaintingItemCell::ChangeData(int index, const Value& item) {
    config = item.Maybe<Ref<Ovren::GDS::ResourceGroupConfig>>();
    BaseItemDataCanSelect::ChangeData(index, item);
    InitIco();
    RefreshPainting();
}

void PaintingItemCell::InitIco() {
    icon->SetSprite(config ? AssetManager::Instance()->LoadSpriteFromAtlas(config->GetIcon(), AssetManager::Atlas_UI)
                           : nullptr);
}

bool PaintingItemCell::IsCurrent() const {
    return config->GetId() == Model<PlayerInfoModel>()->GetPlayerInfo()->marchFire;
}

bool PaintingItemCell::IsLocked() const {
    return config->GetId() == kSubscriptionSkin &&
           OvrenUtils::GetCurrentSeverTime() >= Model<ShopModel>()->GetSubscribeExpire();
}

void PaintingItemCell::RefreshPainting() {
    if (!config) return;
    currentGo->SetActive(IsCurrent());
    SetIsLock(IsLocked());
}

void PaintingItemCell::SetIsLock(bool isLocked) {
    UIManager::SetImageGray(icon, isLocked);
    lockGo->SetActive(isLocked);
}
