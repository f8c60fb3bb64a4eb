/*
 * Runs two windows: the list of explorations with its button for new offers, and the view of one
 * running exploration. `Refresh()` rebuilds the list from HeroModel's data, at the start, on the
 * refresh event and after a reset. A reset goes through `ResetNow()`: free ones happen at once,
 * others after a confirmation and `PayForReset()`, which has the price worked out again. The
 * running view counts down each second and is left when the time is up or the exploration is
 * cancelled.
 */
#include "hero/offices/exploration/HeroArchaeologyListUi.h"

#include "city/bag/BagModel.h"
#include "city/screen/Purchase.h"
#include "city/screen/ResourceModel.h"
#include "content/AssetManager.h"
#include "core/EventName.h"
#include "gds/HeroArchaeology.h"
#include "gds/ItemNew.h"
#include "gds/ServerConfig.h"
#include "hero/offices/OfficeRecords.h"
#include "hero/roster/HeroItemBaseInfoShow.h"
#include "hero/roster/HeroModel.h"
#include "net/ModelManager.h"
#include "rules/HeroStatus.h"
#include "rules/OfficeRules.h"
#include "rules/ResourcesType.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/BaseItemData.h"
#include "ui/widgets/FillCells.h"
#include "ui/widgets/LoopScrollRect.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UIMaskManager.h"
#include "ui/windows/UIName.h"

BIND(HeroArchaeologyListUi, CdText, CostText, CostIcon, LoopScroll, maskManager, reset, ResetNow, ShowTips)
BIND(HeroArchaeologyInProgressUi, CdText, HeroCells, mSlider, CancleArchaeologys)

void HeroArchaeologyListUi::InitUIData(const Values&) {
    // Has to come before `Refresh()`, since the cells fetch the mask manager from HeroModel while
    // they are being filled.
    Model<HeroModel>()->SetUimaskManager(maskManager);
    AddEventHandler(EventName::RefreshHeroArchaeologyUi, &HeroArchaeologyListUi::Refresh);
    Refresh();
}

void HeroArchaeologyListUi::Refresh() {
    archaeology = Model<HeroModel>()->GetArchaeologysTaskList();
    // The cells register their click areas again when filled, so the old ones have to go first.
    maskManager->ClearAllClickArea();
    FillCells(LoopScroll, Model<HeroModel>()->ArchaeologyListDatas);
    // Until the first exploration has been unlocked, hides the button that replaces the offers, and the time until new
    // ones.
    const bool hasAny = archaeology && !archaeology->Tasks.empty();
    for (const auto& object : {reset, Handle(&CdText->Owner())}) object->SetActive(hasAny);
    if (!archaeology) return;
    ShowPrice();
    Layout::Rebuild(*CostIcon->Owner().Parent());
    // `Refresh()` can run many times while the window is open; without this, each run would add
    // another timer.
    CancelCall(&HeroArchaeologyListUi::ShowCd);
    CallEvery(1, &HeroArchaeologyListUi::ShowCd, 1);
    ShowCd();
}

int HeroArchaeologyListUi::Price() const {
    const int item = ServerConfigManager::Instance()->GetAgainExploreID();
    // A free reset comes first, then an item from the bag, and money only when both are used up.
    // The result 0 stands for either of the first two.
    const bool isPaid = archaeology->FreeTimes < 1 && Model<BagModel>()->GetBagInfoForId(item)->count < 1;
    return isPaid ? OfficeRules::ResetPrice(archaeology->ResetTimes) : 0;
}

void HeroArchaeologyListUi::ShowPrice() {
    CostIcon->Owner().SetActive(archaeology->FreeTimes < 1);
    if (archaeology->FreeTimes > 0) return CostText->SetText(Word("UI.Free"));
    const int item = ServerConfigManager::Instance()->GetAgainExploreID();
    // Remembered for `ResetNow()`, so the player is asked about the same price that the button
    // shows.
    shownPrice_ = Price();
    const bool isMoney = shownPrice_ > 0;
    icon = isMoney ? ResourceModel::GetResourceSprite(ResourcesType::Money)
                   : AssetManager::Instance()->LoadSpriteFromAtlas(
                         ItemNewManager::Instance()->GetDataByID(item)->GetIcon(), AssetManager::Atlas_Item);
    CostIcon->SetSprite(icon);
    CostText->SetText(isMoney ? ResourceModel::GetMoneyTxt(shownPrice_) : "1");
}

void HeroArchaeologyListUi::ShowCd() {
    const int64_t now = OvrenUtils::GetCurrentSeverTime();
    CdText->SetText(Word("UI.TaskResetTime", {OfficeRules::NextReset(now) - now}));
}

void HeroArchaeologyListUi::ResetNow() {
    constexpr int kCostWithIcon = 2;
    if (!archaeology) return;
    if (archaeology->FreeTimes > 0) return Reset();
    const std::string title = Word("UI.ImmediateReset");
    // The price is captured now, because a refresh while the question is open may change
    // `shownPrice_`.
    const auto agreed = [this, shown = shownPrice_] { PayForReset(shown); };
    // Paying with an item has the price 0, but the question must show an amount of 1.
    OvrenUtils::OpenSureToUseItemUi(
        {Word("UI.ResetTaskHints"), kCostWithIcon, std::max(shownPrice_, 1), icon, title, title}, {this, agreed});
}

void HeroArchaeologyListUi::PayForReset(int shown) {
    const std::string title = Word("UI.ImmediateReset");
    Purchase{.price = {this, &HeroArchaeologyListUi::Price},
             .buy = {this, &HeroArchaeologyListUi::Reset},
             .texts = {Word("UI.ResetTaskHints"), title, title}}
        .Offer(shown);
}

void HeroArchaeologyListUi::Reset() {
    Model<HeroModel>()->ResetArchaeology({this, [this](const Msg::Result&) {
                                              LoopScroll->ClearCells();  // shows the new list from the top
                                              Refresh();
                                          }});
}

void HeroArchaeologyListUi::ShowTips() { UIManager::OpenMenuUI(UIName::UI_ExpeditionDetail_win); }

// Returns the cell at which a guide's hand should point, and scrolls to it: the first exploration for which the player
// has a team, or one with a reward. If there is none, returns nothing or, as long as no exploration is unlocked, the
// placeholder.
Handle<BaseItemData> HeroArchaeologyListUi::GetCellObject(const Value&) {
    if (!LoopScroll->Owner().IsActive()) return nullptr;
    const auto heroes = Model<HeroModel>();
    using Entry = Ref<HeroArchaeologyTaskItemData>;
    const auto suits = [&](const Value& entry) {
        const auto task = entry.Is<Entry>() ? entry.As<Entry>() : nullptr;
        if (task && task->Task->State == ArchaeologysTaskState::canGetReward) return 1;
        return task && task->Task->State == ArchaeologysTaskState::none && heroes->IsCanArch(*task->Archaeology) ? 2
                                                                                                                 : 0;
    };
    const Values& rows = heroes->ArchaeologyListDatas;
    // The first of equal ranks wins: 0, 1, 2, 2 gives index 2. If all are 0, that is row 0, so a
    // placeholder is chosen only if it heads the list.
    const auto best = std::ranges::max_element(rows, {}, suits);
    if (best != rows.end() && best->Is<Entry>() && suits(*best) == 0) return nullptr;
    const auto index = static_cast<int>(best - rows.begin());
    LoopScroll->SrollToCell(index, /*speed=*/200'000, /*isUseTime=*/false);
    const auto cell = LoopScroll->GetCellPositionForIndex(index);
    return cell ? cell->GetComponent<BaseItemData>() : nullptr;
}

void HeroArchaeologyInProgressUi::InitUIData(const Values& parameters) {
    data = parameters[0].As<Ref<Msg::ArchaeologysTask>>();
    HeroModel::Heroes team;
    for (const int id : data->Hero) team.push_back(Model<HeroModel>()->GetOwnHeroDataForId(id));
    FillCells(HeroCells, team);
    CallEvery(1, &HeroArchaeologyInProgressUi::ShowCd);
}

void HeroArchaeologyInProgressUi::ShowCd() {
    const auto left = static_cast<int>(data->EndTime - OvrenUtils::GetCurrentSeverTime());
    mSlider->SetValue(ProgressOf(*data));
    if (left >= 1) return CdText->SetText(OvrenUtils::GetHoursString(left));
    // The timer stops before the window is left, so this end is reached only once.
    CancelCall(&HeroArchaeologyInProgressUi::ShowCd);
    Leave();
}

void HeroArchaeologyInProgressUi::CancleArchaeologys() {
    UIManager::OpenConfirmPopupUI({Word("Tips.CancelExploration")}, {this, &HeroArchaeologyInProgressUi::CallBack});
}

void HeroArchaeologyInProgressUi::CallBack() {
    // `Leave()` is handed over as the callback, so the window stays open until the request has
    // been answered.
    Model<HeroModel>()->CancelArchaeologys(data->TaskId, {this, &HeroArchaeologyInProgressUi::Leave});
}
