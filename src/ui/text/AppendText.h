#pragma once
#include "ui/text/OUIText.h"

class OvrenEventSystem;
class TextFitter;

// A text that reports each change to the OvrenEventSystem of its object. A TextFitter on the object is updated
// automatically.
class AppendText : public OUIText {
public:
    Handle<OvrenEventSystem> OvrenEvents;
    Handle<TextFitter> TextFitterTool;

    void SetText(std::string text) override;
    void AddOvrenEventSystem();  // adds the OvrenEventSystem and the TextFitter if they are missing
    void Ad();                   // appends "Test" to the text, to try out the component

    void OnCreate() override;

private:
    BOUND(AppendText)
};
