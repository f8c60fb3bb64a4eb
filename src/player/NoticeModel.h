#pragma once
#include <set>
#include <vector>

#include "net/BaseModel.h"

// A notice of the game's makers.
struct NoticeInGame {
    Ref<Msg::Notice> notice;
    bool needForce = false;  // it opens by itself
};

// What the game's makers tell the players, which of their messages this one wants on his device, and his place in the
// queue while he waits to be let in.
class NoticeModel : public BaseModel {
public:
    using Item = Ref<NoticeInGame>;

    // ---- Notices, the most important first

    void ReceiveNotice(const Msg::NoticeList& list);
    const std::vector<Item>& GetNotices() const { return li_notice; }
    bool IsUnread(const Msg::Notice& notice) const;
    void MarkRead(const Msg::Notice& notice);
    bool HasRedPoint(const NoticeInGame& item) const { return !item.needForce && IsUnread(*item.notice); }
    bool CheckRedPoint() const;  // any of them
    bool CheckForce(const Msg::Notice& notice) const;
    bool CheckAllForce() const;
    static bool CheckCrossDays(int64_t lastTimeStamp);  // midnight has passed since then, where the player lives
    bool isForce = false;                               // some opened by themselves when the city was first seen

    // ---- Messages to the device

    bool pushSet = false;         // he has chosen; otherwise he gets all
    std::vector<int> pushSwitch;  // those that he has chosen

    void EndLineUp();  // his login has been answered

    void InitAddServerMsgHandler() override;

private:
    void ReceivePushSwitch(const Msg::FMCPushSwitch& choice);
    void RefreshNoticeState();
    void ShowNotice() { isForce = CheckAllForce(); }

    // The queue (NoticeModelQueue.cpp)
    void StartLineUp(const Msg::LoginWaitInfo& info);
    double WaitingTime() const;
    void ShowQueue();
    void ShowLinUpHint();

    std::vector<Item> li_notice;
    std::set<int> li_read_login;  // since he logged in
    int64_t Uid = 0;

    int firstPos = 0, nowPos = 0;  // 0: he does not wait
    double firstTime = 0;          // real time
    double nowTime = 0;            // seconds that the player still has to wait, as of the last push
    bool inHint = false;           // he is asked whether he wants to leave the queue
};
