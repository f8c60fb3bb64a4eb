#include "ui/text/AppendText.h"

#include "ui/text/TextFitter.h"

BIND(AppendText, textEvent)

void AppendText::SetText(std::string text) {
    if (text == GetText()) return;
    Text::SetText(std::move(text));
    if (const auto fitter = GetComponent<TextFitter>()) fitter->UpdateText();
    RunCalls(textEvent, *this, GetText());
    OvrenEvents(GetText());
}
