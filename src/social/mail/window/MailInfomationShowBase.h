#pragma once
#include "core/OvrenUtils.h"
#include "social/mail/reports/ReportModel.h"
#include "ui/windows/UISounds.h"

class UIMaskManager;

// The base class of views that show an open mail or a report. It handles the heading and the links, and notifies the
// window when the view is ready.
class MailInfomationShowBase : public UISounds {
public:
    // Shows this mail; overrides call this implementation first.
    virtual void ChangeData(const Ref<MailData>& chatData);
    // Handles a tap on a link: "point" shows the mail's place on the map, others open a web page.
    virtual void OnClickPos(std::string str);
    virtual void RefreshEnd() { refreshBack(); }
    virtual void Share() {}
    // Shows the fetched report. Gets nothing if the report isn't available.
    virtual void RefreshInfo(const Value& /*report*/) {}

    void Hide() { Owner().SetActive(false); }
    void DeleMail();
    Delegate<void()> refreshBack;

    // ---- Texts for the numbers in reports. Values below 1 are not shown as numbers.
    static std::string TextValue(int64_t fight, Color colour = {1, 1, 1, 1});
    static std::string AliveValue(int64_t fight);
    static std::string DeadValue(int64_t fight);
    static std::string lossFightValue(int64_t fight);

protected:
    void ScrollToTop();  // scrolls the report to its beginning
    void SetReply(bool isShow);
    void SetMailTime(int64_t time);  // shows this time, in nanoseconds; -1 means the time of the mail
    void ShowTitleAndSummary();
    void HandleLinks(const Handle<Text>& text);
    // Waits for `times` seconds, then updates the layout and reports that the view is ready. A hidden view reports it
    // at once.
    void WaitFor(float times);

    bool IsShowing(const MailData& data) const { return mailData && mailData->mail->Id == data.mail->Id; }
    // If the stored report `kept` exists, shows it and returns true. Otherwise hides the report's body and returns
    // false; the caller then fetches the report, with WhileShown() as the callback.
    bool ShowKept(const Value& kept);
    ReportModel::Answer WhileShown();

    // Sends the report to the chat, unless the cooldown for sharing is still running; then a notice says how long. When
    // the server has accepted the report, Shared starts the cooldown.
    void ShareInChat(const Msg::ChatContent& content);
    int64_t cdLastTime = 0;

    Ref<MailData> mailData;
    Msg::WPoint mWpoint;
    Handle<Text> NameText, MsgText, TimeText;  // each of these texts may be missing in the view's XML
    Handle<UIMaskManager> MaskManager;
    Handle<SceneObject> ReplyObj;  // buttons for actions on the mail; may be missing in the view's XML
    // The scrolling part of a report; hidden until the report has arrived.
    Handle<SceneObject> ReportBody;

private:
    BOUND(MailInfomationShowBase)
    Routine ForceUpdateCanvases(float times);
    void Shared();
};

// A view that shows only the sender and the first line of a mail. None of the game's XML files uses it.
class MailInfomationShow : public MailInfomationShowBase {
public:
    void ChangeData(const Ref<MailData>& data) override;

private:
    BOUND(MailInfomationShow)
};

// A view for a tab with two kinds of mails. It shows each mail in the view for its kind.
class MailViewSwitch : public MailInfomationShowBase {
public:
    void ChangeData(const Ref<MailData>& mail) override;

protected:
    virtual bool NeedsSecond(MailSubType type) const = 0;

private:
    BOUND(MailViewSwitch)
    std::vector<Handle<MailInfomationShowBase>> infos;
};

// Chooses between the views for battles and for scouting.
class MailInfoBattleAndScouting : public MailViewSwitch {
    BOUND(MailInfoBattleAndScouting)
    bool NeedsSecond(MailSubType type) const override;
};

// Chooses between the views for attacks on monsters and for rallies against a boss.
class MailInfoMonsterUi : public MailViewSwitch {
    BOUND(MailInfoMonsterUi)
    bool NeedsSecond(MailSubType type) const override;
};
