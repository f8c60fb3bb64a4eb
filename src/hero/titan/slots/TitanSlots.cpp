#include "hero/titan/slots/TitanSlots.h"

#include "city/buildings/BuildingInfoModel.h"
#include "core/EventName.h"
#include "core/OvrenEventManager.h"
#include "core/OvrenUtils.h"
#include "gds/ServerConfig.h"
#include "hero/titan/TitanModel.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"
#include "world/model/WorldItemModel.h"

BIND(TitanSlot, toggle, unopenGo, openGo, warGo, alreadyGo, unopenText, sliderText, energySlider, titanImage,
     OnSelectTitan, OnClickTitan)
BIND(TitanMarchHelp, alreadyText, readyText)
BIND(TitanGarrisonHelp)

void TitanSlot::OnCreate() {
    const auto titan = Model<TitanModel>();
    openGo->SetActive(titan->TitanIsOpen());
    unopenGo->SetActive(!titan->TitanIsOpen());
    if (!titan->TitanIsOpen()) return unopenText->SetText(TitanModel::HowToWake());
    energySlider->SetMax(titan->MaxEnergy());
    energySlider->SetValue(titan->GetTitanCurEnergy());
    sliderText->SetText(OvrenUtils::OutOf(titan->GetTitanCurEnergy(), titan->MaxEnergy()));
    ShowMarkers();
    titan->ShowOwnIcon(titanImage);
}

void TitanSlot::OnClickTitan() { UIManager::ShowNoticeByLangueKey("TitanEditingTips3"); }

void TitanSlot::ShowEngaged(bool isEngaged) {
    alreadyGo->SetActive(isEngaged);
    warGo->SetActive(!isEngaged);
}

bool TitanSlot::IsOnMarch() { return Model<WorldItemModel>()->IsUseTitan(); }

bool TitanSlot::IsDefending() {
    const auto wall = Model<BuildingInfoModel>()->GetBridgeInfo();
    return wall && wall->TitanId != 0;
}

bool TitanMarchHelp::IsTired() {
    return Model<TitanModel>()->GetTitanCurEnergy() < ServerConfigManager::Instance()->GetTitanEnergyConsumptionPvp();
}

void TitanMarchHelp::ShowMarkers() {
    ShowEngaged(IsDefending() || IsOnMarch());
    alreadyText->SetText(Word(IsDefending() ? "TitanExpeditionUI010" : "TitanExpeditionUI011"));
    if (IsTired()) readyText->SetText(Word("TitanEditingTips2"));
    toggle->SetActive(IsOnMarch());
}

void TitanMarchHelp::OnSelectTitan() {
    const auto titan = Model<TitanModel>();
    if (!titan->TitanData()) return;
    if (IsTired()) return UIManager::ShowNoticeByLangueKey("TitanEditingTips2");
    if (IsOnMarch()) return UIManager::ShowNoticeByLangueKey("TitanEditingTips4");
    if (IsDefending()) return UIManager::ShowNoticeByLangueKey("TitanEditingTips5");
    toggle->SetActive(!toggle->IsActive());
    OvrenEventManager::SendMessage(EventName::Titan_Select, toggle->IsActive());
}

void TitanGarrisonHelp::ShowMarkers() {
    ShowEngaged(IsOnMarch());
    UpdateGarrison();
}

void TitanGarrisonHelp::UpdateGarrison() {
    if (Model<BuildingInfoModel>()->GetBridgeInfo()) toggle->SetActive(IsDefending());
}

void TitanGarrisonHelp::OnSelectTitan() {
    if (Model<TitanModel>()->TitanData()) OvrenEventManager::SendMessage(EventName::Titan_Select);
}
