/*
 * Shows a hero in the list for the rampart, with marks for the chosen hero and for a guard. A tap
 * toggles the hero in ChapterModel's selection and reports the cell through handlerItemData;
 * Select lets the window set the mark itself.
 */
#include "hero/offices/DefenseHeroChooseItem.h"

#include "hero/campaign/ChapterModel.h"
#include "hero/roster/HeroItemBaseInfoShow.h"
#include "net/ModelManager.h"
#include "ui/windows/UIManager.h"
#include "world/marches/heroes/MarchHeroChooseItem.h"

BIND(DefenseHeroChooseItem, selectImage, defense, OnClickHero)

void DefenseHeroChooseItem::ChangeData(int index, const Value& item) {
    const auto entity = item.As<Ref<MarchHeroChooseEntity>>();
    HeroItemInfoShowWithDuty::ChangeData(index, entity->heroData);
    maxSelectNum = entity->maxSelectCount;
    isSelected = Model<ChapterModel>()->IsSelectedForHeroId(mHeroData->heroId);
    selectImage->SetActive(index == CurSelectIndex);
    defense->SetActive(mHeroData->teamStatus == TeamStatus_Guard);
}

void DefenseHeroChooseItem::OnClickHero() {
    // Guards are listed only for information and can't be tapped.
    if (mHeroData->teamStatus == TeamStatus_Guard) return;
    const auto team = Model<ChapterModel>();
    if (isSelected) team->UnSelectByHeroId(mHeroData->heroId);
    // Checked after the removal above, so a selected hero can still be deselected when the team
    // was full. With a limit of 1, the count is back to 0 here.
    if (team->GetSelectHeroCount() >= maxSelectNum) return UIManager::ShowNoticeByLangueKey("UI.DeploymentOfCeiling");
    isSelected = !isSelected;
    if (isSelected) team->AddSelectHeroId(mHeroData->heroId);
    selectImage->SetActive(isSelected);
    handlerItemData(this);
}

void DefenseHeroChooseItem::Select(bool isSelect) {
    if (isSelected) Model<ChapterModel>()->UnSelectByHeroId(mHeroData->heroId);
    isSelected = isSelect;
    selectImage->SetActive(isSelect);
    if (isSelect) handlerClick(mIndex);
}
