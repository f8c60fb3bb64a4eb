#include "world/marches/heroes/MarchHeroChooseItem.h"

#include "city/buildings/BuildingInfoModel.h"
#include "hero/campaign/ChapterModel.h"
#include "hero/roster/HeroModel.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

BIND(MarchHeroChooseItem, selectImage, defense)

void MarchHeroChooseItem::ChangeData(int, const Value& item) {
    entity = item.As<Ref<MarchHeroChooseEntity>>();
    ShowHeroInfo(entity->heroData);
    isSelected = Model<HeroModel>()->MarchHeroChooseId == mHeroData->heroId;
    SetSelect();
}

void MarchHeroChooseItem::ShowHeroInfo(const Ref<HeroData>& heroData) {
    HeroItemInfoShowWithDuty::ChangeData(mIndex, heroData);
    isSelected = Model<ChapterModel>()->IsSelectedForHeroId(heroData->heroId);
    SetHeroStatus();
}

void MarchHeroChooseItem::SetSelect() {
    if (selectImage) selectImage->SetActive(isSelected);
}

void MarchHeroChooseItem::SetHeroStatus() {
    if (defense) defense->SetActive(mHeroData->teamStatus == TeamStatus_Guard);
}

void MarchHeroChooseItem::Select(bool on) {
    if (isSelected) Model<ChapterModel>()->UnSelectByHeroId(mHeroData->heroId);
    isSelected = on;
    SetSelect();
}

void MarchHeroChooseItem::OnClick() { AutoChoose(false); }

void MarchHeroChooseItem::AutoChoose(bool isAuto) {
    if (mHeroData->teamStatus == TeamStatus_Guard) {
        if (isAuto) return;
        return UIManager::OpenConfirmPopupWithTwoButtonUi({LocalizationMgr::GetTextForKey("UI.CancleHeroGuard")},
                                                          {this, &MarchHeroChooseItem::ReleaseFromGuard});
    }
    const auto chosen = Model<ChapterModel>();
    if (isSelected) chosen->UnSelectByHeroId(mHeroData->heroId);
    if (chosen->GetSelectHeroCount() + 1 > entity->maxSelectCount)
        return UIManager::ShowNoticeByLangueKey("UI.DeploymentOfCeiling");
    isSelected = !isSelected;
    if (isSelected) chosen->AddSelectHeroId(mHeroData->heroId);
    SetSelect();
    handlerItemData(this);
}

void MarchHeroChooseItem::ReleaseFromGuard() {
    Model<BuildingInfoModel>()->ChangeDefenseHero(mHeroData->heroId, false,
                                                  Delegate<void()>(this, &MarchHeroChooseItem::UpdateHeroData));
}

// Updates and selects a hero who has left the rampart. Also updates the list's `entity`, so that the hero still counts
// as free when the cell has been out of view.
void MarchHeroChooseItem::UpdateHeroData() {
    entity->heroData = mHeroData = Model<HeroModel>()->GetOwnHeroDataForId(mHeroData->heroId);
    SetHeroStatus();
    AutoChoose(true);
}
