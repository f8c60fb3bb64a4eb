/*
 * Lets the player turn common shards into those of one hero. InitUIData works out how many are
 * missing, shows both kinds and sets the range of the slider. The buttons and the slider then go
 * through Choose, which keeps the amount, the slider and both counts in step, and Exchange sends
 * that amount.
 */
#include "hero/roster/HeroPartExchangeUI.h"

#include "city/bag/BagModel.h"
#include "engine/canvas/Image.h"
#include "engine/controls/Button.h"
#include "engine/controls/Slider.h"
#include "engine/text/Text.h"
#include "gds/ItemNew.h"
#include "hero/roster/HeroModel.h"
#include "net/AskServer.h"
#include "net/ModelManager.h"
#include "protocol/RouteName.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

BIND(HeroPartExchangeUI, Icons, QualityIcons, Names, Counts, TipsText, slider, ExchangeButton, AddTargetLevel,
     ReduceTargetLevel, OnSliderChange, Exchange)
TEMPLATES(HeroPartExchangeUI, "HeroPartExchange_win")

void HeroPartExchangeUI::InitUIData(const Values& parameters) {
    mHeroData = parameters[0].As<Ref<HeroData>>();
    // With 50 needed and 20 owned, 30 are missing. A surplus gives 0, which Choose raises to 1.
    const int missing = std::max(0, parameters[1].As<int>() - HeroModel::GetShardCount(*mHeroData));
    // The order matters: the common shard fills the first place and sets maxLevel below, the
    // hero's own shard fills the second.
    const int shards[] = {HeroModel::GetCommonShard(*mHeroData), mHeroData->gdsHero->GetHeroFragment()};
    for (int place = 0; const int shard : shards) {
        const auto item = ItemNewManager::Instance()->GetDataByID(shard);
        BagModel::SetItemIcon(Icons.at(place), *item);
        BagModel::SetItemFrame(QualityIcons.at(place), *item);
        Names.at(place++)->SetText(LocalizationMgr::GetTextForKey(item->GetName()));
    }
    TipsText->SetText(LocalizationMgr::GetTextForKey("UI.ExchangeRisingDemand", {missing}));
    maxLevel = Model<BagModel>()->GetBagInfoForId(shards[0])->count;
    slider->SetWholeNumbers(true);
    // Keeps the lower end below the upper one: five shards give 1 to 5, one gives 0 to 1, none
    // gives -1 to 1.
    slider->SetRange(std::min(1, maxLevel - 1), std::max(1, maxLevel));
    Choose(missing);
}

void HeroPartExchangeUI::Choose(int amount) {
    if (!mHeroData) return;  // while it is being made
    // The upper bound is at least 1, because std::clamp requires bounds in order. Without shards
    // the amount is therefore still 1.
    currentLevel = std::clamp(amount, 1, std::max(1, maxLevel));
    slider->SetValue(currentLevel);
    Counts.at(0)->SetText(fmt::format("{}/{}", currentLevel, maxLevel));
    Counts.at(1)->SetText(fmt::format("+{}", currentLevel));
    UIManager::SetButtonInteractable(ExchangeButton, maxLevel > 0);
}

void HeroPartExchangeUI::Exchange() {
    // Needed because currentLevel is 1 even if the player has no common shards.
    if (maxLevel < 1) return UIManager::ShowNoticeByLangueKey("UI.UnableToConvertibility");
    AskServer(RouteName::ExchangeHeroDebris,
              Msg::ExchangeHeroDebris{.heroId = mHeroData->heroId, .count = currentLevel},
              {this, [this] { CloseImmediate(false); }});
}
