/*
 * Keeps the player's mails by type and id in gameMails, in step with the server and the device's
 * database, and tells the windows of changes through NotifyUI. Mails come in by push or by
 * AskForMails, and both ways store them through SetGameChatsData; pushes that arrive before the
 * first full GetMailInfoList wait in early_. Lists work on _mailDatas, a sorted selection that
 * InitMailData fills, and address it by index. The lines of a thread take another path:
 * ReceiveLines merges them with the stored ones and sends them out as an event.
 */
#include "social/mail/MailModel.h"

#include "core/AudioManager.h"
#include "core/OvrenEventManager.h"
#include "core/OvrenUtils.h"
#include "core/PlayerPreferenceData.h"
#include "engine/device/Preferences.h"
#include "net/ModelManager.h"
#include "net/ServerRequests.h"
#include "player/DataBaseService.h"
#include "player/PlayerInfoModel.h"
#include "protocol/RouteName.h"
#include "social/chat/BlockWordsManager.h"
#include "social/mail/S_MailItemInfo.h"
#include "ui/windows/MainUiButton.h"
#include "ui/windows/UIManager.h"

namespace {

// Compares ids, because a mail gets a new record each time it arrives.
auto SameMailAs(const Ref<MailData>& one) {
    return [one](const Ref<MailData>& other) { return one && one->mail->Id == other->mail->Id; };
}

bool IsUnread(const Ref<MailData>& data) { return !data->mail->ReadState; }

std::vector<std::string> IdsOfMails(const MailModel::Mails& mails) {
    std::vector<std::string> ids;
    for (const auto& data : mails) ids.push_back(data->mail->Id);
    return ids;
}

}  // namespace

void MailModel::InitAddServerMsgHandler() {
    RegisterWebSocketHandler(&MailModel::ReceiveInfoAllMailsMessage);
    RegisterWebSocketHandler(&MailModel::ReceiveInfoMessage);
    MainUiButton::SetCounter(MainButtonType::Mail, {this, &MailModel::CountAllUnread});
    OvrenEventManager::RegisterMessage(EventName::WebSocket_Connect, this, &MailModel::NoteNewLine);
    OvrenEventManager::RegisterMessage(EventName::ReConnect_Login, this, &MailModel::CatchUp);
}

// ---- Keeping in step with the server

void MailModel::GetMailInfoList(int type, Delegate<void(MailType)> action, bool isGetAllForTheType) {
    int64_t start = 0;
    if (type == MailTypeAll) {
        // From here on ReceiveInfoMessage accepts pushes. The flag must be set before early_ is
        // replayed below, or the mails would just be queued again.
        isFirst = true;
        start = LoadCache();
        // The cache may already hold a mail that was pushed after the reconnection. With 300 noted
        // then and 500 as the newest now, the request starts at 300, so mails between them aren't
        // skipped.
        if (const auto missed = std::exchange(missedSince_, std::nullopt)) start = std::min(start, *missed);
        for (const auto& mail : std::exchange(early_, {})) ReceiveInfoMessage(mail);
    } else if (!isGetAllForTheType) {
        // Asks only for what is newer than the newest mail of this type. With isGetAllForTheType
        // the start stays 0.
        for (const auto& [id, data] : gameMails[type]) start = std::max(start, data->MailTime);
    }
    AskForMails(type, start, std::move(action));
}

// Stores the time of the newest known mail when the connection is open again. The server doesn't push mails that
// arrived meanwhile, so CatchUp fetches all mails after this time.
void MailModel::NoteNewLine() {
    // Before the first full load there is nothing to catch up on. A second reconnection must not
    // move the noted time forward, since mails missed before the first one are still to be
    // fetched.
    if (!isFirst || missedSince_) return;
    // With no known mail it stays 0, which requests the whole list.
    missedSince_ = 0;
    for (const auto& [type, rows] : MailItemInfos)
        for (const auto& [id, row] : rows) missedSince_ = std::max(*missedSince_, row->NanoSeconds);
}

void MailModel::CatchUp() {
    const auto arrived = [this](MailType) {
        NotifyUI();
        const bool isLetter = currentMailData && currentMailData->TypeOfMail == MailTypePrivate;
        if (isLetter && currentMailData->SubType() != MailSubType::MailSubtypePrivateAlliance)
            GetNewChat(*currentMailData);
    };
    GetMailInfoList(MailTypeAll, {this, arrived});
}

void MailModel::AskForMails(int type, int64_t start, Delegate<void(MailType)> action) {
    OvrenNetworkManager::Instance()->SendMessageByWebSocket(
        RouteName::GetMailList, Msg::GetMailList{type, start},
        [self = Handle(this), type, start, action](const Msg::MailList& answer) {
            if (!self) return;
            auto mails = answer.Mails;
            std::ranges::stable_sort(mails, std::greater(), [](const auto& mail) { return mail->NanoSeconds; });
            DataBaseService::GetInstance().InTransaction([&] {
                for (const auto& mail : mails) self->SetGameChatsData(mail);
            });
            if (!mails.empty()) self->Remind();
            // Only mails that are newer than the stored ones were requested. If a new mail was pushed before older ones
            // had arrived, these are still missing, and all mails are requested again.
            if (type == MailTypeAll && self->LacksListedMails(/*hasAll=*/start == 0))
                return self->AskForMails(type, 0, action);
            // Runs once per call even if the request was repeated: the repeat starts at 0, for
            // which LacksListedMails returns false.
            action(static_cast<MailType>(type));
        });
}

// Returns whether mails from the server's list are missing on this device, so that all must be requested. Private
// threads beyond the device's limit are always missing. Their number is stored after a complete fetch (`hasAll`), and
// only a higher number counts.
bool MailModel::LacksListedMails(bool hasAll) const {
    constexpr std::string_view kWithoutRoom = "MailsWithoutRoom";
    if (!allMailHad) return false;
    const auto isMissing = [&](const std::string& id) {
        return std::ranges::none_of(gameMails, [&](const auto& ofType) { return ofType.second.contains(id); });
    };
    const auto missing = static_cast<int32_t>(std::ranges::count_if(*allMailHad, isMissing));
    const int32_t expected = PlayerPreferenceData::GetIntFromPref(kWithoutRoom);
    // After a partial fetch the stored number may only fall. A higher one may just mean that mails
    // haven't arrived yet, so it is stored only after a complete fetch.
    if (missing != expected && (hasAll || missing < expected))
        PlayerPreferenceData::SaveIntToPref(kWithoutRoom, missing);
    // With 3 stored and 5 missing, a partial fetch returns true. If 5 are still missing after the
    // complete fetch, 5 is stored, and the next partial fetch is content with it.
    return !hasAll && missing > expected;
}

void MailModel::ReceiveInfoAllMailsMessage(const Msg::AllMailIds& list) {
    allMailHad.emplace(list.ids.begin(), list.ids.end());
}

void MailModel::ReceiveInfoMessage(const Ref<Msg::Mail>& info) {
    if (!isFirst) return early_.push_back(info);
    const bool isThread = info->MailType == MailTypePrivate;
    // Reports of marches have their own sound.
    const bool isWritten = isThread && !info->ChatMsgs.empty()
                               ? !Model<PlayerInfoModel>()->IsMe(info->ChatMsgs.back()->SpeakUid)
                               : info->MailType == MailTypeSystem;
    // A thread makes a sound if its last line is from someone else; a thread without lines makes
    // none, and a system mail does.
    if (isWritten) AudioManager::PlayNews("letter_arrives");
    if (isThread && !info->ChatMsgs.empty()) {
        NoteGap(info->Id);
        ReceiveLines(info);
    }
    SetGameChatsData(info);
    if (isThread) {  // gameMails contains threads without their lines
        // Works on a copy, because the record that was just sent out with Refresh_PrivateChat must
        // keep its lines.
        const auto head = Msg::Clone(*info);
        head->ChatMsgs.clear();
        UpdateGameMails(MakeRef<MailData>(head));
    }
    NotifyUI();
}

Ref<MailData> MailModel::FindHuntReport(const Msg::WPoint& tile) const {
    constexpr size_t kPlaceOfX = 4, kPlaceOfY = 5;  // in the arguments of the summary
    Ref<MailData> newest;
    const auto hunts = gameMails.find(MailTypeMonster);
    if (hunts == gameMails.end()) return newest;
    for (const auto& [id, data] : hunts->second) {
        const auto& words = data->mail->ContentBriefArgs;
        // The size is tested first, because a shorter summary has no place in it. Coordinates are
        // compared as texts: the tile (12, 7) matches "12" and "7".
        if (words.size() > kPlaceOfY && words[kPlaceOfX] == std::to_string(tile.x) &&
            words[kPlaceOfY] == std::to_string(tile.y) && (!newest || data->MailTime > newest->MailTime))
            newest = data;
    }
    return newest;
}

void MailModel::UpdateGameMails(const Ref<MailData>& chat) { gameMails[chat->TypeOfMail][chat->mail->Id] = chat; }

// ---- Lists

void MailModel::InitMailData(int type) {
    _mailDatas.clear();
    for (const auto& [id, data] : gameMails[type]) _mailDatas.push_back(data);
    // Sorts by the pair in descending order, so unread mails come first, and newer ones first
    // within each group: an unread mail of time 100 precedes a read one of 900.
    std::ranges::stable_sort(_mailDatas, std::greater(),
                             [](const auto& data) { return std::pair(IsUnread(data), data->mail->NanoSeconds); });
}

int MailModel::GetMailDataCount(int type) {
    // Rebuilds the list on each call, so indexes that were taken before may point to other mails
    // afterwards.
    InitMailData(type);
    return static_cast<int>(_mailDatas.size());
}

Ref<MailData> MailModel::GetMailData(int index) const {
    return index >= 0 && index < std::ssize(_mailDatas) ? _mailDatas[index] : nullptr;
}

int MailModel::GetMailDataIndex(const Ref<MailData>& mailData) const {
    const auto found = std::ranges::find_if(_mailDatas, SameMailAs(mailData));
    // Returns 0 also for null or for a mail that isn't listed, so 0 doesn't prove that the mail is
    // in the list.
    return found == _mailDatas.end() ? 0 : static_cast<int>(found - _mailDatas.begin());
}

int MailModel::GetMailNotReadingCount() const { return static_cast<int>(std::ranges::count_if(_mailDatas, IsUnread)); }

int MailModel::GetMailItemNeedCollectCount() const {
    return static_cast<int>(
        std::ranges::count_if(_mailDatas, [](const auto& data) { return data->HasItemsWaiting(); }));
}

int MailModel::GetRemindCount(int mailType) const {
    int unread = 0;
    for (const auto& [type, mails] : gameMails)
        if (mailType == type || mailType == MailTypeAll || mailType == MaxNum)
            for (const auto& [id, data] : mails) unread += IsUnread(data);
    return unread;
}

bool MailModel::SelectMail(const Ref<MailData>& mailData) {
    if (IsHadSelect(mailData)) return false;
    _selectMailDatas.push_back(mailData);
    return true;
}

bool MailModel::CancleSelectMail(const Ref<MailData>& mailData) {
    // Compares ids, so a mail can be deselected even after a push has replaced its record.
    return std::erase_if(_selectMailDatas, SameMailAs(mailData)) > 0;
}

bool MailModel::IsHadSelect(const Ref<MailData>& mailData) const {
    return std::ranges::any_of(_selectMailDatas, SameMailAs(mailData));
}

// ---- Reading, collecting, deleting

void MailModel::ReadMail(bool isRefresh, const Mails& mailDatas) {
    if (std::ranges::none_of(mailDatas, IsUnread)) return;
    DataBaseService::GetInstance().InTransaction([&] {
        // The exchange marks the mail and tells whether it was unread, so that only changed mails
        // are written.
        for (const auto& data : mailDatas)
            if (!std::exchange(data->mail->ReadState, true)) UpadteMails(data);
    });
    if (isRefresh) NotifyUI();
}

void MailModel::GetMailItem(const Mails& datas) {
    Mails taken;
    // Skips mails that are already being collected, so a second tap doesn't send a second request
    // for them.
    for (const auto& data : datas)
        if (data->HasItemsWaiting() && !collecting_.contains(data->mail->Id)) taken.push_back(data);
    if (taken.empty()) return;
    const Msg::RecvItem request{IdsOfMails(taken)};
    collecting_.insert(request.id.begin(), request.id.end());
    OvrenNetworkManager::Instance()->SendMessageByWebSocket(
        RouteName::RecvItem, request,
        [self = Handle(this), taken](const Msg::Result& answer) {
            if (!self) return;
            // Freed on errors too, so that the player can try again.
            for (const auto& data : taken) self->collecting_.erase(data->mail->Id);
            answer.errorCode >= 1 ? OvrenUtils::ErrorCodeShow(answer.errorCode) : self->Collected(taken);
        },
        /*isBlock=*/false, /*isBlockNow=*/true);
}

void MailModel::GetItemsOfAllMails() {
    Mails all;
    for (const auto& [type, mails] : gameMails)
        for (const auto& [id, data] : mails) all.push_back(data);
    GetMailItem(all);
}

// Marks the attachments of these mails as collected, and shows their items as rewards. Mails whose attachments were
// already collected are left out, for example if that happened on another device.
void MailModel::Collected(const Mails& mails) {
    std::vector<Ref<ItemInfoEntity>> rewards;
    for (const auto& asked : mails) {
        const auto& known = gameMails[asked->TypeOfMail];
        const auto found = known.find(asked->mail->Id);
        // A push may have replaced the record while the request was under way, so the state is
        // changed on the current one. For a mail that is no longer listed, the record from the
        // request is used.
        const Ref<MailData> data = found == known.end() ? asked : found->second;
        if (!data->HasItemsWaiting()) continue;
        data->mail->AttachmentState = MailAttachmentStateGot;
        UpadteMails(data);
        for (const auto& item : data->ItemDatas) rewards.push_back(ItemInfoEntity::Of(item->id, item->count));
    }
    rewards.empty() ? UIManager::ShowNoticeByLangueKey("Tips.AlreadyReceived")
                    : void(UIManager::OpenRewardsTips(rewards));
    NotifyUI();
}

void MailModel::DeleteMails(const Mails& mailDatas) {
    Mails accepted = mailDatas;
    // Looks at the raw Items, not at ItemDatas, so a mail whose item key couldn't be read also
    // counts as holding items and isn't deleted.
    const auto holdsItems = [](const auto& data) {
        return !data->mail->Items.empty() && data->mail->AttachmentState == MailAttachmentStateNotGot;
    };
    if (std::erase_if(accepted, holdsItems) > 0) UIManager::ShowNoticeByLangueKey("Tips.MailCannotDelete");
    if (accepted.empty()) return;
    SendOrder(Msg::DeleteMail{IdsOfMails(accepted)}, {this, [this, accepted] {
                                                          Deleted(accepted);
                                                          UIManager::ShowNoticeByLangueKey("Tips.MailDeleteSuccess");
                                                      }});
}

// Only the device forgets these letters. No deletion is requested from the server, so
// ShowLettersAgain can fetch them again.
void MailModel::HideLettersOf(int64_t uid) {
    Mails letters;
    for (const auto& [id, data] : gameMails[MailTypePrivate])
        if (data->mail->SendUid == uid) letters.push_back(data);
    if (!letters.empty()) Deleted(letters);
}

void MailModel::ShowLettersAgain() {
    // Starts at 0, because the hidden letters may be older than the newest one that stayed.
    GetMailInfoList(MailTypePrivate, {this, [this](MailType) { NotifyUI(); }}, /*isGetAllForTheType=*/true);
}

// Needs at least one mail, since front() is read below; DeleteMails and HideLettersOf don't call
// it with an empty list.
void MailModel::Deleted(const Mails& mails) {
    DataBaseService::GetInstance().InTransaction([&] {
        for (const auto& data : mails) DeleteMailData(*data);
    });
    std::erase_if(_selectMailDatas,
                  [&](const auto& data) { return !gameMails[data->TypeOfMail].contains(data->mail->Id); });
    // A player may be blocked, and the letters hidden, while a mail of another kind is open. That one stays open.
    if (currentMailData && currentMailData->TypeOfMail == mails.front()->TypeOfMail) currentMailData = nullptr;
    NotifyUI();
}

void MailModel::DeleteMailData(const MailData& data) {
    DropFromDevice(data);
    // Otherwise LacksListedMails would count the deleted mail as missing and could have the whole
    // list requested again.
    if (allMailHad) allMailHad->erase(data.mail->Id);
}

void MailModel::CheckDeleMail() {
    if (std::exchange(isDeleMial, false)) UIManager::ShowNoticeByLangueKey("Tips.MailOverStepDelete");
}

void MailModel::ShowThreadWith(int64_t uid) {
    const bool isLetterOpen = currentMailData && currentMailData->TypeOfMail == MailTypePrivate;
    // Switches only from one open letter to another; an open report or a closed mail window is
    // left alone.
    if (!isLetterOpen || !UIManager::IsHasBaseUi(UIName::UI_Mail)) return;
    for (const auto& [id, data] : gameMails[MailTypePrivate])
        if (data->mail->SendUid == uid && data->SubType() != MailSubType::MailSubtypePrivateAlliance) {
            currentMailData = data;
            return NotifyUI();
        }
}

// ---- Writing

void MailModel::SendMail(const Values& mailDatas, Delegate<void()> sent, Delegate<void()> refused) {
    const auto filtered = [](const Value& text) {
        return BlockWordsManager::Instance()->ConvertToFilterWords(text.As<std::string>());
    };
    // mailDatas holds the kind of addressee, the uid, the title and the text, in this order; the
    // uid is read only for a single recipient.
    Msg::SendMail letter{
        .Type = mailDatas[0].As<int32_t>(), .content = filtered(mailDatas[3]), .title = filtered(mailDatas[2])};
    if (letter.Type != Addressee::AllMembers) {
        letter.uids = {mailDatas[1].As<int64_t>()};
        // A letter to oneself is reported as sent without a request or a notice.
        if (Model<PlayerInfoModel>()->IsMe(letter.uids.front())) return sent();
    }
    const auto tell = [sent] {
        UIManager::ShowNoticeByLangueKey("Balloon.MailSend");
        sent();
    };
    // Sent without a check for repetition, because the player may write the same line twice in a row.
    OvrenNetworkManager::Instance()->SendMessageByWebSocket(RouteName::SendMail, letter,
                                                            IfAgreed(tell, std::move(refused)), /*isBlock=*/true);
}

void MailModel::NickNameExist(Delegate<void(const Msg::NickNameExistResult&)> action, const std::string& strName) {
    // An order would make the tap that ends the typing of the name look like a double tap. This tap is often on "Send".
    FetchFromServer<Msg::NickNameExistResult>(Msg::NickNameExist{strName},
                                              [action](const Ref<Msg::NickNameExistResult>& answer) {
                                                  // The error is shown here, yet `action` still gets
                                                  // the answer and must look at errorCode itself.
                                                  if (answer->errorCode >= 1)
                                                      OvrenUtils::ErrorCodeShow(answer->errorCode);
                                                  action(*answer);
                                              });
}

// ---- Threads

void MailModel::GetNewChat(const MailData& mailData) {
    const std::string id = mailData.mail->Id;
    // Passes a copy, because ReceiveLines fills ChatMsgs, and the record in gameMails must stay
    // without lines.
    if (!OvrenNetworkManager::Instance()->IsNetWork()) return ReceiveLines(MakeRef<Msg::Mail>(*mailData.mail));
    OvrenNetworkManager::Instance()->SendMessageByWebSocket(
        RouteName::GetNewChat, Msg::GetNewChat{id, KnownUntil(id)},
        [thread = mailData.mail](const Ref<Msg::Mail>& answer) {
            // If the response doesn't contain this thread, shows the lines that are stored on the device.
            if (answer->Id != thread->Id) return ReceiveLines(MakeRef<Msg::Mail>(*thread));
            // Deleted only when the server has answered for this thread; offline or after another
            // answer the entry stays.
            Preferences::Delete(GapOf(thread->Id));
            ReceiveLines(answer);
        },
        /*isBlock=*/true);
}

void MailModel::ReceiveLines(const Ref<Msg::Mail>& thread) {
    const Lines oldList = GetMailChatMsgData(thread->Id);
    UpadteS_MailChatMsg(*thread);
    thread->ChatMsgs = AddNewChat(thread->ChatMsgs, oldList);
    // The merged lines aren't in order yet; the constructor of MailData sorts them by time.
    OvrenEventManager::SendMessage(EventName::Refresh_PrivateChat, MakeRef<MailData>(thread));
}

MailModel::Lines MailModel::AddNewChat(Lines ChatMsgs, const Lines& oldList) {
    // New lines of times 30 and 40 with stored ones of 10, 20 and 30 give 30, 40, 10, 20: the new
    // record of 30 wins.
    for (const auto& line : oldList)
        if (!CheckSameChat(ChatMsgs, *line)) ChatMsgs.push_back(line);
    return ChatMsgs;
}

bool MailModel::CheckSameChat(const Lines& lists, const Msg::MailChatMsg& data) {
    // The time in nanoseconds serves as a line's identity within a thread, so two lines with the
    // same time count as one.
    return std::ranges::any_of(lists, [&](const auto& line) { return line->NanoSeconds == data.NanoSeconds; });
}

// Lines that are already shown keep their records, so that their translation and their menu stay.
void MailModel::InitCurrentMailChatPrivate(const ShownLines& msgInfos) {
    // Lets the window grow with the lines already shown: with 20 of them and a minCountShow of 10,
    // up to 31 are taken. The count is capped by what exists, so that the start below stays in
    // range.
    const size_t count = std::min(MsgInfos.size() + minCountShow + 1, msgInfos.size());
    const ShownLines newest(msgInfos.end() - static_cast<std::ptrdiff_t>(count), msgInfos.end());
    // The exchange installs the new lines and loops over the former ones, whose records replace
    // their matches. Time, speaker and text must all agree.
    for (const auto& line : std::exchange(MsgInfos, newest)) {
        const auto again = std::ranges::find_if(MsgInfos, [&](const auto& other) {
            return other->msgTime == line->msgTime && other->uId == line->uId && other->msg == line->msg;
        });
        if (again != MsgInfos.end()) *again = line;
    }
}

Ref<MailMsgInfo> MailModel::GetMailChatInfoForIndex(int index) const {
    return index >= 0 && index < std::ssize(MsgInfos) ? MsgInfos[index] : nullptr;
}
