/*
 * Runs the head of the window: it picks the rally or garrison variant, hands it the data, and
 * counts the current phase down. marchType has to be set before ShowInfo, which chooses the
 * variant by it and then registers for time updates. From then on UpdateCount refreshes that
 * variant, and OvrenUpdate reads the group from it.
 */
#include "alliance/war/rally/AssemblyOperate.h"

#include "alliance/war/rally/RallyTarget.h"
#include "core/OvrenEventManager.h"
#include "core/OvrenUtils.h"
#include "rules/MapRules.h"
#include "ui/windows/UIManager.h"

BIND(AssemblyOperate, destinationText, desTipsText, distanceText, leaderText, leaderTitle, positionText, positionTitle,
     playerCountText, playerCountTitle, soldierCountText, soldierCountTitle, attributeTitle, timeText, sliderTimeText,
     timeSlider, timerGo, tipsGo, shareButton, disbandButton, speedUpButton)

void AssemblyOperate::ShowInfo(const Ref<Msg::RallyBaseInfo>& rallyInfo, const Marches& marchs) {
    if (!rallyInfo) return;
    if (IsGarrison())
        Operate = std::make_unique<GarrisonInfoOperate>(*this);
    else
        Operate = std::make_unique<RallyInfoOperate>(*this);
    tipsGo->SetActive(IsGarrison() && rallyInfo->toType != MapRules::City);
    if (const auto name = RallyTarget::NameOf(*rallyInfo)) destinationText->SetText(*name);
    // Operate has to be stored before Init runs, since a garrison's Init calls back into
    // OvrenUpdate, which reads Operate->rallyInfo.
    Operate->Init(rallyInfo, marchs);
    OvrenTimeManager::Instance()->AddListener(this);
}

void AssemblyOperate::UpdateCount(const Ref<Msg::RallyBaseInfo>& rallyInfo, const Marches& marchs) {
    Operate ? Operate->UpdateCount(rallyInfo, marchs) : ShowInfo(rallyInfo, marchs);
}

bool AssemblyOperate::IsViewerAmong(const Marches& marchs) const {
    return std::ranges::any_of(marchs, [this](const auto& march) { return march->uid == selfPlayerId; });
}

void AssemblyOperate::OvrenUpdate(float) {
    if (!timerGo->IsActive() || totalTime <= 0) return;
    const Msg::RallyBaseInfo& group = *Operate->rallyInfo;
    const auto remaining = static_cast<int>(group.endTime - OvrenUtils::GetCurrentSeverTime());
    for (const auto& text : {timeText, sliderTimeText})
        text->SetText(OvrenUtils::GetHoursString(std::max(remaining, 0)));
    // With totalTime 300, endTime 1300 and a server time of 1100, 200 seconds remain and the
    // slider stands at 100.
    timeSlider->SetValue(totalTime - remaining);
    // At exactly 0 the timer still shows zero; the phase counts as over one second later.
    if (remaining >= 0) return;
    if (group.State == AssemblyBaseOperate::kMarching) return UIManager::CloseAllUi();
    OvrenEventManager::SendMessage(EventName::MarchRally_NeedUpdate);
}
