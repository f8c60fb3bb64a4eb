#include "city/tech/StrategyTreeUi.h"

#include "city/bag/BagModel.h"
#include "city/screen/ResourceModel.h"
#include "city/tech/StrategyPlans.h"
#include "city/tech/StrategyUpdateUi.h"
#include "city/tech/TreeView.h"
#include "content/AssetManager.h"
#include "core/OvrenUtils.h"
#include "engine/canvas/Image.h"
#include "engine/controls/Button.h"
#include "engine/controls/Toggle.h"
#include "engine/text/Text.h"
#include "gds/ItemNew.h"
#include "gds/ServerConfig.h"
#include "gds/Shop.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

BIND(StrategyTreeUi, plans, types, DevelopText, WarText, StrategyText, tree, ActiveButton, ResetButton,
     ActiveButtonText, CostText, CostImage, ToggleType, ActiveStrategy, ResetStrategy, OpenHelpDetail)
TEMPLATES(StrategyTreeUi, "Strategy")

namespace {

constexpr int kHelp = 2, kPlans = 3, kDiamonds = -1;

// What it takes to get the points of a plan back: an item, or diamonds.
struct ResetPrice {
    int item = 0, needed = 0, diamonds = 0;
    bool HasItems() const { return Model<BagModel>()->GetBagInfoForId(item)->count >= needed; }
};

ResetPrice GetResetPrice() {
    const auto& info = ServerConfigManager::Instance()->GetResetStrategyItemInfo();
    const auto offer = ShopManager::Instance()->GetDataByID(info.at(0));
    return {info[0], info.at(1), offer ? offer->GetDiscountPrice() : 0};
}

}  // namespace

void StrategyTreeUi::InitUIData(const Values& parameters) {
    const auto model = Model<TechModel>();
    planId = std::max(1, parameters[0].Or(model->GetCurrentPageId()));
    const auto wanted = parameters[1].As<TechModel::Talent>();
    if (wanted) typeId = wanted->GetType();
    plans->Init(planId, {this, &StrategyTreeUi::OnPlanChanged});
    types.at(typeId - 1)->SetOn(true);
    Refresh();
    if (!wanted) return;
    ScrollToCell(wanted->GetID());
    StrategyUpdateUi::Open({wanted, planId});
}

void StrategyTreeUi::OnResume() {
    BaseUI::OnResume();
    Refresh();
}

void StrategyTreeUi::OnExit() {
    for (int page = 1; page <= kPlans; ++page) Model<TechModel>()->SetTalentPage(page);
    BaseUI::OnExit();
}

void StrategyTreeUi::OpenHelpDetail() { OpenHelp(kHelp); }

// ---- What is seen

void StrategyTreeUi::OnPlanChanged() {
    Model<TechModel>()->SetTalentPage(std::exchange(planId, plans->GetPage()));
    Refresh();
}

void StrategyTreeUi::ToggleType(int type) {
    if (!types.at(type - 1)->IsOn() || type == typeId) return;
    typeId = type;
    Refresh();
}

void StrategyTreeUi::Refresh() {
    const auto model = Model<TechModel>();
    ShowTree();
    plans->SetPageState();
    DevelopText->SetText(Word("Tab.DevelopPoint", {model->GetTypeUseStrategy(planId, 1)}));
    WarText->SetText(Word("Tab.WarPoint", {model->GetTypeUseStrategy(planId, 2)}));
    StrategyText->SetText(std::to_string(model->GetCurResidueTalent(planId)));
    const bool isInUse = model->GetCurrentPageId() == planId;
    ActiveButtonText->SetText(Word(isInUse ? "Btn.Activated" : "Btn.UsePlan"));
    UIManager::SetButtonInteractable(ActiveButton, !isInUse);
    InitResetBtn();
}

void StrategyTreeUi::ShowTree() {
    std::vector<TreeNode> nodes;
    for (const auto& talent : TechModel::GeStrategyByType(typeId)) {
        const PlannedTalent planned{talent, planId};
        TreeNode node{.id = talent->GetID(),
                      .column = talent->GetPosX() - 1,
                      .row = talent->GetPosY() - 1,
                      .item = Value(planned)};
        for (const int id : talent->GetPrePlayerTech()) {
            const auto needed = PlayerTechManager::Instance()->GetDataByID(id);
            if (!needed) continue;
            node.needs.push_back(id);
            if (PlannedTalent{needed, planId}.IsComplete()) node.met.push_back(id);
        }
        nodes.push_back(std::move(node));
    }
    tree->Show(nodes);
}

Handle<BaseItemData> StrategyTreeUi::GetCellObject(const Value& talent) { return tree->FindCell(talent.As<int>()); }
void StrategyTreeUi::ScrollToCell(const Value& talent) { tree->ScrollTo(talent.As<int>()); }

// ---- Using a plan, and beginning it anew

void StrategyTreeUi::ActiveStrategy() {
    if (Model<TechModel>()->GetCurrentPageId() == planId) return;
    TechModel::UseTalentPage(planId, {this, &StrategyTreeUi::Refresh});
}

void StrategyTreeUi::InitResetBtn() {
    const ResetPrice price = GetResetPrice();
    const auto item = ItemNewManager::Instance()->GetDataByID(price.item);
    const bool hasItems = price.HasItems();
    CostText->SetText(OvrenUtils::GetStrForNumber(int64_t{hasItems ? price.needed : price.diamonds}));
    if (hasItems)
        BagModel::SetItemIcon(CostImage, *item);
    else
        CostImage->SetSprite(ResourceModel::GetResourceSprite(kDiamonds));
    UIManager::SetButtonInteractable(ResetButton, Model<TechModel>()->ResetBtnGray(planId));
}

void StrategyTreeUi::ResetStrategy() {
    if (!Model<TechModel>()->ResetBtnGray(planId)) return;
    const ResetPrice price = GetResetPrice();
    const OvrenUtils::Action reset(this, [this] {
        Model<TechModel>()->ResetStrategy(planId, {this, &StrategyTreeUi::Refresh});
    });
    if (!price.HasItems())
        return OvrenUtils::OpenPurchaseUi(price.diamonds, reset,
                                          {.Desc = Word("Tips.ResetConsumptionCrystal"),
                                           .confirmName = Word("Btn.Reset"),
                                           .title = Word("Btn.Reset")});
    UIManager::OpenConfirmPopupUI({Word("Tips.ResetConsumptionProps"), 0, Word("Btn.Reset")}, reset);
}
