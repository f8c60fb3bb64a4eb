#include "city/scene/random/RandomEventWindow.h"

#include "city/bag/ItemInfoDataCell.h"
#include "city/bag/ItemInfoEntity.h"
#include "core/OvrenUtils.h"
#include "net/OvrenNetworkManager.h"
#include "protocol/RouteName.h"
#include "ui/windows/UIManager.h"

BIND(RandomEventWindow, rewards)

void RandomEventWindow::ShowRewards(const std::vector<std::vector<int32_t>>& items) {
    entities.clear();
    for (const auto& item : items)
        if (item.size() > 1) entities.push_back(MakeRef(ItemInfoEntity{.id = item[0], .count = item[1]}));
    FillCells(rewards, entities);
}

// Sends the answer. If the player has closed the window before the server's response, the rewards are shown when it
// arrives.
void RandomEventWindow::SendAnswer(int answer) {
    const auto answered = [self = Handle(this), promised = entities](const Msg::Result& result) {
        if (result.errorCode >= 1) {
            if (self) self->CloseImmediate(true);
            return OvrenUtils::ErrorCodeShow(result.errorCode);
        }
        if (self)
            self->isAccepted_ = true;
        else if (!promised.empty())
            UIManager::OpenRewardsTips(promised);
    };
    OvrenNetworkManager::Instance()->SendMessageByWebSocket(RouteName::TriggerRandEvent,
                                                            Msg::TriggerRandEvent{.ans = answer}, answered);
}

void RandomEventWindow::OnDestroy() {
    BaseUI::OnDestroy();
    if (isAccepted_ && !entities.empty() && UIManager::Instance()) UIManager::OpenRewardsTips(entities);
}
