#include "world/features/radar/HitMaskUI.h"

#include "content/AssetManager.h"
#include "core/EventName.h"
#include "core/OvrenEventManager.h"
#include "engine/canvas/Canvas.h"
#include "net/ModelManager.h"
#include "ui/windows/UIManager.h"
#include "world/features/RaderModel.h"

BIND(HitMaskUI, MaskIcon)

void HitMaskUI::CreateOnce() {
    if (std::exchange(Model<RaderModel>()->FirstCreat, 1) != 0) return;
    if (shown_) shown_->Destroy();  // removes the glow of the previous login
    shown_ = AssetManager::Instance()
                 ->LoadPrefab("HitMask", AssetManager::NewPrefab_Path)
                 ->Instantiate(&UIManager::GetCanvas()->Owner());
}

void HitMaskUI::OnCreate() {
    OvrenEventManager::RegisterMessage(EventName::Change_RaderData, this, &HitMaskUI::OpenAttack);
    for (const auto event : {EventName::Open_UI, EventName::Close_UI})
        OvrenEventManager::RegisterMessage(event, this, &HitMaskUI::ShowGlow);
    OpenAttack({});  // hides the glow at once if no hostile march is on the radar; otherwise it would flash for a frame
}

void HitMaskUI::OpenAttack(const Value& isNew) {
    const auto radar = Model<RaderModel>();
    if (isNew) radar->SetIsIgnore(false);
    const auto isHostile = [](const auto& entry) { return RaderModel::IsHostile(*entry.second); };
    Owner().SetActive(!radar->GetIsIgnore() && std::ranges::any_of(radar->GetRadarModelData(), isHostile));
    ShowGlow();
}

// Shows the glow only over the main screen: over other windows, it would only spoil the colours.
void HitMaskUI::ShowGlow() { MaskIcon->SetActive(UIManager::CurrentUI()); }
