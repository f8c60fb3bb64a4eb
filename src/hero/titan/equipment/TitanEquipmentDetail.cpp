#include "hero/titan/equipment/TitanEquipmentDetail.h"

#include "city/bag/BagModel.h"
#include "city/screen/EffectModel.h"
#include "core/EventName.h"
#include "core/OvrenEventManager.h"
#include "gds/Effect.h"
#include "gds/ItemNew.h"
#include "hero/titan/TitanModel.h"
#include "hero/titan/equipment/TitanEquipmentCell.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/tips/Tiptip.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UIName.h"

BIND(TitanMaterialCell, icoImage, countText)
BIND(TitanEquipmentDetail, equipment, nameText, qualityText, equipText, decomposeBtn, refreshBtn, equipBtn, attrs,
     materialCells, OnEquip, OnRefresh, OnDecompose)

void TitanMaterialCell::InitItem(int id, int needCount) {
    ItemId = id;
    NeedCount = needCount;
    BagModel::SetItemIcon(icoImage, id);
    UpdateCount();
}

void TitanMaterialCell::UpdateCount() {
    const int held = Model<BagModel>()->GetBagInfoForId(ItemId)->count;
    IsEnough = held >= NeedCount;
    countText->SetText(BagModel::GetNeddItemTxt(NeedCount, std::to_string(held)));
}

void TitanEquipmentDetail::OnCreate() {
    OvrenEventManager::RegisterMessage(EventName::UpdateTitanEquipment, this,
                                       &TitanEquipmentDetail::OnUpdateTitanEquip);
    OvrenEventManager::RegisterMessage(EventName::UpdateTitanEquipmentAttr, this,
                                       &TitanEquipmentDetail::OnUpdateTitanEquip);
    OvrenEventManager::RegisterMessage(EventName::Refresh_BagItemData, this, &TitanEquipmentDetail::UpdateMaterial);
    OvrenEventManager::RegisterMessage(EventName::ShowEquipmentSelect, this, &TitanEquipmentDetail::UpdateEquipBtn);
}

void TitanEquipmentDetail::Init(const Handle<TitanEquipmentCell>& cell) {
    piece_ = cell->EquipmentData;
    equipment->Show(piece_);
    qualityText->SetText(TitanModel::GetEquipTypeColor(piece_->EquipData->GetQuality()));
    nameText->SetText(Word(piece_->EquipData->GetTatinEquipName()));
    UpdateEquipBtn();
    UpdateMaterial();
    OnUpdateTitanEquip();
}

void TitanEquipmentDetail::OnUpdateTitanEquip() {
    if (!piece_) return;
    UpdateAttr();
    equipText->SetText(Word(piece_->EquipMsg->isUse ? "Btn.Unload" : "Btn.Wear"));
    UIManager::SetButtonInteractableWithGray(decomposeBtn, piece_->EquipMsg->isUse);
}

void TitanEquipmentDetail::UpdateEquipBtn() {
    UIManager::SetButtonInteractableWithGray(equipBtn, Model<TitanModel>()->ShowDecomposeChoose);
}

void TitanEquipmentDetail::UpdateAttr() {
    const auto& effects = piece_->EquipMsg->effects;
    for (size_t i = 0; i < attrs.size(); ++i) {
        const auto row = i < effects.size() ? EffectManager::Instance()->GetDataByID(effects[i]->effectId) : nullptr;
        attrs[i]->Owner().SetActive(bool(row));
        if (!row) continue;
        const auto& [id, value, quality] = *effects[i];
        attrs[i]->SetValue(
            TitanModel::GetEquipAttrTypeColor(quality, Word(row->GetName())),
            TitanModel::GetEquipAttrTypeColor(quality, Model<EffectModel>()->GetEffectValueForType(id, value)));
    }
}

void TitanEquipmentDetail::UpdateMaterial() {
    if (!piece_) return;
    const auto& materials = piece_->EquipData->GetRefreshDemandMaterials();
    for (size_t i = 0; i < materialCells.size(); ++i) {
        materialCells[i]->Owner().SetActive(i < materials.size());
        if (i < materials.size()) materialCells[i]->InitItem(materials[i].at(0), materials[i].at(1));
    }
    UIManager::SetButtonInteractable(refreshBtn, HasMaterials());
}

bool TitanEquipmentDetail::HasMaterials() const {
    return std::ranges::all_of(piece_->EquipData->GetRefreshDemandMaterials(), [](const auto& need) {
        return Model<BagModel>()->GetBagInfoForId(need[0])->count >= need.at(1);
    });
}

void TitanEquipmentDetail::OnEquip() {
    if (!Model<TitanModel>()->ShowDecomposeChoose) Model<TitanModel>()->PutTitanEquipment(piece_->EquipMsg->id);
}

void TitanEquipmentDetail::OnRefresh() {
    if (HasMaterials()) return Model<TitanModel>()->RefreshTitanEquipment(piece_->EquipMsg->id);
    UIManager::OpenMenuUI(UIName::UI_TitanMaterialTips, {piece_->EquipData});
}

void TitanEquipmentDetail::OnDecompose() {
    Model<TitanModel>()->DecompseTitanEquipment({piece_->EquipMsg->id}, /*onSingle=*/true);
}
