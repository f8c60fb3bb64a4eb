#pragma once
#include "net/BaseModel.h"

// A notice of the game's makers.
struct NoticeInGame {
    Ref<Msg::Notice> notice;
    bool needForce = false;  // whether the window of notices has to open by itself to show this notice
};

// The notices of the game's makers, the player's choice of notifications on the device, and the player's place in the
// login queue.
class NoticeModel : public BaseModel {
public:
    using Item = Ref<NoticeInGame>;

    // ---- Notices, the most important first

    void ReceiveNotice(const Msg::NoticeList& list);
    const std::vector<Item>& GetNotices() const { return li_notice; }
    bool IsUnread(const Msg::Notice& notice) const;
    void MarkRead(const Msg::Notice& notice);
    bool HasRedPoint(const NoticeInGame& item) const { return !item.needForce && IsUnread(*item.notice); }
    bool CheckRedPoint() const;  // whether there is an unread notice that doesn't open by itself
    bool CheckForce(const Msg::Notice& notice) const;
    bool CheckAllForce() const;
    // Returns whether midnight in the device's time zone has passed since `lastTimeStamp`.
    static bool CheckCrossDays(int64_t lastTimeStamp);
    bool isForce = false;  // whether some notices had to open by themselves when the city was first shown

    // ---- Messages to the device

    bool pushSet = false;         // whether the player has chosen notifications; otherwise all of them are sent
    std::vector<int> pushSwitch;  // ids of the notifications that the player has chosen

    void EndLineUp();  // call it when the login has been answered: closes the panel that shows the login queue

    void InitAddServerMsgHandler() override;

private:
    void ReceivePushSwitch(const Msg::FMCPushSwitch& choice);
    void RefreshNoticeState();
    void ShowNotice() { isForce = CheckAllForce(); }

    // The login queue (NoticeModelQueue.cpp)
    void StartLineUp(const Msg::LoginWaitInfo& info);
    double WaitingTime() const;
    void ShowQueue();
    void ShowLinUpHint();

    std::vector<Item> li_notice;
    // Ids of the notices that the player has read since the latest login, among those that are shown after every login.
    std::set<int> li_read_login;
    int64_t Uid = 0;

    bool isWaiting = false;        // whether the player is in the login queue
    int firstPos = 0, nowPos = 0;  // first and latest place in it; a server may count the first place as 0
    double firstTime = 0;          // real time at which the player came into the login queue
    double nowTime = 0;            // seconds that the player still has to wait, as of the last push
    bool inHint = false;           // whether the player is being asked about leaving the login queue
};
