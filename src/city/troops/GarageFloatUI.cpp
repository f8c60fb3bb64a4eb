#include "city/troops/GarageFloatUI.h"

#include "core/OvrenEventManager.h"

BIND(GarageFloatUI, cellBg, look, dismiss, btnTxt, ClickEvent, ClickFirstButton, ClickSecondButton)

static constexpr float kChosenCellSize = 1.1f;

void GarageFloatUI::AskFor(int id, Handle<BaseItemData> cell, SceneObject& picture) {
    picture.SetLocalScale(Vector3(kChosenCellSize));
    OvrenEventManager::SendMessage(EventName::Show_FloatGarage_UI, Values{id, cell});
}

void GarageFloatUI::ShowUI(GarageFloatData data) {
    data_ = std::move(data);
    btnTxt->SetText(data_.btnTxt);
    const int index = data_.ItemData->GetMyIndex();
    const int column = data_.gridCount > 0 ? index % data_.gridCount : index;
    const bool isLeft = column > data_.gridCount / 2;
    cellBg->SetLocalAngles({0, isLeft ? 180 : 0, 0});
    for (const auto& button : {look, dismiss}) {
        const Vector2 place = button->AnchoredPosition();
        button->SetAnchoredPosition({isLeft ? -std::abs(place.x) : std::abs(place.x), place.y});
    }
}

void GarageFloatUI::ClickEvent() { data_.clickCallBack(data_.value.As<int>()); }
void GarageFloatUI::ClickFirstButton() { data_.callback(data_.value); }
void GarageFloatUI::ClickSecondButton() { data_.callbackTwo(data_.value); }

// Fills the menu's cell again. This restores the size of the cell's picture, which AskFor has enlarged.
void GarageFloatUI::OnDisable() {
    if (const auto cell = data_.ItemData) cell->SetItem(cell->GetMyIndex(), Value());
}
