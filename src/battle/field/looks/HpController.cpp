#include "battle/field/looks/HpController.h"

#include "battle/field/looks/BloodImage.h"
#include "content/AssetManager.h"
#include "engine/render/Camera.h"

BIND(HpController, canvasGroup, hpImage, hpSlider, blood, hpBg, hpShadow, shieldImage, shieldBg, frame, face)

namespace {

// Seconds: the fading of the bar; the time for which lost health stays visible in a darker colour; the time in which
// the darker part then shrinks.
constexpr float kBarHides = 0.2f, kShadowWaits = 1, kShadowFalls = 0.2f;
constexpr Vector2 kBarFrame{0.25f, 0.24f};
constexpr float kFaceSize = 1.6f;  // size of the hero's picture beside the bar
// Share of the health below which a hero's picture is shown. Above it, the picture would only cover the fight.
constexpr float kInNeed = 0.5f;
// Distance to the camera from which on a bar has its full size, in world units. A nearer one is smaller, down to
// kSmallest, so that it doesn't cover the faces behind it.
constexpr float kFullSizeFrom = 34, kSmallest = 0.62f;

}  // namespace

void HpController::OnCreate() {
    fullSize_ = Owner().LocalScale();
    for (const auto& part : {shieldBg, shieldImage, hpImage})
        if (part) part->Owner().SetActive(false);
}

void HpController::SetSizeAndPos(Vector2 size, Vector3 pos, int maxCount) {
    const auto place = [&](const Component& part, Vector2 partSize) {
        part.Owner().Rect()->SetSize(partSize);
        part.Owner().SetLocalPosition(pos);
    };
    place(*hpBg, size + kBarFrame);
    place(*hpShadow, size);
    place(*hpSlider, size);
    place(*shieldBg, size);
    place(*shieldImage, size);
    hpSlider->SetMax(maxCount);
    hpSlider->SetValue(maxCount);
    blood->RefreshUV();
    SetHpImage("xuetiao_02");
}

void HpController::SetHpImage(const std::string& imgName) {
    blood->SetPattern(imgName + (hpSlider->Max() > 1 ? "_3" : "_4"));
    hpShadow->SetSprite(
        AssetManager::Instance()->LoadSpriteFromAtlas(imgName + "_dark2", AssetManager::Atlas_BattleCommon));
}

void HpController::ShowFace(const Ref<Sprite>& picture) {
    const Vector3 half((hpBg->Owner().Rect()->Size().x + kFaceSize) / 2, 0, 0);
    frame->Rect()->SetSize(Vector2(kFaceSize));
    frame->SetLocalPosition(hpBg->Owner().LocalPosition() - half);
    face->SetSprite(picture);
    RefreshFace();
}

void HpController::RefreshFace() { frame->SetActive(face->GetSprite() && hpSlider->Fraction() < kInNeed); }

// ---- The values that the bar shows ----

void HpController::UpdateHpVal(float val, bool isShield) {
    ShowShield(isShield);
    if (isShield) return shieldImage->SetFillAmount(val);
    hpSlider->SetValue(hpSlider->Max() * val);
    RefreshFace();
    CancelCall(&HpController::ShowTween);
    if (std::abs(val - 1) < 0.001f)
        SetShadow(1, 1);
    else if (val > 0)
        CallAfter(kShadowWaits, &HpController::ShowTween);
    else
        SetShadow(0, 1);
}

void HpController::UpdateHpOnlyValue(float val) {
    CancelCall(&HpController::ShowTween);
    hpSlider->SetValue(hpSlider->Max() * val);
    RefreshFace();
    SetShadow(val, val);
}

void HpController::ShowShield(bool isShown) {
    shieldImage->Owner().SetActive(isShown);
    shieldBg->Owner().SetActive(isShown);
}

void HpController::SetShadow(float fill, float last) {
    hpShadow->SetFillAmount(fill);
    lastValue = last;
}

void HpController::ShowTween() {
    Tweener::Count(lastValue * 1000, hpSlider->Fraction() * 1000, kShadowFalls, this, &HpController::MoveShadow);
}

void HpController::MoveShadow(double thousandths) {
    const auto fill = static_cast<float>(std::floor(thousandths) / 1000);
    hpSlider->GetValue() > 0 ? SetShadow(fill, fill) : SetShadow(0, 1);
}

// ---- Showing and hiding the bar ----

void HpController::ShowHP() {
    if (!canvasGroup) return;
    canvasGroup->SetAlpha(1);
    Owner().SetActive(true);
    FaceCamera();  // its unit may have turned while the bar was hidden
}

void HpController::PlayHideTween() {
    if (!canvasGroup) return;
    tween.Kill();
    tween = Tweener::Fade(canvasGroup, 0, kBarHides);
    tween.OnComplete(this, [this] { Owner().SetActive(false); });
}

void HpController::StopHideTween() {
    std::exchange(tween, {}).Kill();
    ShowHP();
}

void HpController::HideAll() {
    for (SceneObject* part : Owner().Children()) part->SetActive(false);
    Owner().SetActive(false);
}

void HpController::OnLateFrame() { FaceCamera(); }

void HpController::FaceCamera() {
    const auto camera = Camera::Main();
    if (!camera) return;
    if (Owner().Rotation() != camera->Owner().Rotation()) Owner().SetRotation(camera->Owner().Rotation());
    const float distance = glm::distance(Owner().Position(), camera->Owner().Position());
    Owner().SetLocalScale(fullSize_ * std::clamp(distance / kFullSizeFrom, kSmallest, 1.f));
}
