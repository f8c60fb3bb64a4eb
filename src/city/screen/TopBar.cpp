#include "city/screen/TopBar.h"

#include "city/screen/ResourceModel.h"
#include "core/OvrenUtils.h"
#include "gds/ServerConfig.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/tips/AttributeDescTips.h"
#include "ui/windows/UIManager.h"

BIND(TopBar, backBtn, resourcesGo, resourcesIcon, resourcesText, R3, R4, OnClickResource, OpenShopInfo, ToggleR1,
     ToggleR2, ToggleR3, ToggleR4)

namespace {

constexpr float kIconPulseStep = 0.2f;  // seconds for each step of a resource icon's pulse: wait, grow, shrink
constexpr float kIconPulseSize = 1.2f;
constexpr double kFlight = 2;  // seconds that collected resources need to the bar

}  // namespace

void TopBar::OnCreate() {
    current_ = this;
    shown = current_;
    OvrenEventManager::RegisterMessage(EventName::RefreshResourceButton, this, &TopBar::IsShow);
    OvrenEventManager::RegisterMessage(EventName::Play_ResIconTween, this, &TopBar::StartPlayResIcon);
    OvrenEventManager::RegisterMessage(EventName::RefreshLanguageData, this, &TopBar::ChangeLanguage);
}

void TopBar::InitUIData(const Values&) {
    IsShow();
    ShowAmounts();
    if (const auto resources = Model<ResourceModel>()) resources->RegisterDataNotify({this, &TopBar::ShowAmounts});
}

void TopBar::IsShow() {
    const std::vector<int32_t>& levels = ServerConfigManager::Instance()->GetResOpenLevel();
    const int level = GetShipLevel();
    if (levels.size() > 4 && level >= levels[4]) R4->SetActive(true);
    if (levels.size() > 4 && level >= levels[3]) R3->SetActive(true);
    InitTopPosition();
}

void TopBar::InitTopPosition() {
    if (resourcesGo) Layout::Rebuild(*resourcesGo);
    UIManager& manager = *UIManager::Instance();
    Vector3* const places[] = {&manager.MoneyPosition, &manager.MetalPosition, &manager.EnergyPosition,
                               &manager.AdamantiumPosition, &manager.PsychicPosition};
    for (size_t i = 0; i < std::min(resourcesIcon.size(), std::size(places)); ++i)
        *places[i] = resourcesIcon[i]->Owner().Position();
}

// ---- The back button ----

void TopBar::SetActive(const Handle<Button>& button, bool isActive) {
    if (button) button->Owner().SetActive(isActive);
}

void TopBar::SetBackBtnClick(bool isClick) { backBtn->SetInteractable(isClick); }

// The bar stays open while the windows are recreated in the new language, so it updates its own text.
void TopBar::ChangeLanguage() {
    if (backBtn) backBtn->GetComponentInChildren<Text>(true)->SetText(LocalizationMgr::GetTextForKey("Btn.Back"));
}

void TopBar::SetBackAction(Delegate<void()> action) {
    if (!backBtn) return;
    backBtn->onClick.Clear();
    backBtn->onClick.Add(std::move(action));
    for (BoundCall& call : backBtn->click) call.isOn = false;
}

void TopBar::RestoreBackAction() {
    if (!backBtn) return;
    backBtn->onClick.Clear();
    for (BoundCall& call : backBtn->click) call.isOn = true;
}

// ---- The player's resources ----

void TopBar::ShowResources() {
    if (resourcesGo) resourcesGo->SetActive(true);
}
void TopBar::HideResources() {
    if (resourcesGo) resourcesGo->SetActive(false);
}

void TopBar::ShowAmounts() {
    const auto resources = Model<ResourceModel>();
    if (!resources || !resources->HasResources()) return;
    // The first text shows the diamonds. The resources follow in the order of their ids.
    for (size_t i = 0; i < resourcesText.size(); ++i)
        resourcesText[i]->SetText(OvrenUtils::GetSymbolForNumber(
            i == 0 ? int64_t{resources->GameMoney} : resources->GetResourceForType(static_cast<int>(i))));
}

void TopBar::OnClickResource() {
    if (UIManager::GetCurrentUIName() != UIName::UI_ResourceView) UIManager::OpenMenuUI(UIName::UI_ResourceView);
}
void TopBar::OpenShopInfo() { UIManager::OpenMenuUI(UIName::UI_Shop); }
void TopBar::UseResitem(const Values& parameters) { UIManager::OpenMenuUI(UIName::UI_UseResItem_win, parameters); }

void TopBar::ToggleR1() { UseResitem({ResourceDetailsType::Metal}); }
void TopBar::ToggleR2() { UseResitem({ResourceDetailsType::Fule}); }
void TopBar::ToggleR3() { UseResitem({ResourceDetailsType::Gold}); }
void TopBar::ToggleR4() { UseResitem({ResourceDetailsType::Plasma}); }

// ---- Pulses of a resource's icon: [index of the resource, number of icons that fly there, amount] ----

void TopBar::StartPlayResIcon(const Value& flight) {
    if (!flight.Is<Values>()) return;
    receivesUntil_ = Clock::GameTime() + kFlight;
    const auto values = flight.As<Values>();
    const auto icon = values[0].As<size_t>();
    const int pulses = values[1].As<int>();
    if (icon >= resourcesIcon.size() || pulses < 2) return;
    const Handle object(&resourcesIcon[icon]->Owner());
    TweenSequence()
        .ThenWait(kIconPulseStep)
        .Then(Tweener::Scale(object, kIconPulseSize, kIconPulseStep).SetEase(Ease::Linear))
        .Then(Tweener::Scale(object, 1, kIconPulseStep).SetEase(Ease::Linear))
        .SetLoops(pulses);
}
