/*
 * Shows one button for hostile marches and one for the others, each with a countdown to the next
 * arrival, and a glow during a threat. Change_RaderData leads to radarStateUI, which decides what
 * is visible and whether the alarm sounds. The time listener calls OvrenUpdate, which only
 * refreshes the countdowns. OnCreate makes both registrations and OnDestroy undoes them.
 */
#include "world/features/RadarWarning.h"

#include "core/AudioManager.h"
#include "core/OvrenEventManager.h"
#include "core/OvrenUtils.h"
#include "engine/canvas/CanvasGroup.h"
#include "engine/motion/Tweener.h"
#include "engine/text/Text.h"
#include "msg/rader.h"
#include "net/ModelManager.h"
#include "ui/windows/HasWindow.h"
#include "ui/windows/UIManager.h"
#include "world/features/RaderModel.h"

BIND(RadarWarning, AttackWarnButton, ReinforceButton, attackTime, reinforceTime, AttackEffectMask, OpenRadarUI)

namespace {

constexpr std::string_view kAlarm = "Karnvelde_UI_00018";
constexpr float kFaintest = 0.35f, kGlowTime = 1.2f;

// When the next of them is there; nothing when none comes.
std::optional<int64_t> NextArrival(bool isHostile) {
    std::optional<int64_t> next;
    // INT64_MAX stands in until the first match, so arrivals at 1000 and 940 give 940.
    for (const auto& [id, march] : Model<RaderModel>()->GetRadarModelData())
        if (RaderModel::IsHostile(*march) == isHostile)
            next = std::min(next.value_or(INT64_MAX), RaderModel::ArrivalOf(*march));
    return next;
}

void ShowTime(const Handle<Text>& text, bool isHostile) {
    const auto next = NextArrival(isHostile);
    const int64_t left = next ? *next - OvrenUtils::GetCurrentSeverTime() : 0;
    // A march can stay listed after its arrival time, so a negative rest is shown as zero.
    text->SetText(OvrenUtils::GetHoursString(static_cast<int>(std::max<int64_t>(0, left)), /*showZero=*/true));
}

}  // namespace

void RadarWarning::OnCreate() {
    OvrenEventManager::RegisterMessage(EventName::Change_RaderData, this, &RadarWarning::radarStateUI);
    Tweener::Fade(AttackEffectMask->GetComponent<CanvasGroup>(), kFaintest, kGlowTime)
        .SetEase(Ease::InOutSine)
        .SetLoops(-1, LoopKind::Yoyo);
    // An empty value means no new march: marches already on the radar are shown, but an existing
    // silence is kept.
    radarStateUI(Value());
    OvrenTimeManager::Instance()->AddListener(this);
}

void RadarWarning::OnDestroy() {
    OvrenEventManager::UnRegisterMessage(EventName::Change_RaderData, this, &RadarWarning::radarStateUI);
    if (const auto time = OvrenTimeManager::Instance()) time->RemoveListener(this);
}

void RadarWarning::radarStateUI(const Value& isNew) {
    const auto radar = Model<RaderModel>();
    // Has to come before mayWarn is computed, so that a new march ends the silence within this
    // same call.
    if (radar && isNew) radar->SetIsIgnore(false);
    const bool mayWarn = radar && !radar->GetIsIgnore(), isAttacked = mayWarn && NextArrival(true);
    // Must be read before SetActive, since the button itself is the record of whether a threat was
    // already shown.
    const bool wasAttacked = AttackWarnButton->IsActive();
    AttackWarnButton->SetActive(isAttacked);
    AttackEffectMask->SetActive(isAttacked);
    ReinforceButton->SetActive(mayWarn && NextArrival(false));
    // Sounds when a threat begins to show, or again when a march is announced during one. A mere
    // removal doesn't repeat it.
    if (isAttacked && (!wasAttacked || isNew)) AudioManager::PlaySfx(kAlarm);
    // Fills the countdowns at once, so that a button that has just appeared doesn't show an old
    // time until the next tick.
    OvrenUpdate(0);
}

void RadarWarning::OvrenUpdate(float) {
    if (AttackWarnButton->IsActive()) ShowTime(attackTime, true);
    if (ReinforceButton->IsActive()) ShowTime(reinforceTime, false);
}

void RadarWarning::OpenRadarUI() {
    if (HasWindow(UIName::UI_Radar)) return void(UIManager::OpenMenuUI(UIName::UI_Radar));
    // If HasWindow denies the radar window, a threat leads to the buffs instead; with
    // reinforcements alone, the tap does nothing.
    if (AttackWarnButton->IsActive()) UIManager::OpenMenuUI(UIName::UI_CityBuff);  // there are shields
}
