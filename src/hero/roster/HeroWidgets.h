#pragma once
#include "hero/roster/HeroData.h"

namespace Ovren::GDS {
class HeroColourItem;
}

// Functions that several windows and widgets of heroes use.

void ShowPiece(const Ovren::GDS::HeroColourItem& piece, const Handle<Image>& icon, const Handle<Image>& frame);

// Creates a hidden copy of a picture, which can fly over all windows. It is destroyed after a few seconds.
Handle<SceneObject> LiftPicture(const Image& picture);

// Shows a tip beside an element with an AttributeTipsMask. It says which level the hero can reach with the next
// quality.
void ExplainLevelCap(const HeroData& hero, const SceneObject& element);

// Opens a tip from the table of tips beside an element, or moves the open tip to it. Closes the tip if it already
// points to the element. Does nothing if `tipId` is 0.
void OpenAttributeTips(int tipId, const SceneObject& anchor);

// Shows the first `count` stars or other marks.
template <class Mark>
void ShowFirst(const std::vector<Handle<Mark>>& marks, int count) {
    for (const auto& mark : marks) mark->Owner().SetActive(count-- > 0);
}

// Shows the marks for the steps within the hero's quality. Without a hero, all are hidden.
inline void ShowQualitySteps(const std::vector<Handle<Image>>& marks, const HeroData* hero) {
    ShowFirst(marks, hero ? hero->GetHeroQulityCurShowLevel() : 0);
    if (hero)
        for (const auto& mark : marks) mark->SetSprite(hero->GetHeroQulityLevelIcon());
}

// Shows one of three marks: for an epic, a legendary or a rare hero, in this order.
inline void ShowRarityMarks(const std::vector<Handle<SceneObject>>& marks, const HeroData& hero) {
    constexpr std::array kRarities{4, 5, 3};
    for (size_t i = 0; i < marks.size(); ++i) marks[i]->SetActive(hero.GetRarity() == kRarities.at(i));
}
