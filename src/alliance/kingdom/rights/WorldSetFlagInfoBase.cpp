/*
 * Lets the king look through the kingdom's flags and choose one. The list is filled once, on
 * creation, and the first flag to preview is picked in a late frame, when its cell may exist. A
 * tap previews a flag, while a cell that merely receives new data is checked against the preview
 * to see whether it should carry the mark. CurFlag->FlagData is therefore the current choice, used
 * both for marking and for the final order.
 */
#include "alliance/kingdom/rights/WorldSetFlagInfoBase.h"

#include "alliance/kingdom/PlanetBattleModel.h"
#include "content/AssetManager.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/FillCells.h"
#include "ui/widgets/LoopScrollRect.h"
#include "ui/windows/UIManager.h"

BIND(ChooseFlagCell, icoImage)
BIND(WorldSetFlagInfoBase, scroll, CurFlag, desText, confirmButton, OnConfirm)

void ChooseFlagCell::ChangeData(int, const Value& item) {
    FlagData = item.Maybe<Ref<Ovren::GDS::CastleFlag>>();
    icoImage->SetSprite(
        FlagData ? AssetManager::Instance()->LoadSprite(FlagData->GetIcon(), AssetManager::UISprite_Path_Bigimage)
                 : nullptr);
    // The handler reads this switch to tell new data from a tap, so it must be set around the
    // call; otherwise scrolling would change the preview.
    IsInitData = true;
    HandlerItemData();
    IsInitData = false;
}

void WorldSetFlagInfoBase::OnCreate() {
    std::vector<Ref<Ovren::GDS::CastleFlag>> flags;
    for (const auto& [id, flag] : CastleFlagManager::Instance()->GetAllDataDict()) flags.push_back(flag);
    // Registered before the cells are filled, because filling them already calls the handler.
    scroll->RegisterHandler({this, &WorldSetFlagInfoBase::OnBaseItemClick});
    FillCells(scroll, flags);
}

void WorldSetFlagInfoBase::InitUIData(const Values& parameters) {
    InfoUiBase::InitUIData(parameters);
    const int chosen = Model<PlanetBattleModel>()->CurProtectorRight->flagId;
    UIManager::SetButtonInteractableWithGray(confirmButton, chosen != 0);
    // Flag ids are taken to run from 1 in list order: flag 3 has index 2, and OnLateFrame turns
    // index 2 back into id 3.
    curFlagIndex = chosen != 0 ? chosen - 1 : 0;
}

void WorldSetFlagInfoBase::OnLateFrame() {
    // Runs until a flag is previewed. If the flag's cell is out of view, the preview comes from
    // the table, and the cell gets its mark when it scrolls in.
    if (CurFlag->FlagData) return;
    if (const auto cell = scroll->GetCellPositionForIndex(curFlagIndex))
        return OnBaseItemClick(cell->GetComponent<BaseItemData>());
    Preview(CastleFlagManager::Instance()->GetDataByID(curFlagIndex + 1));
}

void WorldSetFlagInfoBase::OnBaseItemClick(Handle<BaseItemData> item) {
    const auto cell = item->GetComponent<ChooseFlagCell>();
    if (!cell) return;
    if (!cell->IsInitData) Preview(cell->FlagData);
    // Comes after Preview, which changes CurFlag. The test for an empty flag keeps two empty cells
    // from counting as a match.
    cell->FlagData && cell->FlagData == CurFlag->FlagData ? Mark(cell) : cell->CancleSelectItem();
}

void WorldSetFlagInfoBase::Preview(const Ref<Ovren::GDS::CastleFlag>& flag) {
    CurFlag->SetItem(0, flag);
    desText->SetText(flag ? Word(flag->GetName()) : "");
}

void WorldSetFlagInfoBase::Mark(const Handle<ChooseFlagCell>& cell) {
    // Unmarks first, so that a cell that is already the marked one ends up selected.
    if (preItem) preItem->CancleSelectItem();
    preItem = cell;
    cell->SelectItem();
}

void WorldSetFlagInfoBase::OnConfirm() {
    UIManager::OpenConfirmPopupUI({Word("Tips.ConfirmModificationFlag"), 0}, {this, &WorldSetFlagInfoBase::FlyFlag});
}

void WorldSetFlagInfoBase::FlyFlag() {
    if (!CurFlag->FlagData) return;
    Model<PlanetBattleModel>()->SetCastleFlag(CurFlag->FlagData->GetID());
    UIManager::SetButtonInteractableWithGray(confirmButton, true);
}
