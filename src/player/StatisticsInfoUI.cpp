/*
 * Shows two pages in one list: the player's bonuses and the statistics from the server. InitUIData
 * requests the statistics and selects the first page; after that, the page that is turned on
 * clears and refills UnitScrollView. The response is kept in statistics_, so the second page can
 * be opened before or after it arrives.
 */
#include "player/StatisticsInfoUI.h"

#include "city/screen/EffectModel.h"
#include "gds/Effect.h"
#include "net/ModelManager.h"
#include "player/RoleModel.h"
#include "player/StatisticeEffect.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/LoopScrollRect.h"

BIND(StatisticsInfoUI, Tog1, Tog2, UnitScrollView, StrengthenBtn, OpenStatisticalBtn)

void StatisticsInfoUI::InitUIData(const Values&) {
    RoleModel::GetPlayerTgC2S({this, &StatisticsInfoUI::GetPlayerTgS2C});
    Tog1->SetOn(true);
}

void StatisticsInfoUI::GetPlayerTgS2C(const Ref<Msg::PlayerTgS2C>& answer) {
    statistics_ = answer;
    // Refills the list only if the second page is open; otherwise the call does nothing, and the
    // bonuses stay on the screen.
    OpenStatisticalBtn(Tog2->IsOn());
}

void StatisticsInfoUI::StrengthenBtn(bool on) {
    // Ignores the toggle being turned off, so that the page being left doesn't refill the shared
    // list.
    if (!on) return;
    UnitScrollView->ClearCells();
    FillCells(UnitScrollView, ListEffects());
}

void StatisticsInfoUI::OpenStatisticalBtn(bool on) {
    if (!on) return;
    // Without a response, a default message stands in and gives 16 lines. The next step removes
    // the 14 entries and keeps the two headings, so that no zeros pass for real results.
    auto lines = StatisticeEffect::List(statistics_ ? *statistics_ : Msg::PlayerTgS2C{}, "UI.RoleMilitary");
    if (!statistics_) std::erase_if(lines, [](const StatisticeEffect& line) { return line.Title.empty(); });
    UnitScrollView->ClearCells();
    FillCells(UnitScrollView, lines);
}

// Lists only the effects that the player has.
std::vector<StatisticeEffect> StatisticsInfoUI::ListEffects() {
    std::vector<StatisticeEffect> lines;
    const auto model = Model<EffectModel>();
    for (const auto& [type, title] :
         {std::pair(1, "UI.RoleMilitary"), std::pair(2, "UI.RoleResources"), std::pair(3, "UI.RoleDevelopment")}) {
        // Added before the effects are checked, so a heading appears even if the player has no
        // effect of its type.
        lines.push_back(StatisticeEffect::Heading(title));
        auto effects = Model<RoleModel>()->GetEuffListForEuffType(type);
        // The list is a copy, so sorting leaves the model's groups unchanged. Effects with an
        // equal Sequence keep their order from the group.
        std::stable_sort(effects.begin(), effects.end(),
                         [](const auto& a, const auto& b) { return a->GetSequence() < b->GetSequence(); });
        for (const auto& effect : effects) {
            const int id = effect->GetId();
            if (model->Has(id))
                lines.push_back({.Name = Word(effect->GetName()), .Value = model->GetEffectValueForId(id)});
        }
    }
    return lines;
}
