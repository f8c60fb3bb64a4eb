/*
 * Compares two states of the same hero, row by row for the attributes and, in the larger panel,
 * also by name and level. The larger panel hands its parameters on unchanged to the attribute
 * panel, which gives each row its type by position. Throughout, the state after the change comes
 * first.
 */
#include "hero/roster/HeroAttributesShowCtrl.h"

#include "hero/roster/HeroData.h"
#include "hero/roster/HeroModel.h"
#include "ui/text/LocalizationMgr.h"

BIND(HeroAttributesShowItem, OldAttributes, NewAttributes)
BIND(HeroAttributesShowCtrl, rows)
BIND(AddExpSuccessUI, heroName, oldLevel, newLevel, AttributesShow)

static constexpr Color kBetter{0.39f, 0.81f, 0.55f, 1}, kWorse{0.88f, 0.38f, 0.31f, 1};

void HeroAttributesShowItem::InitData(const HeroData& then, const HeroData& now, int type) {
    // Despite the order of the arguments, the old value is read from `now` and the new one from
    // `then`.
    const double before = HeroModel::GetAttributeValueShow(now, type),
                 after = HeroModel::GetAttributeValueShow(then, type);
    OldAttributes->SetText(fmt::format("{}", before));
    NewAttributes->SetText(fmt::format("{}", after));
    // An unchanged value also gets kBetter; only a drop gets kWorse.
    NewAttributes->SetColor(after < before ? kWorse : kBetter);
}

void HeroAttributesShowCtrl::InitUIData(const Values& parameters) {
    InfoUiBase::InitUIData(parameters);
    const auto then = parameters[0].As<Ref<HeroData>>(), now = parameters[1].As<Ref<HeroData>>();
    for (int type = 0; const auto& row : rows) row->InitData(*then, *now, type++);
}

void AddExpSuccessUI::InitUIData(const Values& parameters) {
    InfoUiBase::InitUIData(parameters);
    const auto then = parameters[0].As<Ref<HeroData>>(), now = parameters[1].As<Ref<HeroData>>();
    heroName->SetText(then->GetHeroName());
    oldLevel->SetText(Word("UI.Level", {now->level}));
    // Without a new level, the gain in experience is shown instead: at the same level, going from
    // 120 to 200 gives 80.
    newLevel->SetText(then->level > now->level ? Word("UI.Level", {then->level})
                                               : Word("UI.IncreaseExperience", {then->exp - now->exp}));
    AttributesShow->InitUIData(parameters);
}
