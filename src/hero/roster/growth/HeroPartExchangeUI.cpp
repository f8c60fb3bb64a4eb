/*
 * Lets the player choose how many common shards to convert, and hands the exchange to HeroModel.
 * ShowNeed sets up the window for a hero and suggests the number needed. Buttons, slider and text
 * input all end in Choose, which limits the amount and brings the controls into line with it.
 */
#include "hero/roster/growth/HeroPartExchangeUI.h"

#include "city/bag/BagModel.h"
#include "engine/controls/InputField.h"
#include "engine/data/WholeNumber.h"
#include "gds/ItemNew.h"
#include "hero/roster/HeroModel.h"
#include "hero/roster/HeroWidgets.h"
#include "net/ModelManager.h"
#include "protocol/RouteName.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/SliderHandleOnPress.h"
#include "ui/windows/UIManager.h"

BIND(HeroPartExchangeUI, Icons, QualityIcons, Names, Counts, TipsText, SliderHandle, ExchangeButton, AddTargetLevel,
     ReduceTargetLevel, OnSliderChange, Exchange, inputTargetField, OnValueChange)

void HeroPartExchangeUI::InitUIData(const Values& parameters) {
    mHeroData = parameters[0].As<Ref<HeroData>>();
    ShowNeed(parameters[1].As<int>());
}

// Once a hero needs no more shards, switching to that hero closes the window.
bool HeroPartExchangeUI::CanGrow(const HeroData& hero) const { return HeroModel::GetShardNeed(hero) > 0; }
// The number passed to InitUIData belongs to the first hero, so it is worked out again after a
// switch.
void HeroPartExchangeUI::ShowHero() { ShowNeed(HeroModel::GetShardNeed(*mHeroData)); }

void HeroPartExchangeUI::ShowNeed(int needCount) {
    // The order must match the widget lists: common shards at 0, the hero's own at 1.
    const int shards[] = {HeroModel::GetCommonShard(*mHeroData), mHeroData->gdsHero->GetHeroFragment()};
    for (int place = 0; const int shard : shards) {
        const auto item = ItemNewManager::Instance()->GetDataByID(shard);
        BagModel::SetItemIcon(Icons.at(place), *item);
        BagModel::SetItemFrame(QualityIcons.at(place), *item);
        Names.at(place++)->SetText(OvrenUtils::GetStringWithSpecialColor(
            Word(item->GetName()), HeroModel::GetRareColor(mHeroData->GetRarity())));
    }
    TipsText->SetText(LocalizationMgr::GetTextForKey("UI.ExchangeRisingDemand", {needCount}));
    maxLevel = Model<BagModel>()->GetBagInfoForId(shards[0])->count;
    // Keeps the lower end below the upper one even with few shards: 5 give 1 to 5, 1 gives 0 to 1,
    // and none give -1 to 1. Choose raises anything below 1 to 1.
    SliderHandle->Init(std::min(1, maxLevel - 1), std::max(1, maxLevel), {this, &HeroPartExchangeUI::OnSliderChange});
    Choose(needCount);
}

// Text that isn't a number leaves the amount as it was.
void HeroPartExchangeUI::OnValueChange(std::string text) { Choose(ParseWhole(text).value_or(currentLevel)); }

void HeroPartExchangeUI::Choose(int amount) {
    if (!mHeroData) return;  // the window's slider and input field may report a value before the window has a hero
    // A need of 30 with 12 shards held becomes 12. Without shards the upper bound is still 1,
    // since clamp requires bounds in order.
    currentLevel = std::clamp(amount, 1, std::max(1, maxLevel));
    SliderHandle->OnInputFieldChange(std::to_string(currentLevel));
    inputTargetField->SetText(std::to_string(currentLevel));
    Counts.at(0)->SetText(BagModel::GetUseItemTxt(currentLevel, maxLevel));
    Counts.at(1)->SetText(std::to_string(currentLevel));
    UIManager::SetButtonInteractable(ExchangeButton, maxLevel > 0);
}

void HeroPartExchangeUI::Exchange() {
    // The amount is 1 even when no shards are held, so the stock is tested instead.
    if (maxLevel < 1) return UIManager::ShowNoticeByLangueKey("UI.UnableToConvertibility");
    Model<HeroModel>()->ExchangeShards(mHeroData->heroId, currentLevel, {this, [this] { CloseImmediate(false); }});
}
