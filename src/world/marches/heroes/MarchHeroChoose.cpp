#include "world/marches/heroes/MarchHeroChoose.h"

#include "core/OvrenEventManager.h"
#include "hero/roster/HeroGreeting.h"
#include "hero/roster/HeroModel.h"
#include "net/ModelManager.h"
#include "ui/widgets/FillCells.h"
#include "ui/widgets/LoopScrollRect.h"
#include "world/marches/dispatch/WorldMarchContainer.h"
#include "world/marches/heroes/MarchHeroChooseDetail.h"
#include "world/marches/heroes/MarchHeroChooseItem.h"

BIND(MarchHeroChoose, heroScroll, emptyGO, marchChooseDetail, OnClickSelect)

namespace {

// Number of heroes at the top of the list among which the first idle one is selected from the start.
constexpr int kSuggestedAmong = 20;

bool IsInDraft(const HeroData& hero) { return WorldMarchContainer::Instance()->GetHeroIndexById(hero.heroId) != -1; }

// Returns the player's heroes without those that march or have a slot in the planned march. The highest stars,
// qualities and levels come first, heroes on the rampart last.
std::vector<Ref<MarchHeroChooseEntity>> HeroesToOffer() {
    const auto heroes = Model<HeroModel>();
    std::vector<Ref<MarchHeroChooseEntity>> offered, guards;
    for (const int id : heroes->GetOwnHeroIds()) {
        const auto hero = heroes->GetOwnHeroDataForId(id);
        if (IsInDraft(*hero) || hero->teamStatus == TeamStatus_March) continue;
        (hero->teamStatus == TeamStatus_Guard ? guards : offered)
            .push_back(MakeRef(MarchHeroChooseEntity{hero, WorldMarchContainer::kHeroSlots}));
    }
    std::ranges::stable_sort(offered, std::greater(), [](const auto& entity) {
        const HeroData& hero = *entity->heroData;
        return std::tuple(hero.star, hero.qulityLevel, hero.level);
    });
    offered.insert(offered.end(), guards.begin(), guards.end());
    return offered;
}

}  // namespace

void MarchHeroChoose::InitUIData(const Values& parameters) {
    selectIndex = parameters[0].As<int>();
    marchChooseDetail->Owner().SetActive(false);
    OnDefaultSelect();
}

void MarchHeroChoose::OnDefaultSelect() {
    const auto offered = HeroesToOffer();
    heroScroll->RegisterHandler({this, &MarchHeroChoose::ShowItemData});
    FillCells(heroScroll, offered);
    ShowEmptyGo(offered.empty());
    const auto idle =
        std::ranges::find(offered, TeamStatus_Idle, [](const auto& one) { return one->heroData->teamStatus; });
    const int index = static_cast<int>(idle - offered.begin());
    if (idle == offered.end() || index >= kSuggestedAmong) return;
    if (const auto cell = heroScroll->GetCellPositionForIndex(index))
        OnSelectHero(cell->GetComponent<MarchHeroChooseItem>());
}

void MarchHeroChoose::ShowEmptyGo(bool show) { emptyGO->SetActive(show); }

void MarchHeroChoose::ShowItemData(Handle<BaseItemData> cell) {
    const auto row = cell->Owner().GetComponent<MarchHeroChooseItem>();
    if (row->GetHeroData()->teamStatus == TeamStatus_Idle && !IsInDraft(*row->GetHeroData())) OnSelectHero(row);
}

void MarchHeroChoose::OnSelectHero(const Handle<MarchHeroChooseItem>& row) {
    marchChooseDetail->Owner().SetActive(true);
    if (preHeroChooseItem) preHeroChooseItem->Select(false);
    // Scrolling may have moved the previously chosen hero to another cell. The mark is removed there, too.
    for (const auto& other : heroScroll->Owner().GetComponentsInChildren<MarchHeroChooseItem>())
        if (other->GetHeroData()->heroId == Model<HeroModel>()->MarchHeroChooseId) other->Select(false);
    preHeroChooseItem = row;
    row->Select(true);
    marchChooseDetail->SelectHero(row->GetHeroData());
    Model<HeroModel>()->MarchHeroChooseId = row->GetHeroData()->heroId;
}

void MarchHeroChoose::OnClickSelect() {
    if (const auto hero = marchChooseDetail->HeroDataInfo) {
        WorldMarchContainer::Instance()->SetHeroId(selectIndex, hero->heroId);
        PlayGreetingOf(*hero);
        OvrenEventManager::SendMessage(EventName::MarchHero_Select, hero);
    }
    Model<HeroModel>()->MarchHeroChooseId = 0;
    CloseImmediate(false);
}

void MarchHeroChoose::CloseUI() {
    Model<HeroModel>()->MarchHeroChooseId = 0;
    OvrenEventManager::SendMessage(EventName::MarchHero_Select);
    BaseUI::CloseUI();
}
