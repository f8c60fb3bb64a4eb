/*
 * Puts a soldier on a platform in UIManager's world model when Display_Model arrives and takes him
 * away on Destory_Model. In between, the frame and the finger change the same angle, direction_,
 * and both go through Turn, which writes it to the model. A drag also holds back the turning by
 * itself for a while.
 */
#include "troops/TroopView.h"

#include "content/AssetManager.h"
#include "core/AudioManager.h"
#include "core/OvrenEventManager.h"
#include "core/OvrenUtils.h"
#include "engine/content/Template.h"
#include "gds/Army.h"
#include "ui/UIManager.h"

BIND(TroopView)

namespace {

// The minus makes him follow the finger: 100 pixels to the right change his direction by -40
// degrees.
constexpr float kDegreesInASecond = 14, kDegreesByPixel = -0.4f;
constexpr double kPause = 1.5;            // seconds
constexpr float kFirst = -25, kTilt = 9;  // degrees: he looks past the player, who sees him a little from above

// The same for all, so that one sees who is taller.
constexpr Vector3 kCamera{0, 1.2f, -10};
constexpr float kFieldOfView = 21;
constexpr int kSize = 2;

}  // namespace

void TroopView::OnCreate() {
    OvrenEventManager::RegisterMessage(EventName::Display_Model, this, &TroopView::DisplayModel);
    OvrenEventManager::RegisterMessage(EventName::Destory_Model, this, &TroopView::DestroyModel);
}

void TroopView::OnDestroy() {
    OvrenEventManager::UnRegisterMessage(EventName::Display_Model, this, &TroopView::DisplayModel);
    OvrenEventManager::UnRegisterMessage(EventName::Destory_Model, this, &TroopView::DestroyModel);
    DestroyModel();
}

void TroopView::DisplayModel(const Value& unit) {
    using Army = Ref<Ovren::GDS::Army>;
    if (!unit.Is<Army>()) return;
    shown_ = ModelShowParameterManager::Instance()->GetDataByID(unit.As<Army>()->GetModelID());
    if (!shown_) return;
    UIManager::ShowWorldModel(shown_->GetModel(), AssetManager::Lanceguard_Model_Path, kSize);
    UIManager::ResetModelCamera(kCamera.x, kCamera.y, kCamera.z, kFieldOfView);
    const auto platform =
        AssetManager::Instance()->LoadPrefab(shown_->GetModelShowPlatform(), AssetManager::Platform_Model_Path);
    // The platform becomes a child of the model, so it turns and tilts with him.
    if (platform) platform->Instantiate(UIManager::GetWorldModelObject());
    direction_ = kFirst;
    // Adds nothing, but puts the starting direction and the tilt on the new model at once.
    Turn(0);
    // The row gives the delay in milliseconds: 1500 becomes 1.5 seconds.
    CallAfter(shown_->GetInterDelay() / 1000.0, &TroopView::PlaySFXSound);
}

void TroopView::DestroyModel() {
    // Has to be cancelled before the row goes, because PlaySFXSound uses shown_ without a check.
    CancelCall(&TroopView::PlaySFXSound);
    shown_ = nullptr;
    if (UIManager::Instance()) UIManager::DestroyWorldModel();
}

void TroopView::PlaySFXSound() {
    const std::string& sound = shown_->GetInterMusic();
    // An empty name and "NA", in capitals or not, both mean that this model has no sound.
    if (!sound.empty() && OvrenUtils::ToUpper(sound) != "NA") AudioManager::PlaySfx(sound);
}

void TroopView::Turn(float degrees) {
    direction_ += degrees;
    // The right factor acts first: he turns about his own upright axis and is then tilted, so the
    // tilt stays towards the viewer whichever way he looks.
    if (const auto model = UIManager::GetWorldModelObject())
        model->SetLocalRotation(FromAngles({kTilt, 0, 0}) * FromAngles({0, direction_, 0}));
}

void TroopView::OnFrame() {
    if (Clock::GameTime() >= turnsAgain_) Turn(kDegreesInASecond * static_cast<float>(Clock::DeltaTime()));
}

void TroopView::OnDrag(const PointerEvent& event) {
    Turn(event.delta.x * kDegreesByPixel);
    // Each movement sets the time anew, so the pause counts from the last one: a drag at 10
    // seconds lets him turn again at 11.5.
    turnsAgain_ = Clock::GameTime() + kPause;
}
