/*
 * Shows one type of talents on one plan, and activates or resets that plan. planId and typeId
 * decide what is drawn: plan tabs arrive in RefreshPage, type tabs in ToggleType, and both end in
 * RefreshItem, which reads the columns from TechModel. The answer to an activation comes back
 * through ActiveState, the one to a reset through Show. The reset price is worked out anew at each
 * step, while shownPrice_ keeps the diamonds last displayed.
 */
#include "city/tech/StrategyTreeUi.h"

#include "city/bag/BagModel.h"
#include "city/bag/ItemOrPrice.h"
#include "city/screen/Purchase.h"
#include "city/tech/StrategyUpdateUi.h"
#include "gds/ServerConfig.h"
#include "gds/Shop.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/LoopScrollRect.h"
#include "ui/widgets/SelectTab.h"
#include "ui/windows/UIManager.h"

BIND(StrategyTreeUi, IsActive, firstType, DevelopText, WarText, StrategyText, LoopScroll, ActiveButton, ResetButton,
     ActiveButtonText, CostText, CostImage, TabDevelop, TabWar, ActiveStrategy, ResetStrategy)

namespace {

constexpr int kItemPrice = 2;  // button type of the confirmation popup: the price is an item

// The price for taking back the points that are spent on a plan: `needed` pieces of an item, or diamonds.
struct ResetPrice {
    int item = 0, needed = 0, diamonds = 0;
    bool HasItems() const { return Model<BagModel>()->GetBagInfoForId(item)->count >= needed; }
};

ResetPrice GetResetPrice() {
    const auto& info = ServerConfigManager::Instance()->GetResetStrategyItemInfo();
    // The item's id also finds its offer in the shop. For info {501, 2} the price is two pieces of
    // item 501 or the discount price of offer 501; without an offer the diamonds are 0.
    const auto offer = ShopManager::Instance()->GetDataByID(info.at(0));
    return {info[0], info.at(1), offer ? offer->GetDiscountPrice() : 0};
}

}  // namespace

void StrategyTreeUi::InitUIData(const Values& parameters) {
    AddEventHandler(EventName::RefreshTalentPoint, &StrategyTreeUi::RemainTalentPoint);
    // Updates the price of a reset when the bag changes, because the push about the used reset items may arrive after
    // the answer.
    AddEventHandler(EventName::Refresh_BagItemData, &StrategyTreeUi::InitResetBtn);
    Model<TechModel>()->InitStrategyTree();
    LoopScroll->RegisterHandler({this, &StrategyTreeUi::OnClickItem});
    // A caller that wants a certain talent passes its plan first and the talent second. Without a
    // talent the page is ignored and the plan in use is shown.
    const auto wanted = parameters[1].As<TechModel::Talent>();
    Show(wanted ? parameters[0].As<int>() : Model<TechModel>()->GetCurrentPageId());
    if (wanted) StrategyUpdateUi::Open(wanted);
}

void StrategyTreeUi::Show(int page) {
    InitResetBtn();
    SelectPlan(page);
    SelectTab(*firstType);
}

void StrategyTreeUi::OnResume() {
    BaseUI::OnResume();
    RefreshPage(planId);
}

void StrategyTreeUi::OnExit() {
    // Goes through the page numbers and not through NeedSet itself, so the model may change the
    // set while a page is being handled.
    for (int page = 1; page <= std::ssize(tog); ++page) SetTalentPage(page);
    BaseUI::OnExit();
}

// ---- Plans

void StrategyTreeUi::SetTalentPage(int page) {
    if (Model<TechModel>()->NeedSet.contains(page)) Model<TechModel>()->SetTalentPage(page, /*isReset=*/false);
}

void StrategyTreeUi::RefreshPage(int page) {
    planId = page;
    Model<TechModel>()->TalentPage(page);
    ActiveState();
    // Without a type there is no tree to fill yet; RefreshType does it once a type tab comes on.
    if (typeId > 0) RefreshItem();
    // Contrary to its name, ResetBtnGray returns true when a reset is possible: the button is
    // enabled then, and ResetStrategy goes on.
    UIManager::SetButtonInteractable(ResetButton, Model<TechModel>()->ResetBtnGray(planId));
}

void StrategyTreeUi::ActiveState() {
    // Compares with the plan on show at the time of the call, which may have changed since
    // UseTalentPage was asked to activate one.
    const bool isState = Model<TechModel>()->GetCurrentPageId() == planId;
    ActiveButtonText->SetText(Word(isState ? "Btn.Activated" : "UI.NotActive"));
    UIManager::SetButtonInteractable(ActiveButton, !isState);
    SetPageState();
}

void StrategyTreeUi::SetPageState() {
    PlanWindow::SetPageState();
    for (int page = 1; const auto& state : IsActive) {
        // The label is hidden just for an unlocked plan in use. With plan 1 in use, 2 open and 3
        // locked, the first is hidden, the second says "UI.NotActive" and the third
        // "UI.UnlockedBrackets". The page is advanced in the last use below, so new code belongs
        // before it.
        state->Owner().SetActive(!IsUnlocked(page) || Model<TechModel>()->GetCurrentPageId() != page);
        state->SetText(Word(IsUnlocked(page++) ? "UI.NotActive" : "UI.UnlockedBrackets"));
    }
}

void StrategyTreeUi::ActiveStrategy() {
    Model<TechModel>()->UseTalentPage(planId, {this, &StrategyTreeUi::ActiveState});
}

// ---- The tree

void StrategyTreeUi::ToggleType(int type, Text& label, bool isOn) {
    label.SetColor(OvrenUtils::HexToColor(isOn ? "#D8CAA0" : "#FFFFFF"));
    if (isOn) RefreshType(type);
}

void StrategyTreeUi::RefreshType(int type) {
    typeId = type;
    // Another type brings other columns, so the old cells go. A change of plan calls RefreshItem
    // alone and skips this.
    LoopScroll->ClearCells();
    RefreshItem();
}

void StrategyTreeUi::RefreshItem() {
    const auto& tree = Model<TechModel>()->GeStrategyByType(typeId);
    // Forgets the noted column, which belonged to the content being replaced.
    index = -1;
    FillCells(LoopScroll, std::vector<TechModel::Column<TechModel::Talent>>(tree.begin(), tree.end()));
    RefreshSrtategyValue();
}

void StrategyTreeUi::RefreshSrtategyValue() {
    DevelopText->SetText(Word("Tab.DevelopPoint", {Model<TechModel>()->GetCurPageStrategyValueByType(1)}));
    WarText->SetText(Word("Tab.WarPoint", {Model<TechModel>()->GetCurPageStrategyValueByType(2)}));
    RemainTalentPoint();
}

void StrategyTreeUi::RemainTalentPoint() {
    StrategyText->SetText(std::to_string(Model<TechModel>()->GetStrategyValue()));
}

void StrategyTreeUi::OnClickItem(Handle<BaseItemData> cell) { index = cell->GetMyIndex(); }

void StrategyTreeUi::ScrollToCell(const Value&) {
    static constexpr float kAtOnce = 200'000;
    // The exchange uses the noted column up, so one tap causes one scroll at most. The speed is so
    // high that the list jumps.
    if (index >= 0) LoopScroll->SrollToCell(std::exchange(index, -1), kAtOnce, true);
}

// ---- Beginning a plan anew

void StrategyTreeUi::InitResetBtn() {
    const ResetPrice price = GetResetPrice();
    // Enough items make the price 0 diamonds: if two are needed and the offer costs 300, a player
    // with one item sees 300 and a player with two pays in items.
    shownPrice_ = price.HasItems() ? 0 : price.diamonds;
    ShowItemOrPrice(CostImage, CostText, price.item, price.needed, shownPrice_);
}

void StrategyTreeUi::ResetStrategy() {
    if (!Model<TechModel>()->ResetBtnGray(planId)) return;
    const ResetPrice price = GetResetPrice();
    const std::string name = Word("Btn.Reset");
    const auto reset = [this] {
        // Afterwards the window shows the plan in use, not the one that was reset: resetting plan
        // 3 while plan 1 is in use leads to plan 1.
        Model<TechModel>()->ResetStrategy(planId, {this, [this] { Show(Model<TechModel>()->GetCurrentPageId()); }});
    };
    const Purchase purchase{
        .price =
            [] {
                // Read again when asked, because the bag may have changed since the popup opened.
                const ResetPrice now = GetResetPrice();
                return now.HasItems() ? 0 : now.diamonds;
            },
        .buy = {this, reset},
        .texts = {.Desc = Word("Tips.ResetConsumptionCrystal"), .confirmName = name, .title = name}};
    if (!price.HasItems()) return purchase.Offer(shownPrice_);
    OvrenUtils::OpenSureToUseItemUi(
        {Word("Tips.ResetConsumptionProps"), kItemPrice, price.needed, CostImage->GetSprite(), name, name},
        {this, [purchase] { purchase.Offer(/*shown=*/0); }});
}
