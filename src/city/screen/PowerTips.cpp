#include "city/screen/PowerTips.h"

#include "content/AssetManager.h"
#include "core/AudioManager.h"
#include "core/OvrenEventManager.h"
#include "core/OvrenUtils.h"
#include "engine/motion/TweenAnimation.h"
#include "engine/render/ParticleSystem.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

BIND(PowerTips, tween, psArray, powerTips, powerTxt, PlayStartTween, StartTweenComplete, ExitTweenComplete)

static constexpr float kCountTime = 0.5f;
// Seconds before the gained power is shown. If a great moment celebrates its reason, its window opens within this time.
static constexpr float kTipDelay = 0.3f;
static constexpr double kWindowCheck = 0.1;  // seconds between two checks whether a window has opened
static constexpr float kSoundDelay = 0.4f;  // seconds; the sound of the new building or hero comes first
// Volume of the sound. That of the building or hero tells the news, and this one only adds to it.
static constexpr float kSoundVolume = 0.5f;

void PowerTips::PlayStartTween(int64_t val) {
    // If the player gains more power while the notice is waiting, a single notice shows the sum.
    powerVal = IsCallPending(&PowerTips::Start) ? powerVal + val : val;
    CancelCall(&PowerTips::Start);
    CallAfter(kTipDelay, &PowerTips::Start);
}

void PowerTips::Start() {
    // The notice waits for the main screen: it would cover a window's title or whatever a great moment shows.
    if (!UIManager::CurrentUI() || UIManager::IsShowingRewards()) return CallAfter(kTipDelay, &PowerTips::Start);
    mScoreSequence.Kill();
    for (const auto& animation : tween->Owner().GetComponentsInChildren<TweenAnimation>(true)) animation->Pause();
    powerTips->SetText(Word("Tips.PowerPlus"));
    ShowCount(0);
    tween->RestartById("1");
    CallAfter(kSoundDelay, &PowerTips::PlaySound);
    CallEvery(kWindowCheck, &PowerTips::StepAside);
}

// If a window opens over the main screen, hides the notice until the window is closed.
void PowerTips::StepAside() {
    if (UIManager::CurrentUI()) return;
    CancelCall(&PowerTips::StepAside);
    CancelCall(&PowerTips::PlaySound);
    mScoreSequence.Kill();
    for (const auto& animation : tween->Owner().GetComponentsInChildren<TweenAnimation>(true)) animation->Pause();
    Owner().GetComponent<CanvasGroup>()->SetAlpha(0);
    CallAfter(kTipDelay, &PowerTips::Start);
}

void PowerTips::PlaySound() {
    AudioManager::PlayFXSound({.soundName = AudioManager::UpgradePowerSound,
                               .soundPath = AssetManager::SFX_Sound_Path,
                               .volume = kSoundVolume,
                               .wearsOff = true});
}

void PowerTips::StartTweenComplete() {
    for (const auto& sparks : psArray) sparks->Play();
    OvrenEventManager::SendMessage(EventName::ChangePower);
    mScoreSequence = Tweener::Count(0, static_cast<double>(powerVal), kCountTime, this, &PowerTips::ShowCount)
                         .OnComplete(this, &PowerTips::PlayExitTween);
}

void PowerTips::PlayExitTween() { tween->RestartById("2"); }
void PowerTips::ExitTweenComplete() {
    CancelCall(&PowerTips::StepAside);
    powerTxt->SetText("");
}

void PowerTips::ShowCount(double count) { powerTxt->SetText(OvrenUtils::GetStrForNumber(static_cast<int64_t>(count))); }
