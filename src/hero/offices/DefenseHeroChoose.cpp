#include "hero/offices/DefenseHeroChoose.h"

#include "hero/offices/DefenseHeroChooseItem.h"
#include "hero/roster/HeroModel.h"
#include "net/ModelManager.h"
#include "ui/widgets/LoopScrollRect.h"

BIND(DefenseHeroChoose, heroScroll)
TEMPLATES(DefenseHeroChoose, "DefenseChooseHero_win")

void DefenseHeroChoose::InitUIData(const Values&) {
    HeroModel::Heroes heroes = Model<HeroModel>()->GetOwnHeroDatasByDuty(0);
    std::erase_if(heroes, [](const auto& hero) {
        return hero->teamStatus != TeamStatus_Idle && hero->teamStatus != TeamStatus_Guard;
    });
    std::ranges::stable_partition(heroes, [](const auto& hero) { return hero->teamStatus == TeamStatus_Idle; });
    heroScroll->RegisterHandler({this, &DefenseHeroChoose::ShowItemData});
    FillCells(heroScroll, heroes);
}

void DefenseHeroChoose::ShowItemData(Handle<BaseItemData> cell) {
    const auto hero = Cast<DefenseHeroChooseItem>(cell)->GetHeroData();
    if (hero->teamStatus != TeamStatus_Idle) return;
    OvrenEventManager::SendMessage(EventName::MarchHero_Select, hero);
    CloseImmediate(false);
}
