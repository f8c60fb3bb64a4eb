/*
 * Converts the server's answer through GachaModel and shows the sorted results in a scrolling
 * list, whose cells become tappable through OnClickItem. ClearLoop takes the list down again.
 */
#include "hero/recruit/GachaResaultListUi.h"

#include "core/AudioManager.h"
#include "hero/recruit/GachaCards.h"
#include "net/ModelManager.h"
#include "ui/widgets/FillCells.h"
#include "ui/widgets/LoopScrollRect.h"
#include "ui/windows/UIMaskManager.h"

BIND(GachaResaultListUi, scrollItemCard, maskManager)

void GachaResaultListUi::InitUiData(const Msg::UpdateItemData& answer) {
    curIndex = 0;
    Owner().SetActive(true);
    // Has to precede FillCells, because cells report to this handler as they are filled, which
    // registers their tap areas.
    scrollItemCard->RegisterHandler({this, &GachaResaultListUi::OnClickItem});
    datas = Model<GachaModel>()->GetReultGroupList(answer.items);
    scrollItemCard->ClearCells();
    FillCells(scrollItemCard, datas);
    AudioManager::PlaySfx("Karnvelde_ItemReward");
}

void GachaResaultListUi::ClearLoop() {
    // The tap areas belong to cells that are about to go, so they are removed with them.
    maskManager->ClearAllClickArea();
    if (Owner().IsActive()) scrollItemCard->ClearCells();
    scrollItemCard->useAnimation = false;
    scrollItemCard->IsPlayAnimation = true;
    Owner().SetActive(false);
}

void GachaResaultListUi::ShowNewHero() {
    ++curIndex;
    // Once the list holds as many entries as there are results, there is nothing to add.
    if (scrollItemCard->GetCurDataList().size() >= datas.size()) return;
    scrollItemCard->ClearCells();
    scrollItemCard->useAnimation = false;
    const auto& groups = Model<GachaModel>()->datasForResult;
    FillCells(scrollItemCard, curIndex < groups.size() ? groups[curIndex] : datas);
}

void GachaResaultListUi::OnClickItem(Handle<BaseItemData> cell) { GachaCardPackageItem::Answer(cell, *maskManager); }
