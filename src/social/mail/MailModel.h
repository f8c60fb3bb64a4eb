#pragma once
#include "net/BaseModel.h"
#include "social/mail/MailData.h"

struct S_MailItemInfo;

// The player's mailbox. The device stores a copy, so that only newer mails are fetched from the server. Only the device
// knows which mails the player has read.
class MailModel : public BaseModel {
public:
    using Mails = std::vector<Ref<MailData>>;
    using Lines = std::vector<Ref<Msg::MailChatMsg>>;
    using ShownLines = std::vector<Ref<MailMsgInfo>>;

    // Fetches the mails of a type that are newer than the stored ones; with isGetAllForTheType, all of the type. For
    // MailTypeAll, first reads the device's copy.
    void GetMailInfoList(int type, Delegate<void(MailType)> action = {}, bool isGetAllForTheType = false);
    bool isFirst = false;  // whether the mailbox has been loaded since the login

    // ---- The current list: one type, unread mails first, then the newest

    int GetMailDataCount(int type);  // makes the mails of this type the current list, and returns their number
    const Mails& GetDatas() const { return _mailDatas; }
    Ref<MailData> GetMailData(int index) const;
    // Returns the place of the mail in the current list; 0 if it isn't in the list.
    int GetMailDataIndex(const Ref<MailData>& mailData) const;
    int GetMailNotReadingCount() const;
    int GetMailItemNeedCollectCount() const;
    // Returns the number of unread mails of one type, or of all types for MailTypeAll.
    int GetRemindCount(int mailType) const;

    // Returns the newest report about a monster or boss on this tile; nothing if there is none.
    Ref<MailData> FindHuntReport(const Msg::WPoint& tile) const;

    // ---- Actions of the player

    void ReadMail(bool isRefresh, const Mails& mailDatas);
    void GetMailItem(const Mails& datas);  // collects the attachments of these mails
    void GetItemsOfAllMails();
    // Deletes the mails after the server has agreed. Mails whose attachments haven't been collected are kept, with a
    // notice.
    void DeleteMails(const Mails& mailDatas);
    // Letters from a blocked player stay on the server, which lists them again once the block has ended.
    void HideLettersOf(int64_t uid);
    void ShowLettersAgain();
    void DeleteMailData(const MailData& data);  // deletes the mail only on this device
    void CheckDeleMail();                       // shows a notice once if the server has deleted old mails

    // Sends a letter. `mailDatas`: [Addressee, uid of the addressee, title, content]. If the server refuses the letter,
    // `refused` is called, so that the window can keep the text.
    static void SendMail(const Values& mailDatas, Delegate<void()> sent = {}, Delegate<void()> refused = {});
    static void NickNameExist(Delegate<void(const Msg::NickNameExistResult&)> action, const std::string& strName);

    bool IsInSelectMial = false;  // whether the player is selecting mails to delete
    bool SelectMail(const Ref<MailData>& mailData);
    bool CancleSelectMail(const Ref<MailData>& mailData);
    bool IsHadSelect(const Ref<MailData>& mailData) const;
    void SelectAll() { _selectMailDatas = _mailDatas; }
    void ClearSelectAll() { _selectMailDatas.clear(); }
    const Mails& GetAllSelectMails() const { return _selectMailDatas; }

    void SetCurrentMailData(Ref<MailData> mailData) { currentMailData = std::move(mailData); }
    const Ref<MailData>& GetCurrentMailData() const { return currentMailData; }  // the mail that is open
    // If the mailbox shows another letter, shows the letters between the player and this one instead.
    void ShowThreadWith(int64_t uid);

    // ---- Private threads. Lines that arrive raise EventName::Refresh_PrivateChat, with the whole thread.

    static void GetNewChat(const MailData& mailData);
    // Sets the lines that the view of a thread shows: the newest of `msgInfos`, which are all lines of the thread. Each
    // further call shows some older lines as well.
    void InitCurrentMailChatPrivate(const ShownLines& msgInfos);
    const ShownLines& GetCurMsgInfos() const { return MsgInfos; }
    Ref<MailMsgInfo> GetMailChatInfoForIndex(int index) const;
    static Lines AddNewChat(Lines ChatMsgs, const Lines& oldList);
    // Returns whether the list contains a line with the same time, which identifies a line.
    static bool CheckSameChat(const Lines& lists, const Msg::MailChatMsg& data);

    void InitAddServerMsgHandler() override;
    void Remind() override { NotifyUITip(0); }

private:
    static constexpr size_t maxMailCount = 200;  // maximum number of threads on the device, and of lines in a thread
    // InitCurrentMailChatPrivate shows this many more lines at each call, plus one.
    static constexpr size_t minCountShow = 10;

    void NoteNewLine();
    void CatchUp();
    void ReceiveInfoAllMailsMessage(const Msg::AllMailIds& list);
    void ReceiveInfoMessage(const Ref<Msg::Mail>& info);
    static void ReceiveLines(const Ref<Msg::Mail>& thread);
    void AskForMails(int type, int64_t start, Delegate<void(MailType)> action);
    void Collected(const Mails& mails);
    void Deleted(const Mails& mails);
    void InitMailData(int type);
    void UpdateGameMails(const Ref<MailData>& chat);
    int CountAllUnread() const { return GetRemindCount(MailTypeAll); }
    bool LacksListedMails(bool hasAll) const;

    // ---- The device's copy (MailModelCache.cpp)

    int64_t LoadCache();  // loads the stored mails and returns the time of the newest one; 0 if there are none
    void SetS_MailItemInfo(const Ref<S_MailItemInfo>& row);
    void SetGameChatsData(const Ref<Msg::Mail>& data);
    bool MakeRoomFor(const Msg::Mail& thread);
    void DropFromDevice(const MailData& mailData);
    void UpadteMails(const Ref<MailData>& mailData);
    void UpadteS_MailItemInfo(const Msg::Mail& other);
    static void UpadteS_MailChatMsg(const Msg::Mail& other);
    static Lines GetMailChatMsgData(const std::string& MailId);
    static std::string GapOf(const std::string& thread);
    static void NoteGap(const std::string& thread);
    static int64_t KnownUntil(const std::string& thread);
    void DeleteMailInClient(const MailData& mailData);

    std::map<int, std::map<std::string, Ref<MailData>>> gameMails;  // the player's mails, keyed by type and id
    std::map<int, std::map<std::string, Ref<S_MailItemInfo>>> MailItemInfos;
    // Ids of the mails on the server; nothing until the server has sent the list.
    std::optional<std::set<std::string>> allMailHad;
    std::vector<Ref<Msg::Mail>> early_;  // mails that were pushed before the device's copy was loaded
    // Time of the newest mail when the connection was lost; nothing once the mails missed since then have been
    // requested.
    std::optional<int64_t> missedSince_;
    std::set<std::string> collecting_;  // mails whose attachments are being collected
    bool isDeleMial = false;

    Mails _mailDatas, _selectMailDatas;
    Ref<MailData> currentMailData;
    ShownLines MsgInfos;
};
