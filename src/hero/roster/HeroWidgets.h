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

// One of three marks: for a famous, a legendary and a rare hero, in this order.
inline void ShowRarityMarks(const std::vector<Handle<SceneObject>>& marks, const HeroData& hero) {
    constexpr std::array kRarities{4, 5, 3};
    for (size_t i = 0; i < marks.size(); ++i) marks[i]->SetActive(hero.GetRarity() == kRarities.at(i));
}
