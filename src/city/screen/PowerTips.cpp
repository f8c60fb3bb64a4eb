#include "city/screen/PowerTips.h"

#include "core/AudioManager.h"
#include "core/OvrenEventManager.h"
#include "core/OvrenUtils.h"
#include "engine/canvas/CanvasGroup.h"
#include "engine/text/Text.h"
#include "ui/text/LocalizationMgr.h"

BIND(PowerTips, group, powerTips, powerTxt, PlayStartTween)
TEMPLATES(PowerTips, "BattlePower")

namespace {
constexpr float kFadeTime = 0.3f, kCountTime = 0.5f, kRestTime = 0.8f;
}

void PowerTips::PlayStartTween(int64_t val) {
    mScoreSequence.Kill();
    powerTips->SetText(LocalizationMgr::GetTextForKey("Tips.PowerPlus"));
    powerTxt->SetText("");
    group->SetAlpha(0);
    AudioManager::PlaySfx(AudioManager::UpgradePowerSound);
    mScoreSequence = TweenSequence();
    mScoreSequence.Then(Tweener::Fade(group, 1, kFadeTime))
        .ThenCall(this, &PowerTips::StartTweenComplete)
        .Then(Tweener::Count(0, static_cast<double>(val), kCountTime, this, &PowerTips::ShowCount))
        .ThenWait(kRestTime)
        .Then(Tweener::Fade(group, 0, kFadeTime));
}

void PowerTips::StartTweenComplete() { OvrenEventManager::SendMessage(EventName::ChangePower); }

void PowerTips::ShowCount(double count) {
    powerTxt->SetText("+" + OvrenUtils::GetStrForNumber(static_cast<int64_t>(count)));
}
