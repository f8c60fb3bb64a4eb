#include "hero/titan/equipment/TitanEquipmentUIInfo.h"

#include "core/EventName.h"
#include "core/OvrenEventManager.h"
#include "hero/titan/TitanModel.h"
#include "hero/titan/equipment/TitanEquipmentCell.h"
#include "hero/titan/equipment/TitanEquipmentDetail.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/BaseItemData.h"
#include "ui/widgets/FillCells.h"
#include "ui/widgets/LoopScrollRect.h"
#include "ui/widgets/RedPointToggle.h"
#include "ui/windows/BaseUI.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UIName.h"

BIND(TitanEquipmentUIInfo, detail, emptyGo, decompseBtn, selectText, toggles, scroll, OnShowSelect, OnShowQuickSelect,
     OnDecompose)

void TitanEquipmentUIInfo::InitUIData(const Values& parameters) {
    selectText->SetText(Word("Btn.Choice"));
    AddEventHandler(EventName::QuickSelectEquipment, &TitanEquipmentUIInfo::OnQuickSelect);
    AddEventHandler(EventName::UpdataTitanEquipList, &TitanEquipmentUIInfo::UpdateTitanAllEquip);
    scroll->RegisterHandler({this, &TitanEquipmentUIInfo::OnClickEquipment});
    const int first = parameters[0].Or(0);
    for (int index = 0; const auto& tab : toggles) {
        tab->Index = index++;
        if (tab->Index == first) tab->SetOn(true);
        tab->OnToggleAction = {this, &TitanEquipmentUIInfo::OnToggle};
    }
    if (first >= 0 && first < std::ssize(toggles)) OnToggle(true, first);
}

void TitanEquipmentUIInfo::OnToggle(bool isOn, int index) {
    toggles.at(index)->ShowRedPoint(isOn);
    if (isOn) ShowTargetToggle(index);
}

void TitanEquipmentUIInfo::ShowTargetToggle(int index) {
    SelectToggleIndex = index;
    scroll->ClearCells();
    ShowPieces();
}

void TitanEquipmentUIInfo::ShowPieces() {
    ShowSelect(false);
    const auto pieces = Model<TitanModel>()->GetEquipments(SelectToggleIndex);
    detail->Owner().SetActive(!pieces.empty());
    emptyGo->SetActive(pieces.empty());
    FillCells(scroll, pieces);
}

// Refreshes the list and selects the shown piece again, which may have moved. If it is gone, the next piece is
// selected.
void TitanEquipmentUIInfo::UpdateTitanAllEquip() {
    const auto shown = last ? last->EquipmentData : nullptr;
    const int place = scroll->CurSelectIndex;
    ShowPieces();
    const Values& pieces = scroll->GetCurDataList();
    const auto found = std::ranges::find_if(pieces, [&](const Value& piece) {
        return shown && piece.As<Ref<TitanEquipmentData>>()->EquipMsg->id == shown->EquipMsg->id;
    });
    const int index = found != pieces.end() ? static_cast<int>(found - pieces.begin())
                                            : std::min(place, static_cast<int>(pieces.size()) - 1);
    if (const auto cell = scroll->ScrollToShowIndex(index)) OnClickEquipment(cell->GetComponent<TitanEquipmentCell>());
}

void TitanEquipmentUIInfo::OnClickEquipment(Handle<BaseItemData> item) {
    const auto cell = Cast<TitanEquipmentCell>(item);
    if (!cell) return;
    if (last) last->CancleSelectItem();
    last = cell;
    detail->Init(cell);
    cell->SelectItem();
    const auto& piece = *cell->EquipmentData->EquipMsg;
    if (!IsSelect || piece.isUse) return;
    Model<TitanModel>()->SetDecomposeChoose(piece.id, cell->IsOnChoosed());
    UpdateDecomposeState();
}

void TitanEquipmentUIInfo::ShowSelect(bool isSelect) {
    Model<TitanModel>()->ShowDecomposeChoose = IsSelect = isSelect;
    selectText->SetText(Word(isSelect ? "Btn.ChoiceCancel" : "Btn.Choice"));
    if (!isSelect) Model<TitanModel>()->ClearAllSelect();
    UpdateDecomposeState();
    OvrenEventManager::SendMessage(EventName::ShowEquipmentSelect);
}

void TitanEquipmentUIInfo::UpdateDecomposeState() {
    UIManager::SetButtonInteractableWithGray(decompseBtn, !Model<TitanModel>()->IsHasDecomposedChoose());
}

void TitanEquipmentUIInfo::OnShowQuickSelect() { UIManager::OpenMenuUI(UIName::UI_TitanQuickSelect); }

void TitanEquipmentUIInfo::OnQuickSelect(const Value& choice) {
    const auto places = choice.As<Ref<QuickSelect>>();
    if (!places->levIndex || !places->typeIndex) return ShowSelect(false);
    Model<TitanModel>()->ClearAllSelect();
    Model<TitanModel>()->QuickSetDecompose(SelectToggleIndex, *places->typeIndex, *places->levIndex);
    ShowSelect(true);
}

void TitanEquipmentUIInfo::OnDecompose() {
    const auto titan = Model<TitanModel>();
    if (!titan->IsHasDecomposedChoose()) return;
    if (!titan->NotComfirDecompose) return void(UIManager::OpenMenuUI(UIName::UI_TitanDecompose));
    titan->DecompseTitanEquipment(titan->GetChosen(), /*onSingle=*/false);
    ShowSelect(false);
}

void TitanEquipmentUIInfo::OnDestroy() {
    BaseUI::OnDestroy();
    if (const auto titan = Model<TitanModel>()) {
        titan->ShowDecomposeChoose = false;
        titan->RemoveAllNew();
    }
}
