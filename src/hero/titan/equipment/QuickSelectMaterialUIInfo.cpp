#include "hero/titan/equipment/QuickSelectMaterialUIInfo.h"

#include "core/EventName.h"
#include "core/OvrenEventManager.h"
#include "hero/titan/TitanModel.h"
#include "ui/text/LocalizationMgr.h"

BIND(QuickSelectMaterialUIInfo, levs, qualitys, selectText, OnQuickSelect, CheckAllSelect, OnSure)

static std::vector<int> PlacesThatAreOn(const std::vector<Handle<Toggle>>& toggles) {
    std::vector<int> places;
    for (int place = 0; place < std::ssize(toggles); ++place)
        if (toggles[place]->IsOn()) places.push_back(place);
    return places;
}

void QuickSelectMaterialUIInfo::OnQuickSelect() {
    const bool isOn = !IsAllSelect;
    for (const auto& toggle : levs) toggle->SetOn(isOn);
    for (const auto& toggle : qualitys) toggle->SetOn(isOn);
    CheckAllSelect();
}

void QuickSelectMaterialUIInfo::CheckAllSelect() {
    IsAllSelect = PlacesThatAreOn(levs).size() == levs.size() && PlacesThatAreOn(qualitys).size() == qualitys.size();
    selectText->SetText(Word(IsAllSelect ? "Btn.ChoiceCancel" : "Btn.ChoiceAll"));
}

void QuickSelectMaterialUIInfo::OnSure() {
    CloseImmediate(false);
    OvrenEventManager::SendMessage(EventName::QuickSelectEquipment,
                                   MakeRef(QuickSelect{PlacesThatAreOn(levs), PlacesThatAreOn(qualitys)}));
}
