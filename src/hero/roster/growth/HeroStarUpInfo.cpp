/*
 * Shows what a hero needs for the next star and carries out the upgrade. InitUIData stores the
 * hero and his need, and ShowShards then reads both shard counts from the bag; UpgradeStar and
 * Missing work with these stored numbers. When the hero's own shards fall short and common ones
 * can fill the gap, the upgrade passes through a confirmation and an exchange before UpNow. These
 * later steps carry the hero they began with instead of reading mHeroData, which may have changed
 * by then.
 */
#include "hero/roster/growth/HeroStarUpInfo.h"

#include "city/bag/BagModel.h"
#include "city/bag/ItemCells.h"
#include "core/OvrenEventManager.h"
#include "core/OvrenUtils.h"
#include "gds/ItemNew.h"
#include "gds/ServerConfig.h"
#include "hero/roster/HeroInfoController.h"
#include "hero/roster/HeroModel.h"
#include "hero/roster/HeroWidgets.h"
#include "hero/roster/skills/HeroSkillItem.h"
#include "net/ModelManager.h"
#include "protocol/RouteName.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UIMaskManager.h"

BIND(HeroStarUpInfo, SkillItems, StartObjs, IconForUpStar, ExchangeIcon, NeedCountText, ExchangeText, DescText, MaxText,
     expSlider, GrowObj, UpRedTip, UpButton, UpgradeStar, Exchange)

void HeroStarUpInfo::OnCreate() {
    OvrenEventManager::RegisterMessage(EventName::Refresh_BagItemData, this, &HeroStarUpInfo::FollowBag);
}

// Updates the numbers of shards. An exchange may be carried out after its window has closed.
void HeroStarUpInfo::FollowBag() {
    // OnCreate registers for the event, so it can arrive before InitUIData has set a hero. A
    // hidden GrowObj means that there are no counts to refresh.
    if (mHeroData && GrowObj->IsActiveInScene()) ShowShards();
}

void HeroStarUpInfo::InitUIData(const Values& parameters) {
    InfoUiBase::InitUIData(parameters);
    mHeroData = parameters[0].As<Ref<HeroData>>();
    for (int slot = 0; const auto& item : SkillItems) item->SetItem(slot++, mHeroData);
    ShowFirst(StartObjs, mHeroData->star);

    need = HeroModel::GetShardNeed(*mHeroData);
    // A need below 1 also counts as the highest star. This keeps ShowShards, which divides by
    // need, from running with a need of 0.
    const bool isHighest = need < 1 || mHeroData->star >= ServerConfigManager::Instance()->GetHeroStarMax();
    GrowObj->SetActive(!isHighest);
    MaxText->Owner().SetActive(isHighest);
    if (isHighest)
        return NeedCountText->SetText(Word("UI.MaxLevel", {ServerConfigManager::Instance()->GetHeroStarMax()}));
    ShowShards();
    // The gain is the difference between a copy of the hero with one more star and the hero as he
    // is now.
    const auto next = mHeroData->With([](Msg::Hero& hero) { ++hero.star; });
    DescText->SetText(LocalizationMgr::GetTextForKey("UI.RisingStarEffect",
                                                     {next->GetIntelligence() - mHeroData->GetIntelligence()}));
}

void HeroStarUpInfo::ShowShards() {
    const auto bag = Model<BagModel>();
    const int own = mHeroData->gdsHero->GetHeroFragment(), common = HeroModel::GetCommonShard(*mHeroData);
    count0 = bag->GetBagInfoForId(own)->count;
    count1 = bag->GetBagInfoForId(common)->count;
    IconForUpStar->InitData({.id = own, .count = count0});
    IconForUpStar->MaskClickEvent = GetComponentInParents<UIMaskManager>()->GetClickEvent();
    BagModel::SetItemIcon(ExchangeIcon, *ItemNewManager::Instance()->GetDataByID(common));
    NeedCountText->SetText(BagModel::GetNeddItemTxt(need, std::to_string(count0)));
    // The cast prevents an integer division: 15 of 20 shards must give 0.75, not 0.
    expSlider->SetValue(static_cast<double>(count0) / need);
    ExchangeText->SetText(OvrenUtils::GetSymbolForNumber(int64_t{count1}));
    // With a need of 20, 15 own and 5 common shards enable the button, because 15 + 5 >= 20. The
    // red tip stays hidden, because it counts only the hero's own shards.
    UIManager::SetButtonInteractable(UpButton, count0 + count1 >= need);
    UpRedTip->SetActive(count0 >= need);
}

void HeroStarUpInfo::UpgradeStar() {
    if (!GrowObj->IsActive()) return UIManager::ShowNoticeByLangueKey("Balloon.LevelIsMax");
    if (Missing() == 0) return UpNow(mHeroData);
    if (Missing() > count1) return UIManager::ShowNoticeByLangueKey("UI.UnableToConvertibility");
    constexpr int kCostsItems = 2;
    OvrenUtils::OpenSureToUseItemUi(
        {Word("UI.RisingStarExchange", {Missing()}), kCostsItems, Missing(), ExchangeIcon->GetSprite()},
        {this, [this, hero = mHeroData, count = Missing()] { ExChangeNow(hero, count); }});
}

// Exchanges common shards for shards of `hero`, then gives this hero the new star, even if the page shows another hero
// by then.
void HeroStarUpInfo::ExChangeNow(const Ref<HeroData>& hero, int count) {
    Model<HeroModel>()->ExchangeShards(hero->heroId, count, {this, [this, hero] { UpNow(hero); }});
}

void HeroStarUpInfo::UpNow(const Ref<HeroData>& hero) {
    // `before` keeps the data from before the upgrade, while the callback asks HeroModel for the
    // current data. The star window needs both to show the difference.
    Model<HeroModel>()->UpgradeStar(hero->heroId, [before = hero,
                                                   screen = GetComponentInParents<HeroInfoController>()] {
        if (screen) screen->CloseAll();
        UIManager::OpenMenuUI(UIName::UI_StarUp_win, {Model<HeroModel>()->GetOwnHeroDataForId(before->heroId), before});
    });
}

void HeroStarUpInfo::Exchange() { UIManager::OpenPopupByName(UIName::UI_HeroPartExchange, {mHeroData, need}); }
