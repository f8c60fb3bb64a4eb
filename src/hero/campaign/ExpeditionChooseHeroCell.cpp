#include "hero/campaign/ExpeditionChooseHeroCell.h"

#include "core/OvrenEventManager.h"
#include "events/tutorial/GuideManager.h"
#include "hero/campaign/ChapterModel.h"
#include "hero/roster/HeroWidgets.h"
#include "net/ModelManager.h"

BIND(ExpeditionChooseHeroCell, selectHero, RareTipShows, ClickHero)
BIND(ExpeditionChooseHeroItem, noHero, qulityGo, RareTipShows, ClickSelectHero)

// ---- In the list

void ExpeditionChooseHeroCell::OnCreate() {
    OvrenEventManager::RegisterMessage(EventName::Expedition_ChooseHero, this,
                                       &ExpeditionChooseHeroCell::ShowSelectIcon);
    OvrenEventManager::RegisterMessage(EventName::Expedition_UnSelectHero, this,
                                       &ExpeditionChooseHeroCell::UnSelectHero);
}

void ExpeditionChooseHeroCell::ChangeData(int index, const Value& item) {
    HeroItemInfoShowWithDuty::ChangeData(index, item);
    SetDisplaySelectIcon(mHeroData && Model<ChapterModel>()->IsSelectedForHeroId(mHeroData->heroId));
    if (mHeroData) ShowRarityMarks(RareTipShows, *mHeroData);
}

void ExpeditionChooseHeroCell::ShowSelectIcon(const Value& heroId) {
    if (mHeroData && mHeroData->heroId == heroId.As<int>()) SetDisplaySelectIcon(true);
}

void ExpeditionChooseHeroCell::UnSelectHero(const Value& heroId) {
    if (mHeroData && mHeroData->heroId == heroId.As<int>()) SetDisplaySelectIcon(false);
}

// ---- In the team

void ExpeditionChooseHeroItem::InitData(const Ref<HeroData>& heroData) {
    ChangeData(mIndex, heroData);
    noHero->SetActive(!heroData);
    qulityGo->SetActive(bool(heroData));
    if (heroData) ShowRarityMarks(RareTipShows, *heroData);
}

void ExpeditionChooseHeroItem::ShowNoHeroIcon() { InitData(nullptr); }

void ExpeditionChooseHeroItem::ClickSelectHero() {
    // Newcomers tap the heroes who have joined by themselves, in order to choose them.
    if (!IsSelectHero() || GuideManager::IsInNewPlayerGuide()) return;
    const int heroId = GetHeroId();
    ShowNoHeroIcon();
    OvrenEventManager::SendMessage(EventName::Expedition_UnSelectHero, heroId);
}
