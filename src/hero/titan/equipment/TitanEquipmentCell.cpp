#include "hero/titan/equipment/TitanEquipmentCell.h"

#include "city/bag/BagModel.h"
#include "content/AssetManager.h"
#include "core/EventName.h"
#include "core/OvrenEventManager.h"
#include "hero/titan/TitanModel.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/BaseItemDataCanSelect.h"
#include "ui/windows/UIManager.h"

BIND(TitanEquipmentCell, bgImage, icoImage, levText, chooseGo, onChooseGo, isNewGo, hasHighGo, isEquipedGo)

void TitanEquipmentCell::OnCreate() {
    BaseItemDataCanSelect::OnCreate();
    OvrenEventManager::RegisterMessage(EventName::ShowEquipmentSelect, this, &TitanEquipmentCell::ShowChoose);
    OvrenEventManager::RegisterMessage(EventName::UpdateTitanEquipment, this, &TitanEquipmentCell::OnUpdateTitanEquip);
}

void TitanEquipmentCell::ChangeData(int index, const Value& item) {
    Show(item.As<Ref<TitanEquipmentData>>());
    BaseItemDataCanSelect::ChangeData(index, item);
}

void TitanEquipmentCell::Show(const Ref<TitanEquipmentData>& piece) {
    EquipmentData = piece;
    OnUpdateTitanEquip();
    if (isNewGo) isNewGo->SetActive(piece->IsNew);
    ShowChoose();
    levText->SetText(Word("UI.LevelShort", {piece->EquipData->GetLevel()}));
    BagModel::GetQualityIcon(piece->EquipData->GetQuality(), bgImage);
    icoImage->SetSprite(
        AssetManager::Instance()->LoadSpriteFromAtlas(piece->EquipData->GetIcon(), AssetManager::Atlas_Item));
    UIManager::SetImageGray(icoImage, false);
}

void TitanEquipmentCell::ShowDefault(int index) {
    mIndex = index;
    EquipmentData = nullptr;
    levText->SetText("");
    BagModel::GetQualityIcon(1, bgImage);
    icoImage->SetSprite(
        AssetManager::Instance()->LoadSpriteFromAtlas(TitanModel::GetDefaultIcon(index), AssetManager::Atlas_Titan));
    UIManager::SetImageGray(icoImage, true);
}

void TitanEquipmentCell::SetHasHighGo(bool b) { hasHighGo->SetActive(b); }

void TitanEquipmentCell::ShowChoose() {
    if (!chooseGo || !EquipmentData) return;
    const auto titan = Model<TitanModel>();
    chooseGo->SetActive(titan->ShowDecomposeChoose && !EquipmentData->EquipMsg->isUse);
    onChooseGo->SetActive(titan->GetDecomposeChoose(EquipmentData->EquipMsg->id));
}

bool TitanEquipmentCell::IsOnChoosed() const { return chooseGo && chooseGo->IsActive() && onChooseGo->IsActive(); }

void TitanEquipmentCell::OnClick() {
    if (chooseGo && chooseGo->IsActive()) onChooseGo->SetActive(!IsOnChoosed());
    BaseItemDataCanSelect::OnClick();
}

void TitanEquipmentCell::OnUpdateTitanEquip() {
    if (isEquipedGo && EquipmentData) isEquipedGo->SetActive(EquipmentData->EquipMsg->isUse);
}
