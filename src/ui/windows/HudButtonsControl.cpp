/*
 * Shows the first buttons of a column, fits the background to their number and reports taps by
 * position in Buttons. Of buttonIndex only the size counts, so the reported index isn't one of its
 * values.
 */
#include "ui/windows/HudButtonsControl.h"

#include "engine/canvas/LineLayout.h"

BIND(HudButtonsControl, BackImage, Buttons, ButtonsTransform, Layout, OnClickButton, HideHud)

void HudButtonsControl::ShowHud(const std::vector<int>& buttonIndex, Delegate<void(int)> action) {
    clickAction = std::move(action);
    for (size_t i = 0; i < Buttons.size(); ++i) Buttons[i]->Owner().SetActive(i < buttonIndex.size());
    const auto count = static_cast<float>(buttonIndex.size());
    const float height = Buttons.empty() ? 0 : Buttons.front()->GetRect().Height();
    // Three buttons of height 50 with spacing 10 give 10 * 5 + 50 * 3 = 200.
    BackImage->SetHeight(Layout->Spacing() * (count + 2) + height * count);
    Owner().SetActive(true);
}

void HudButtonsControl::HideHud() { Owner().SetActive(false); }
void HudButtonsControl::SetPos(Vector3 pos) { ButtonsTransform->SetLocalPosition(pos); }

void HudButtonsControl::OnClickButton(Handle<SceneObject> button) {
    // Buttons holds images, so the tapped object is found by its Image; an unlisted one is
    // reported as -1.
    const auto found = std::find(Buttons.begin(), Buttons.end(), button->GetComponent<Image>());
    clickAction(found == Buttons.end() ? -1 : static_cast<int>(found - Buttons.begin()));
}
