#pragma once
#include <string>

#include "core/Singleton.h"

// A second support, with a bot. No button leads there; the game only keeps it told who plays, and how dear he is.
class OvrenAIHelpManager : public Singleton<OvrenAIHelpManager> {
public:
    void SetVip(int vipLevel);
    void RefreshPlayerInfo();

    void ShowFAQs();
    void ShowSingleFAQ(const std::string& faqId);
    void ShowElva();    // the bot
    void ShowElvaOP();  // with people behind it
    void ShowConversation();

    void InitSDK();  // this build has no keys for it
    void OnAIHelpInitialized(const std::string& message);
    bool isAIHelpInited = false;

    void OnStart() override;

private:
    BOUND(OvrenAIHelpManager)
    void SetUser();

    std::string UserName, Uid;
    int VipLevel = 0;
};
