#include "hero/titan/slots/TitanBaseInfoCell.h"

#include "content/AssetManager.h"
#include "hero/titan/TitanModel.h"
#include "ui/text/LocalizationMgr.h"

BIND(TitanBaseInfoCell, icoImage, levText, levEnoughGo)

void TitanBaseInfoCell::ChangeData(int, const Value& item) {
    constexpr int kHidden = -1;
    const auto titan = item.Maybe<Ref<Msg::SpyTitan>>();
    const bool isSeen = titan && titan->Level != kHidden;
    levEnoughGo->SetActive(titan && !isSeen);
    levText->SetText(isSeen ? Word("UI.Level", {titan->Level}) : "");
    isSeen ? TitanModel::ShowIcon(icoImage)
           : icoImage->SetSprite(
                 AssetManager::Instance()->LoadSpriteFromAtlas("Titanicon_bg", AssetManager::Atlas_Common));
}
