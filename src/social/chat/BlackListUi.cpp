#include "social/chat/BlackListUi.h"

#include "net/ModelManager.h"
#include "social/chat/BlackListCell.h"
#include "social/chat/ChatModel.h"
#include "ui/widgets/LoopScrollRect.h"
#include "ui/windows/UIManager.h"

BIND(BlackListUi, Loop, nobody)
TEMPLATES(BlackListUi, "BlackList_win")

void BlackListUi::InitUIData(const Values&) {
    nobody->SetActive(false);
    Loop->RegisterHandler({this, &BlackListUi::OnClickItem});
    ChatModel::GetChatBlackList({this, &BlackListUi::Refresh});
}

void BlackListUi::Refresh(const Ref<Msg::ChatBlackList>& list) {
    std::vector<Ref<Msg::ChatSender>> players;
    for (const auto& [uid, player] : list->players) players.push_back(player);
    std::sort(players.begin(), players.end(), [](const auto& a, const auto& b) { return a->Uid > b->Uid; });
    nobody->SetActive(players.empty());
    FillCells(Loop, players);
}

void BlackListUi::OnClickItem(Handle<BaseItemData> cell) {
    const auto player = Cast<BlackListCell>(cell)->GetPlayer();
    Model<ChatModel>()->DeleteBlackList(player, {this, [this, player] {
                                                     UIManager::ShowNoticeByLangueKey("Balloon.DelBlacklist",
                                                                                      {player->Name});
                                                     ChatModel::GetChatBlackList({this, &BlackListUi::Refresh});
                                                 }});
}
