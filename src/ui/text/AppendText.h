#pragma once
#include "ui/text/OUIText.h"

class OvrenEventSystem;
class TextFitter;

// A text that tells the OvrenEventSystem of its object when it changes. A TextFitter there follows it by itself.
class AppendText : public OUIText {
public:
    Handle<OvrenEventSystem> OvrenEvents;
    Handle<TextFitter> TextFitterTool;

    void SetText(std::string text) override;
    void AddOvrenEventSystem();  // both of them, where they are missing
    void Ad();                   // a longer text, to try what follows it

    void OnCreate() override;

private:
    BOUND(AppendText)
};
