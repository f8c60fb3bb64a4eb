#pragma once
#include "engine/content/BoundCall.h"
#include "engine/text/Text.h"

// A text that tells others when it changes. A TextFitter on the same object follows it by itself.
class AppendText : public Text {
public:
    BoundCalls textEvent;  // what its template says; comes first
    Signal<const std::string&> OvrenEvents;

    void SetText(std::string text) override;

private:
    BOUND(AppendText)
};
