/*
 * Shows a message with one or two buttons. The open functions store the choices, Open derives the
 * layout from them, and Choose closes the message and runs the chosen action.
 */
#include "content/OvrenUIDlcTipController.h"

BIND(OvrenUIDlcTipController, title, content, leftButton, rightButton, centerButton, leftLabel, rightLabel, centerLabel,
     OnLeftBtn, OnRightBtn, OnCenterBtn)

void OvrenUIDlcTipController::OpenOneButton(const std::string& titleText, const std::string& text, Choice center) {
    // Empty side labels are what makes Open choose the layout with one button, so old choices must
    // be cleared.
    left_ = right_ = {};
    center_ = std::move(center);
    Open(titleText, text);
}

void OvrenUIDlcTipController::OpenTwoButton(const std::string& titleText, const std::string& text, Choice left,
                                            Choice right) {
    left_ = std::move(left);
    right_ = std::move(right);
    center_ = {};
    Open(titleText, text);
}

void OvrenUIDlcTipController::Open(const std::string& titleText, const std::string& text) {
    isActive_ = true;
    Owner().SetActive(true);
    title->Owner().SetActive(!titleText.empty());
    title->SetText(titleText);
    content->SetText(text);
    // One label is enough for two buttons: with "Cancel" and "" both side buttons appear.
    const bool isSingle = left_.label.empty() && right_.label.empty();
    centerButton->SetActive(isSingle);
    leftButton->SetActive(!isSingle);
    rightButton->SetActive(!isSingle);
    centerLabel->SetText(center_.label);
    leftLabel->SetText(left_.label);
    rightLabel->SetText(right_.label);
}

void OvrenUIDlcTipController::Choose(const Choice& choice) {
    // Copied because the action may open another message, which overwrites the stored choices.
    const Delegate<void()> action = choice.action;
    // An aside choice leaves the message open. Otherwise it closes before the action runs, so that
    // a message opened by the action isn't closed again.
    if (!choice.isAside) {
        isActive_ = false;
        Owner().SetActive(false);
    }
    action();
}
