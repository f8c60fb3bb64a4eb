#include "city/tech/TechTreeUi.h"

#include "city/tech/TreeView.h"
#include "engine/text/Text.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

BIND(TechTreeUi, titleText, levelText, tree)
TEMPLATES(TechTreeUi, "TechTree")

void TechTreeUi::InitUIData(const Values& parameters) {
    group_ = parameters[0].As<int>();
    AddEventHandler(EventName::Refresh_TechItem, &TechTreeUi::Refresh);
    RegisterHandler();
    titleText->SetText(TechModel::GetTechGroupName(group_));
    Refresh();
    const int id = parameters[1].Or(0);
    if (const auto tech = LibiaryTechManager::Instance()->GetDataByID(id)) {
        ScrollToCell(id);
        UIManager::OpenPopupByName(UIName::UI_TechResearch_win, {tech});
    }
}

void TechTreeUi::OnResume() {
    BaseUI::OnResume();
    Refresh();
}

// A column for each level of the laboratory that opens something.
void TechTreeUi::Refresh() {
    const auto model = Model<TechModel>();
    const auto teches = TechModel::GetTeches(group_);
    std::set<int> levels;
    for (const auto& tech : teches) levels.insert(tech->GetBibiaryLevel());

    std::vector<TreeNode> nodes;
    for (const auto& tech : teches) {
        const auto column = std::distance(levels.begin(), levels.find(tech->GetBibiaryLevel()));
        TreeNode node{
            .id = tech->GetID(), .column = static_cast<int>(column), .row = tech->GetAxisY() - 1, .item = Value(tech)};
        if (tech->GetPreTech() > 0) node.needs = {tech->GetPreTech()};
        if (model->IsStudied(tech->GetPreTech())) node.met = node.needs;
        nodes.push_back(std::move(node));
    }
    tree->Show(nodes);
    levelText->SetText(LocalizationMgr::GetTextForKey("UI.LaboratoryLevel", {TechModel::GetLibraryLevel()}));
}

Handle<BaseItemData> TechTreeUi::GetCellObject(const Value& technology) { return tree->FindCell(technology.As<int>()); }

void TechTreeUi::ScrollToCell(const Value& technology) { tree->ScrollTo(technology.As<int>()); }
