/*
 * Switches between the pages of a cover that lies over a change of scene. PlayStartAnimation shows
 * the centre page with its tips, ChangeOpeningBg puts the opening page in its place, and
 * PlayEndAnimation hides the whole object.
 */
#include "ui/TransitionalControl.h"

#include "ui/Tips.h"
#include "ui/UISounds.h"

BIND(TransitionalControl, center, opening, chrysanthemum, tips)

void TransitionalControl::PlayStartAnimation(Delegate<void()> covered, const std::string& name) {
    // Has to be set before PlaySound, which chooses by it.
    sceneName = name;
    ShowCenter();
    PlaySound();
    tips->ShowTips();
    // Called last and without a wait, when the cover is already active.
    covered();
}

void TransitionalControl::PlayEndAnimation() { HideCenter(); }

void TransitionalControl::ShowCenter() {
    Owner().SetActive(true);
    opening->SetActive(false);
    center->SetActive(true);
    chrysanthemum->SetActive(true);
    tips->Owner().SetActive(true);
}

void TransitionalControl::HideCenter() { Owner().SetActive(false); }

void TransitionalControl::ChangeOpeningBg() {
    center->SetActive(false);
    tips->Owner().SetActive(false);
    opening->SetActive(true);
}

void TransitionalControl::PlaySound() {
    if (sceneName == "MainPlain") UISounds::Play("Karnvelde_UI_00014");
    if (sceneName == "WorldMap") UISounds::Play("Karnvelde_UI_00013");
}
