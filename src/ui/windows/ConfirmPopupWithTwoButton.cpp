/*
 * Shows a question and closes with one of two callbacks, depending on the tapped button. Both
 * handlers start closing the window before they call back.
 */
#include "ui/windows/ConfirmPopupWithTwoButton.h"

#include "ui/text/LocalizationMgr.h"

BIND(ConfirmPopupWithTwoButton, TitleText, content, ConfirmText, CancleText, ClickConfirmBtn, ClickCancleBtn)

void ConfirmPopupWithTwoButton::InitUIData(const Values& parameters) {
    // Only a missing parameter gets the default text of `key`; an empty one that was passed stays
    // empty.
    const auto textAt = [&](size_t index, std::string_view key) {
        return index < parameters.size() ? parameters[index].ToText() : LocalizationMgr::GetTextForKey(key);
    };
    content->SetText(parameters[0].ToText());
    TitleText->SetText(textAt(1, "Title.Tips"));
    ConfirmText->SetText(textAt(2, "Btn.Confirm"));
    CancleText->SetText(textAt(3, "Btn.Cancel"));
}

void ConfirmPopupWithTwoButton::ClickConfirmBtn() {
    CloseOnlyInCode();
    confirmCallback();
}

void ConfirmPopupWithTwoButton::ClickCancleBtn() {
    CloseOnlyInCode();
    CancleCallback();
}
