#pragma once
#include "core/OvrenUtils.h"
#include "social/mail/reports/ReportModel.h"
#include "ui/windows/UISounds.h"

class UIMaskManager;

// The view of one open mail, or of a report: its head, its links, and telling the window when it is ready.
class MailInfomationShowBase : public UISounds {
public:
    virtual void ChangeData(const Ref<MailData>& chatData);  // overrides call this first
    virtual void OnClickPos(std::string str);                // a link: "point" leads to the map
    virtual void RefreshEnd() { refreshBack(); }
    virtual void Share() {}
    virtual void RefreshInfo(const Value& /*report*/) {}  // it has arrived; nothing when it could not be had

    void Hide() { Owner().SetActive(false); }
    void DeleMail();
    Delegate<void()> refreshBack;

    // ---- Numbers of reports. What is below 1 is not shown as a number.
    static std::string TextValue(int64_t fight, Color colour = {1, 1, 1, 1});
    static std::string AliveValue(int64_t fight);
    static std::string DeadValue(int64_t fight);
    static std::string lossFightValue(int64_t fight);

protected:
    void ScrollToTop();  // each mail is read from there
    void SetReply(bool isShow);
    void SetMailTime(int64_t time);  // in nanoseconds; -1: the mail's
    void ShowTitleAndSummary();
    void HandleLinks(const Handle<Text>& text);
    void WaitFor(float times);  // then it is laid out, and ready

    bool IsShowing(const MailData& data) const { return mailData && mailData->mail->Id == data.mail->Id; }
    // Shows the mail's report if it is `kept`. Otherwise it has to be asked for, with this answer.
    bool ShowKept(const Value& kept);
    ReportModel::Answer WhileShown();

    // Its success calls Shared, which begins the pause between two shares.
    void ShareInChat(const Msg::ChatContent& content);
    int64_t cdLastTime = 0;

    Ref<MailData> mailData;
    Msg::WPoint mWpoint;
    Handle<Text> NameText, MsgText, TimeText;  // each may be left out, as the next
    Handle<UIMaskManager> MaskManager;
    Handle<SceneObject> ReplyObj;    // what the player can do about the mail
    Handle<SceneObject> ReportBody;  // what scrolls; a report's is hidden until that is there

private:
    BOUND(MailInfomationShowBase)
    Routine ForceUpdateCanvases(float times);
    void Shared();
};

// Only the sender and the first line.
class MailInfomationShow : public MailInfomationShowBase {
public:
    void ChangeData(const Ref<MailData>& data) override;

private:
    BOUND(MailInfomationShow)
};

// A tab whose mails need one of two views.
class MailViewSwitch : public MailInfomationShowBase {
public:
    void ChangeData(const Ref<MailData>& mail) override;

protected:
    virtual bool NeedsSecond(MailSubType type) const = 0;

private:
    BOUND(MailViewSwitch)
    std::vector<Handle<MailInfomationShowBase>> infos;
};

// Battles, or scouting.
class MailInfoBattleAndScouting : public MailViewSwitch {
    BOUND(MailInfoBattleAndScouting)
    bool NeedsSecond(MailSubType type) const override;
};

// Hunts, or rallies against a boss.
class MailInfoMonsterUi : public MailViewSwitch {
    BOUND(MailInfoMonsterUi)
    bool NeedsSecond(MailSubType type) const override;
};
