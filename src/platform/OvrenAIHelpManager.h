#pragma once
#include "core/Singleton.h"

// A support service with a bot, in addition to the help desk of OvrenHelpShiftManager. No button opens it; the game
// only reports the player and the VIP level.
class OvrenAIHelpManager : public Singleton<OvrenAIHelpManager> {
public:
    void SetVip(int vipLevel);
    void RefreshPlayerInfo();

    void ShowFAQs();
    void ShowSingleFAQ(const std::string& faqId);
    void ShowElva();    // opens the bot
    void ShowElvaOP();  // opens the bot, which can pass the player on to human support
    void ShowConversation();

    void InitSDK();  // does nothing: this build has no keys for the service
    void OnAIHelpInitialized(const std::string& message);
    bool isAIHelpInited = false;

    void OnStart() override;

private:
    BOUND(OvrenAIHelpManager)
    void SetUser();

    std::string UserName, Uid;
    int VipLevel = 0;
};
