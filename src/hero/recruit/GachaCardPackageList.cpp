#include "hero/recruit/GachaCardPackageList.h"

#include "gds/ItemNew.h"
#include "hero/recruit/GachaCards.h"
#include "hero/recruit/GachaModel.h"
#include "net/ModelManager.h"
#include "ui/widgets/LoopScrollRect.h"
#include "ui/windows/UIMaskManager.h"

BIND(GachaCardPackageList, ListToggles, scrollItemCard, maskManager, OnValueChangeNor, OnValueChangeRare)

void GachaCardPackageList::InitUIData(const Values& parameters) {
    const int pool = parameters[0].As<int>();
    scrollItemCard->RegisterHandler({this, &GachaCardPackageList::OnClickItem});
    ListToggles.at(pool)->IsOn() ? OnTab(pool, true) : ListToggles.at(pool)->SetOn(true);
}

void GachaCardPackageList::OnValueChangeNor(bool isCheck) { OnTab(GachaModel::Common, isCheck); }
void GachaCardPackageList::OnValueChangeRare(bool isCheck) { OnTab(GachaModel::Golden, isCheck); }

void GachaCardPackageList::OnTab(int pool, bool isCheck) {
    if (isCheck) RefreshData(pool);
    ListToggles.at(pool)->SetInteractable(!isCheck);
}

void GachaCardPackageList::RefreshData(int pool) {
    const auto model = Model<GachaModel>();
    const auto group = model->GetGachaGroupInfoByIndex(pool);
    maskManager->ClearAllClickArea();
    scrollItemCard->ClearCells();
    if (!group) return;
    model->GetGroupIdList(*group->gachaInfo);
    FillCells(scrollItemCard, model->GetItemeCards());
}

void GachaCardPackageList::OnClickItem(Handle<BaseItemData> cell) { GachaCardPackageItem::Answer(cell, *maskManager); }
