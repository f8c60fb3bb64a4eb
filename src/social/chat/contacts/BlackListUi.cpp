/*
 * Shows the blocked players as the server knows them and unblocks the one that is tapped.
 * InitUIData requests the list, Refresh stores it and fills the cells, and a tap sends the order
 * through ChatModel. After the server has accepted it, the entry is taken out of the stored list
 * and Refresh runs again, without a new request.
 */
#include "social/chat/contacts/BlackListUi.h"

#include "core/OvrenUtils.h"
#include "net/ModelManager.h"
#include "player/PlayerInfoModel.h"
#include "player/RoleModel.h"
#include "social/chat/ChatModel.h"
#include "ui/widgets/FillCells.h"
#include "ui/widgets/LoopScrollRect.h"
#include "ui/windows/UIManager.h"

BIND(BlackListCell, SenderImage, NameText, AllianceName, ShowPlayerInfo)
BIND(BlackListUi, Loop, nobody, OpenHelpDetail)

void BlackListCell::ChangeData(int, const Value& data) {
    chat = *data.As<Ref<Entry>>();
    if (!chat.second) return;
    const Msg::ChatSender& sender = *chat.second;
    NameText->SetText(OvrenUtils::CovrtToALlName(sender.AllianceShotName, sender.Name));
    AllianceName->SetText(sender.AllianceName);
    RoleModel::SetHeadImage(SenderImage, sender.HeadId);
}

void BlackListCell::ShowPlayerInfo() { PlayerInfoModel::CheckOtherInfo(chat.second->Uid); }

void BlackListUi::InitUIData(const Values&) {
    // Hidden until the answer arrives, so that the window doesn't claim an empty list while it
    // loads.
    nobody->SetActive(false);
    Loop->RegisterHandler({this, &BlackListUi::OnClickItem});
    ChatModel::GetChatBlackList({this, &BlackListUi::Refresh});
}

void BlackListUi::Refresh(const Ref<Msg::ChatBlackList>& list) {
    blackList = list;
    std::vector<Ref<BlackListCell::Entry>> entries;
    for (const auto& [key, player] : list->players) entries.push_back(MakeRef<BlackListCell::Entry>(key, player));
    // Puts the entries with the highest keys first.
    std::ranges::sort(entries, std::greater(), [](const auto& entry) { return entry->first; });
    nobody->SetActive(entries.empty());
    FillCells(Loop, entries);
}

void BlackListUi::OnClickItem(Handle<BaseItemData> cell) {
    const BlackListCell::Entry entry = Cast<BlackListCell>(cell)->GetChatSender();
    // The window may be gone when the answer arrives. The notice appears anyway, but the list is
    // touched only if the window still exists.
    const auto takeOut = [self = Handle(this), entry] {
        UIManager::ShowNoticeByLangueKey("Balloon.DelBlacklist", {entry.second->Name});
        if (!self) return;
        self->blackList->players.Remove(entry.first);
        self->Refresh(Ref(self->blackList));
    };
    Model<ChatModel>()->DeleteBlackList(entry.second, takeOut);
}

void BlackListUi::OpenHelpDetail() {
    constexpr int kBlackListHelp = 24;
    OpenHelp(kBlackListHelp);
}
