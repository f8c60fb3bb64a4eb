/*
 * Runs the overlay of the star search: it types out the description of the star in view, lets an
 * element drift as the sky turns, and carries out the recruitment. SetAction() stores the action
 * and prepares the screen. RescueNow() starts the camera's flight, and after it the screen fades
 * to black and ClickCallBack() runs the stored action. OnFrame() only reads the angles of the sky
 * and the camera, which RescueTouchMove changes.
 */
#include "hero/recruit/rescue/RescueUI.h"

#include "city/screen/TopBar.h"
#include "core/AudioManager.h"
#include "core/OvrenEventManager.h"
#include "engine/render/Camera.h"
#include "gds/DrawHeroEffect.h"
#include "hero/recruit/rescue/RescueTouchMove.h"
#include "ui/text/LocalizationMgr.h"

BIND(RescueUI, detailUI, bgTxt, uipoint, nameTxt, detailTxt, moveUI, uiTween, RescueNow, PlayBtnSFXByName)

namespace {

constexpr double kFlightTime = 3;
constexpr float kLetterTime = 0.03f, kDriftForDegree = 10, kDriftBack = 0.05f;

void ShowWayBack(bool isShown) {
    if (const auto bar = TopBar::Current()) isShown ? bar->ShowBackButton() : bar->HideBackButton();
}

// Distance from 0 degrees in either direction: 350 gives 10, and 190 gives 170.
float Folded(float degrees) { return std::abs(std::remainder(degrees, 360.0f)); }

// Returns the length of the text in UTF-16 units.
int LengthOfUtf8(const std::string& text) {
    int length = 0;
    // Continuation bytes count 0, and a lead byte counts 1, or 2 for a four-byte character, which
    // needs a surrogate pair. So the two bytes of "é" give 1, and an emoji of four bytes gives 2.
    for (const unsigned char byte : text) length += byte >= 0xF0 ? 2 : (byte & 0xC0) != 0x80;
    return length;
}

}  // namespace

void RescueUI::SetAction(Delegate<void()> action) {
    rescueNow = std::move(action);
    ShowWayBack(false);
    uipoint->SetActive(true);
    StartRoutine(HideWhatIsBehind());
}

// Hides the model viewer, and a frame later the back button. The confirmation of the price may still be closing, and
// the window below it then shows the back button again; so the button has to be hidden after that.
Routine RescueUI::HideWhatIsBehind() {
    co_await NextFrame();
    OvrenEventManager::SendMessage(EventName::Disable_Model);
    co_await NextFrame();
    ShowWayBack(false);
}

void RescueUI::RescueNow() {
    // Both calls are due at the same moment, so the action doesn't wait for the fade, which takes
    // another second.
    CallAfter(kFlightTime, &RescueUI::PlayUITween);
    CallAfter(kFlightTime, &RescueUI::ClickCallBack);
    uipoint->SetActive(false);
    touch->SetCameraMove();
}

void RescueUI::PlayUITween() {
    uiTween->Owner().SetActive(true);
    Tweener::Tint(uiTween, Color{0, 0, 0, 1}, 1);
}

void RescueUI::ClickCallBack() {
    if (!rescueNow) return;
    ShowWayBack(true);
    // The action is emptied before it runs, so it runs at most once and may itself store a new
    // one.
    std::exchange(rescueNow, {})();
}

void RescueUI::PlayBtnSFXByName(std::string name) { AudioManager::PlaySfx(name); }

void RescueUI::Typing::Write(const Handle<Text>& field, const std::string& text) {
    // ShowDetails() can be called in each frame with the same star; without this check, the typing
    // would start over each time.
    if (std::exchange(written, text) == text) return;
    // The old animation has to end before the field is cleared, or it would go on writing the old
    // text.
    tween.Kill();
    field->SetText("");
    if (!text.empty())
        tween = Tweener::Type(field, text, kLetterTime * static_cast<float>(LengthOfUtf8(text))).SetRealTime();
}

Handle<UIRect> RescueUI::ShowDetails(const Ovren::GDS::DrawHeroEffect& star) {
    // Types count from 1, the panels from 0; at() throws for a type without a panel.
    const auto panel = detailUI.at(star.GetEffectDesType() - 1);
    for (const auto& other : detailUI) other->Owner().SetActive(other == panel);
    bgTxt->SetActive(true);
    detailStr.Write(detailTxt, Word(star.GetDes()));
    nameStr.Write(nameTxt, Word(star.GetName()));
    return panel;
}

void RescueUI::HideDetails() {
    for (const auto& panel : detailUI) panel->Owner().SetActive(false);
    bgTxt->SetActive(false);
    // Also resets the remembered text, so that the same star is typed out again when it comes back
    // into view.
    detailStr.Write(detailTxt, "");
    nameStr.Write(nameTxt, "");
}

void RescueUI::OnFrame() {
    if (!touch) return;
    const Vector2 view{Folded(touch->bg->Angles().y), Folded(touch->cam->Owner().Angles().x)};
    // The goal follows the change of the angles since the last frame: half a degree gives 5 before
    // the limit is applied. As long as neither earlier angle exceeds blockMin, the old goal just
    // fades.
    if (last_.x > blockMin || last_.y > blockMin)
        move_ = glm::clamp((view - last_) * kDriftForDegree, -blockMax, blockMax);
    last_ = view;
    // Limited to 1, so that a long frame can't carry the interpolation past its goal.
    const float seconds = std::min(1.0f, Clock::DeltaTime());
    Vector2 place = moveUI->AnchoredPosition();
    for (const int axis : {0, 1}) {
        float& goal = move_[axis];
        // Below the goal's size, the element approaches it gradually: from 2 towards 5 in 0.02
        // seconds, it reaches 2.06. Beyond that size, it is set close to the goal, slightly nearer
        // to 0.
        place[axis] = std::abs(place[axis]) <= std::abs(goal) ? std::lerp(place[axis], goal, seconds)
                                                              : std::lerp(goal, 0.0f, seconds * kDriftBack);
        // The clamp makes the goal end at exactly 0 instead of swinging around it: 1 becomes 0.95,
        // and 0.03 becomes 0.
        goal -= std::clamp(goal, -kDriftBack, kDriftBack);
    }
    moveUI->SetAnchoredPosition(place);
}
