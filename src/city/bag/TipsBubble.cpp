/*
 * Shows a request as a bubble that grows out of the tapped point. Opening and refreshing both lead
 * to RefreshData, which fills the rows, has the tip placed by PointAt, and then starts the
 * animation. The rows come first because the tip's size depends on them.
 */
#include "city/bag/TipsBubble.h"

#include "core/AudioManager.h"
#include "ui/windows/UIManager.h"

BIND(TipsBubble)

static constexpr float kPopInTime = 0.2f;

void TipsBubble::Show(std::string_view uiName, const Ref<ShowItemTipsEntity>& request) {
    if (UIManager::GetCurrentUIName() == uiName)
        Cast<TipsBubble>(UIManager::GetCurrentUI())->RefreshData({request});
    else
        UIManager::OpenMenuUI(uiName, {request});
}

void TipsBubble::InitUIData(const Values& parameters) {
    // Must be set before RefreshData, whose animation starts from this point.
    mousePosition = uiFromLocalPosition;
    RefreshData(parameters);
}

void TipsBubble::RefreshData(const Values& parameters) {
    const auto request = parameters[0].As<Ref<ShowItemTipsEntity>>();
    AudioManager::PlaySfx(AudioManager::TipsOpenSound);
    popIn_.Complete();  // ends the tip's pop-up animation, because the tip is measured next
    clickEvent = request->clickEvent;
    heightShare = request->BackGroundSizeFix;
    ShowRows(*request);
    PointAt(request->position, request->sizeDelta, request->direction == TipsDirection::Horizontal);
    PlayAnimation();
}

void TipsBubble::PlayAnimation() {
    // PointAt has just put the tip at its final place, so this is read before the tip jumps to the
    // tap.
    const Vector3 place = Owner().Position();
    Owner().SetLocalScale(Vector3(0));
    Owner().SetPosition(mousePosition);
    popIn_ =
        TweenSequence().Then(Tweener::Scale(&Owner(), 1, kPopInTime)).With(Tweener::Move(&Owner(), place, kPopInTime));
}

void TipsBubble::OnPointerUp(const PointerEvent& event) {
    // Stored before ClickThrough, because the button pressed there may refresh this tip, which
    // then pops out of the new point.
    mousePosition = Vector3(event.position, 0);
    if (ClickThrough(event.position)) return;
    AudioManager::PlaySfx(AudioManager::TipsCloseSound);
    CloseImmediate(true);
}
