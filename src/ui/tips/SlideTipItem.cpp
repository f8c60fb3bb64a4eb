/*
 * Runs the life of a pooled notice: OnEnter plays its tweens forwards and starts a timer, OnLeave
 * plays them backwards, and the end of a tween then returns the object to its source. The flag
 * returnObject tells the two directions apart. The source must be set before the notice leaves,
 * because OnTweenCancle uses it unchecked.
 */
#include "ui/tips/SlideTipItem.h"

#include "content/AssetManager.h"
#include "engine/motion/TweenAnimation.h"
#include "ui/widgets/CellSource.h"
#include "ui/widgets/FillCells.h"

BIND(SlideTipItem, titleText, desText, bgImage, iconImage, bgImages, headImages, li_find, TweenAnimations, OnTweenEnd)

namespace {

constexpr double kSecondsShown = 10;

// An index past the end leaves the objects as they are, while a negative one hides them all.
void ShowOnly(const std::vector<Handle<SceneObject>>& objects, int index) {
    if (index >= static_cast<int>(objects.size())) return;
    for (int i = 0; const auto& object : objects) object->SetActive(i++ == index);
}

}  // namespace

void SlideTipItem::SetTitle(const std::string& title, const std::string& des) {
    titleText->SetText(title);
    SetDes(des);
}

void SlideTipItem::SetTitle(const std::string& title, Color color) {
    titleText->SetText(title);
    titleText->SetColor(color);
}

void SlideTipItem::SetDes(const std::string& des) { desText->SetText(des); }

void SlideTipItem::SetBgImage(const std::string& ico, const std::string& path) {
    bgImage->SetSprite(AssetManager::Instance()->LoadSpriteFromAtlas(ico, path));
}

void SlideTipItem::SetSlideIcon(const std::string& ico, const std::string& path) {
    iconImage->SetSprite(AssetManager::Instance()->LoadSpriteFromAtlas(ico, path));
}

void SlideTipItem::SetBgImageByIndex(int index) { ShowOnly(bgImages, index); }
void SlideTipItem::SetheadImageByIndex(int index) { ShowOnly(headImages, index); }

void SlideTipItem::ShowFinds(const Values& items) { FillCells(li_find, items); }

// ---- Entering and leaving ----

void SlideTipItem::OnEnter() {
    // The notice may come from the pool, so the finds of its previous use are cleared here. An
    // override that shows finds must therefore call ShowFinds after OnEnter.
    ShowFinds({});
    returnObject = false;
    for (const auto& tween : TweenAnimations) tween->Restart();
    CancelCall(&SlideTipItem::AutoHide);
    CallAfter(kSecondsShown, &SlideTipItem::AutoHide);
}

void SlideTipItem::OnLeave() {
    CancelCall(&SlideTipItem::AutoHide);
    returnObject = true;
    for (const auto& tween : TweenAnimations) tween->PlayBackwards();
}

void SlideTipItem::OnTweenEnd() {
    // The tweens also end after sliding in; the flag is false then, and the notice stays.
    if (returnObject) OnTweenCancle();
}

void SlideTipItem::OnTweenCancle() {
    CancelCall(&SlideTipItem::AutoHide);
    source->Return(&Owner());
}
