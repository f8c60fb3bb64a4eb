#include "world/menus/MenuButton.h"

#include "content/AssetManager.h"
#include "core/OvrenUtils.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

BIND(CityMenuButton, btn, btnIcon, btnText, OnClick)
BIND(MenuButton)

void CityMenuButton::Init(const std::string& iconName, const std::string& text, Delegate<void()> action) {
    btn->Owner().SetName(text);  // guides find the button by this name
    btnIcon->SetSprite(AssetManager::Instance()->LoadSpriteFromAtlas(iconName, "city_button"));
    btnText->SetText(LocalizationMgr::GetTextForKey(text));
    btnAction = std::move(action);
}

void CityMenuButton::SetLocalEulerAngles(Vector3 angles) {
    Owner().SetLocalAngles(angles);
    btn->Owner().SetLocalAngles(-angles);
}

void CityMenuButton::SetGray(bool isGray) { UIManager::SetButtonInteractableWithGray(btn, isGray); }

void CityMenuButton::OnClick() {
    const auto action = btnAction;  // copied, because the action may open the next menu, which reuses this button
    action();
}

void MenuButton::InitButton(const std::vector<CityMenuData::Choice>& choices) {
    HideButton();
    buttonCount = static_cast<int>(choices.size());
    for (int i = 0; i < buttonCount; ++i) {
        const auto button = GetButton(i);
        button->Owner().SetActive(true);
        button->Init(choices[i].image, choices[i].text, choices[i].action);
    }
}

Handle<CityMenuButton> MenuButton::GetButton(int index) {
    while (std::ssize(buttons) <= index) {
        const auto arm = AssetManager::Instance()->LoadPrefab("MapCityMenuButton")->Instantiate(Handle(&Owner()));
        buttons.push_back(arm->GetComponent<CityMenuButton>());
    }
    return buttons[index];
}

float MenuButton::AngleOf(int index, int count) {
    const float step = 180.f / static_cast<float>(std::bit_floor(static_cast<unsigned>(count)));
    const int half = count / 2;
    const int steps = index < half || count % 2 == 1 ? half - index : index - count;
    return 180 + step * static_cast<float>(steps);
}

void MenuButton::ApplySettings() {
    // AngleOf counts clockwise from straight up, but angles of objects count the other way. The first of several
    // buttons stands on the left.
    for (int i = 0; i < buttonCount; ++i) buttons[i]->SetLocalEulerAngles({0, 0, -AngleOf(i, buttonCount)});
}

void MenuButton::HideButton() {
    for (const auto& button : buttons) button->Owner().SetActive(false);
}

void MenuButton::SetButtonGray(bool gray) {
    for (const auto& button : buttons) button->SetGray(gray);
}
