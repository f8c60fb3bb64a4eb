/*
 * Shows messages through one panel, which is made from its template on first use and then reused.
 * Opening always passes through Show, which records the weight before the dialog gets its texts;
 * IsActive reads both.
 */
#include "content/LoadingErrorPanel.h"

#include "content/DialogResourceError.h"
#include "core/OvrenDebug.h"
#include "engine/content/Assets.h"
#include "ui/text/LocalizationMgr.h"

BIND(LoadingErrorPanel)

void LoadingErrorPanel::OpenOneButton(ErrorType type, Action action) {
    const std::string text = DialogResourceError::GetErrorText(type);
    OvrenDebug::LogError(text);
    OpenOneButton(text, {DialogResourceError::GetErrorBtnText(type), std::move(action)});
}
// An error type opens this with the default weight, so it is Blocking.
void LoadingErrorPanel::OpenOneButton(const std::string& content, Choice button, Weight weight) {
    Show(weight).OpenOneButton("", content, std::move(button));
}

void LoadingErrorPanel::OpenTwoButton(ErrorType type, Action left, Action right) {
    const std::string text = DialogResourceError::GetErrorText(type);
    OvrenDebug::LogError(text);
    OpenTwoButton(text, {LocalizationMgr::GetTextForKey("Btn.Cancel"), std::move(left)},
                  {LocalizationMgr::GetTextForKey("Btn.Retry"), std::move(right)});
}
void LoadingErrorPanel::OpenTwoButton(const std::string& content, Choice left, Choice right) {
    // A message with two choices is always Blocking.
    Show(Weight::Blocking).OpenTwoButton("", content, std::move(left), std::move(right));
}

bool LoadingErrorPanel::IsActive() {
    // A Passing message counts as inactive even while it is visible, so that content errors may
    // replace it.
    return Instance() && Instance()->weight_ == Weight::Blocking &&
           Instance()->GetComponent<OvrenUIDlcTipController>()->IsActive();
}

void LoadingErrorPanel::Close() {
    // Doesn't create the panel just to close it.
    if (Instance()) Instance()->GetComponent<OvrenUIDlcTipController>()->Close();
}

OvrenUIDlcTipController& LoadingErrorPanel::Show(Weight weight) {
    // The new panel has to register itself as the instance during Instantiate, because the next
    // line already uses it.
    if (!Instance()) Assets::Current().Get<Template>("ui/LoadingErrorPanel")->Instantiate();
    Instance()->weight_ = weight;
    return *Instance()->GetComponent<OvrenUIDlcTipController>();
}
