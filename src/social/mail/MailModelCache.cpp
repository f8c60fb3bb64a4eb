// The part of MailModel that keeps a copy of the mailbox in the player's database.
#include "core/PlayerPreferenceData.h"
#include "engine/data/WholeNumber.h"
#include "engine/device/Preferences.h"
#include "net/ModelManager.h"
#include "player/DataBaseService.h"
#include "player/PlayerInfoModel.h"
#include "social/chat/ChatModel.h"
#include "social/mail/MailModel.h"
#include "social/mail/S_MailChatMsg.h"
#include "social/mail/S_MailItemInfo.h"

namespace {
DataBaseService& MailStore() { return DataBaseService::GetInstance(); }
}  // namespace

int64_t MailModel::LoadCache() {
    MailItemInfos.clear();
    auto rows = MailStore().GetMailData(MailTypeAll);
    if (rows.empty()) return 0;
    std::ranges::stable_sort(rows, std::greater(), [](const auto& row) { return row->NanoSeconds; });
    MailStore().InTransaction([&] {
        for (const auto& row : rows) SetS_MailItemInfo(row);
    });
    Remind();
    return rows.front()->NanoSeconds;
}

void MailModel::SetS_MailItemInfo(const Ref<S_MailItemInfo>& row) {
    const bool isThread = row->MailType == MailTypePrivate;
    if (!isThread && allMailHad && !allMailHad->contains(row->MailId)) {
        MailStore().Dele<S_MailItemInfo>(row->AutoId);
        gameMails[row->MailType].erase(row->MailId);
        isDeleMial = true;
        return;
    }
    if (!MailItemInfos[row->MailType].try_emplace(row->MailId, row).second) return;
    UpdateGameMails(MakeRef<MailData>(row->ToMail()));
    if (isThread) Model<ChatModel>()->AddWhiteListInfo(row->SendUid, row->SendName, row->SendHead);
}

void MailModel::SetGameChatsData(const Ref<Msg::Mail>& data) {
    const auto& rows = MailItemInfos[data->MailType];
    if (const auto known = rows.find(data->Id); known != rows.end()) {
        // A private thread becomes unread again if it has a new line. Any other known mail stays read or unread.
        const bool isNews = data->MailType == MailTypePrivate && data->NanoSeconds != known->second->NanoSeconds;
        if (!isNews) data->ReadState = known->second->ReadState;
    }
    if (allMailHad) allMailHad->insert(data->Id);
    if (data->MailType == MailTypePrivate) {
        Model<ChatModel>()->AddWhiteListInfo(data->SendUid, data->SendName, data->SendHead);
        if (!MakeRoomFor(*data)) return;
    }
    UpdateGameMails(MakeRef<MailData>(data));
    UpadteS_MailItemInfo(*data);
}

// Deletes a thread if there are too many: first one that the server has deleted, otherwise the oldest. Returns false if
// the new thread itself would be the one to delete.
bool MailModel::MakeRoomFor(const Msg::Mail& thread) {
    const auto& threads = MailItemInfos[MailTypePrivate];
    if (threads.size() <= maxMailCount || threads.contains(thread.Id)) return true;
    const auto worth = [this](const auto& row) {
        return std::pair(!allMailHad || allMailHad->contains(row.first), row.second->NanoSeconds);
    };
    const auto least = std::ranges::min_element(threads, {}, worth);
    if (std::pair(true, thread.NanoSeconds) < worth(*least)) return false;
    DropFromDevice(MailData(least->second->ToMail()));
    return true;
}

void MailModel::DropFromDevice(const MailData& mailData) {
    DeleteMailInClient(mailData);
    gameMails[mailData.TypeOfMail].erase(mailData.mail->Id);
}

void MailModel::UpadteMails(const Ref<MailData>& mailData) {
    UpdateGameMails(mailData);
    UpadteS_MailItemInfo(*mailData->mail);
}

void MailModel::UpadteS_MailItemInfo(const Msg::Mail& other) {
    const auto row = MakeRef<S_MailItemInfo>(S_MailItemInfo::Of(other));
    const auto before = std::exchange(MailItemInfos[other.MailType][other.Id], row);
    if (!before || !MailStore().GetMailItemInfoId(before->AutoId)) return MailStore().Insert(*row);
    row->AutoId = before->AutoId;
    MailStore().Update(*row);
}

void MailModel::UpadteS_MailChatMsg(const Msg::Mail& other) {
    const auto stored = MailStore().GetMailChatMsgData(other.Id);
    const auto isStored = [&](const auto& line) {
        return std::ranges::any_of(stored, [&](const auto& row) { return row->NanoSeconds == line->NanoSeconds; });
    };
    const size_t added = other.ChatMsgs.size() - std::ranges::count_if(other.ChatMsgs, isStored);
    const size_t dropped = stored.size() + added > maxMailCount ? std::min(added, stored.size()) : 0;
    MailStore().InTransaction([&] {
        std::map<int64_t, int32_t> MailChatMsgs;  // ids of the stored lines that stay, keyed by their times
        for (size_t index = 0; index < stored.size(); ++index) {
            if (index < dropped)
                MailStore().Dele<S_MailChatMsg>(stored[index]->AutoId);
            else
                MailChatMsgs[stored[index]->NanoSeconds] = stored[index]->AutoId;
        }
        for (const auto& line : other.ChatMsgs) {
            int32_t& id = MailChatMsgs[line->NanoSeconds];
            S_MailChatMsg row{.AutoId = id,
                              .Content = line->content,
                              .MailId = other.Id,
                              .NanoSeconds = line->NanoSeconds,
                              .PlayerUId = Model<PlayerInfoModel>()->GetPlayerInfo()->uid,
                              .SpeakUid = line->SpeakUid};
            id == 0 ? MailStore().Insert(row) : MailStore().Update(row);
            id = row.AutoId;
        }
    });
}

MailModel::Lines MailModel::GetMailChatMsgData(const std::string& MailId) {
    Lines lines;
    for (const auto& row : MailStore().GetMailChatMsgData(MailId))
        lines.push_back(MakeRef(Msg::MailChatMsg{row->SpeakUid, row->Content, row->NanoSeconds}));
    return lines;
}

// Returns the key under which the device stores up to which time a thread's lines are complete. A push contains only
// one line, and lines before it may be missing if the player was away. Only a response to GetNewChat closes this gap.
std::string MailModel::GapOf(const std::string& thread) {
    return PlayerPreferenceData::GetPrivateKey("GapOfThread" + thread);
}

void MailModel::NoteGap(const std::string& thread) {
    if (!Preferences::Has(GapOf(thread))) Preferences::SetText(GapOf(thread), std::to_string(KnownUntil(thread)));
}

int64_t MailModel::KnownUntil(const std::string& thread) {
    if (const auto gap = ParseWhole<int64_t>(Preferences::GetText(GapOf(thread)))) return *gap;
    const Lines stored = GetMailChatMsgData(thread);
    return stored.empty() ? 0 : stored.back()->NanoSeconds;
}

void MailModel::DeleteMailInClient(const MailData& mailData) {
    Preferences::Delete(GapOf(mailData.mail->Id));
    const auto row = MailItemInfos[mailData.TypeOfMail].extract(mailData.mail->Id);
    if (!row) return;
    for (const auto& line : MailStore().GetMailChatMsgData(row.key())) MailStore().Dele<S_MailChatMsg>(line->AutoId);
    MailStore().Dele<S_MailItemInfo>(row.mapped()->AutoId);
}
