/*
 * Keeps the fitted frame and the listeners of a text in step with its changes.
 */
#include "ui/text/AppendText.h"

#include "core/OvrenEventSystem.h"
#include "ui/text/TextFitter.h"

BIND(AppendText, AddOvrenEventSystem, Ad)

void AppendText::OnCreate() {
    OUIText::OnCreate();
    OvrenEvents = GetComponent<OvrenEventSystem>();
    TextFitterTool = GetComponent<TextFitter>();
}

void AppendText::AddOvrenEventSystem() {
    OvrenEvents = Owner().GetOrAddComponent<OvrenEventSystem>();
    TextFitterTool = Owner().GetOrAddComponent<TextFitter>();
}

void AppendText::Ad() { SetText(GetText() + "Test"); }

void AppendText::SetText(std::string text) {
    if (text == GetText()) return;
    OUIText::SetText(std::move(text));
    // The frame is fitted before the event goes out, so listeners find the new size. They get
    // GetText() because text has been moved from.
    if (TextFitterTool && TextFitterTool->HasFrame()) TextFitterTool->UpdateText();
    if (OvrenEvents) OvrenEvents->Invoke(GetText());
}
