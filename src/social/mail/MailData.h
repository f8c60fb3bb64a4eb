#pragma once
#include "city/bag/ItemInfoEntity.h"
#include "rules/MailType.h"

enum class ReportOutcome { None, Win, Loss };
ReportOutcome OutcomeOf(MailSubType type);

// A line of a private thread.
struct MailMsgInfo {
    // `line` is nothing for a mail to all members of the alliance, because such a mail has no lines.
    MailMsgInfo(const Msg::Mail& mail, const Ref<Msg::MailChatMsg>& line);

    // Returns the line's time as a text; empty if the previous line, written at `LastTime`, is at most a minute older.
    std::string IsShowTime(int64_t LastTime) const;
    std::string Written() const { return mailChatMsg ? mailChatMsg->content : msg; }

    Ref<Msg::MailChatMsg> mailChatMsg;
    std::string msg;  // the line as plain text, as it is shown
    int64_t msgTime, uId;
    bool IsMine = false;
    int32_t SendHead = 0;
    bool IsTransLate = false;
    std::string TranslateContent;
};

// A mail with the data that lists and views show. Times are in nanoseconds.
struct MailData {
    static constexpr int64_t kSecond = 1'000'000'000;

    explicit MailData(Ref<Msg::Mail> message);

    MailSubType SubType() const { return static_cast<MailSubType>(mail->MailSubType); }
    bool HasItemsWaiting() const { return !ItemDatas.empty() && mail->AttachmentState == MailAttachmentStateNotGot; }

    std::string GetMailSender() const;
    std::string GetMailTietle() const;
    std::string GetMailMsg() const;
    std::string GetMailTime() const;
    Ref<Sprite> GetMailIcon() const;
    void SetMailBackIcon(const Handle<Image>& back) const;
    static std::string GetSubTypIcon(MailSubType type);
    static std::string GetSubTypBackIcon(MailSubType type);
    // Shows the background with this name, or hides the image if the name is empty.
    static void ShowBackground(const Handle<Image>& back, const std::string& name);

    Ref<Msg::Mail> mail;
    MailType TypeOfMail;
    int64_t MailTime;  // time of the mail; for a thread whose lines are known, the time of its first line
    std::vector<Ref<ItemInfoEntity>> ItemDatas;
    std::vector<Ref<MailMsgInfo>> MsgInfos;  // lines of a thread, the oldest first
};
