#include "city/scene/random/RandomEventWindow.h"

#include "city/bag/ItemInfoDataCell.h"
#include "city/bag/ItemInfoEntity.h"
#include "core/OvrenUtils.h"
#include "msg/common.h"
#include "msg/randEvent.h"
#include "net/OvrenNetworkManager.h"
#include "protocol/RouteName.h"
#include "ui/windows/UIManager.h"

BIND(RandomEventWindow, rewards)

void RandomEventWindow::ShowRewards(const std::vector<std::vector<int32_t>>& items) {
    entities.clear();
    for (const auto& item : items)
        if (item.size() > 1)
            entities.push_back(MakeRef<ItemInfoEntity>(ItemInfoEntity{.id = item[0], .count = item[1]}));
    FillCells(rewards, entities);
}

void RandomEventWindow::SendAnswer(int answer) {
    OvrenNetworkManager::Instance()->SendMessageByWebSocket(RouteName::TriggerRandEvent,
                                                            Msg::TriggerRandEvent{.ans = answer},
                                                            [self = Handle(this)](const Msg::Result& result) {
                                                                if (result.errorCode < 1) return;
                                                                if (self) {
                                                                    // Discards the rewards, because the server has
                                                                    // refused the answer.
                                                                    self->entities.clear();
                                                                    self->CloseImmediate(true);
                                                                }
                                                                OvrenUtils::ErrorCodeShow(result.errorCode);
                                                            });
}

void RandomEventWindow::OnDestroy() {
    BaseUI::OnDestroy();
    if (!entities.empty() && UIManager::Instance()) UIManager::OpenRewardsTips(entities);
}
