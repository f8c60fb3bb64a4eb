#pragma once
#include "engine/canvas/Image.h"
#include "hero/roster/HeroData.h"

// What the widgets and screens of heroes have in common.

// So many stars, or other marks.
template <class Mark>
void ShowFirst(const std::vector<Handle<Mark>>& marks, int count) {
    for (const auto& mark : marks) mark->Owner().SetActive(count-- > 0);
}

// The marks for the steps within his quality; none for nobody.
inline void ShowQualitySteps(const std::vector<Handle<Image>>& marks, const HeroData* hero) {
    ShowFirst(marks, hero ? hero->GetHeroQulityCurShowLevel() : 0);
    if (hero)
        for (const auto& mark : marks) mark->SetSprite(hero->GetHeroQulityLevelIcon());
}
