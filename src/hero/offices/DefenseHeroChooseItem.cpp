#include "hero/offices/DefenseHeroChooseItem.h"

BIND(DefenseHeroChooseItem, defense)
TEMPLATES(DefenseHeroChooseItem, "DefenseChooseHero_cell")

void DefenseHeroChooseItem::ChangeData(int index, const Value& item) {
    HeroItemBaseInfoShow::ChangeData(index, item);
    defense->SetActive(mHeroData && mHeroData->teamStatus == TeamStatus_Guard);
}
