#include "hero/roster/HeroAttributesShowCtrl.h"

#include "engine/text/Text.h"
#include "hero/roster/HeroData.h"

BIND(HeroAttributesShowCtrl, OldAttributes, NewAttributes)
TEMPLATES(HeroAttributesShowCtrl, "HeroAttributes_part")

static constexpr Color kBetter{0.39f, 0.81f, 0.55f, 1}, kWorse{0.88f, 0.38f, 0.31f, 1};

void HeroAttributesShowCtrl::InitUIData(const Values& parameters) {
    InfoUiBase::InitUIData(parameters);
    const auto then = parameters[0].As<Ref<HeroData>>(), now = parameters[1].As<Ref<HeroData>>();
    for (int type = 0; type < static_cast<int>(NewAttributes.size()); ++type) {
        const int before = now->GetAttrbuteValueByType(type), after = then->GetAttrbuteValueByType(type);
        OldAttributes[type]->SetText(std::to_string(before));
        NewAttributes[type]->SetText(std::to_string(after));
        NewAttributes[type]->SetColor(after < before ? kWorse : kBetter);
    }
}
