#pragma once
#include "core/Singleton.h"
#include "engine/data/Json.h"

// The help desk of the support: answers to frequent questions, and messages to the support. The support also gets the
// player's data.
class OvrenHelpShiftManager : public Singleton<OvrenHelpShiftManager> {
public:
    static void ShowFAQs();
    static void ShowConversation();
    static Json GetTags();

    void OnStart() override;

private:
    BOUND(OvrenHelpShiftManager)
    static void ShowScreen(std::string_view operation);
};
