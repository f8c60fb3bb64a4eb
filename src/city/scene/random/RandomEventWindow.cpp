#include "city/scene/random/RandomEventWindow.h"

#include "city/bag/ItemInfoDataCell.h"
#include "city/bag/ItemInfoEntity.h"
#include "core/OvrenUtils.h"
#include "hero/roster/HeroInfoController.h"
#include "hero/titan/TitanBaseUIInfo.h"
#include "hero/titan/TitanModel.h"
#include "net/OvrenNetworkManager.h"
#include "protocol/RouteName.h"
#include "rules/ItemId.h"
#include "ui/windows/UIManager.h"

BIND(RandomEventWindow, rewards)

// Shows the rewards. If they are a new hero's shards, the hero joins instead. If the titan has been painted, shows him.
// A golden ticket comes with the window in which the player can use it, unless another window has been opened since.
static void ShowGift(const std::vector<Ref<ItemInfoEntity>>& items) {
    if (TitanModel::SkinOfItem(items.front()->id) != TitanModel::kNoSkin)
        return TitanBaseUIInfo::SeeSkin(items.front()->id);
    const int hero = HeroInfoController::FindHeroFor(items);
    if (hero > 0) return HeroInfoController::CallAndWelcome(hero);
    if (items.front()->id == ItemId::GoldenTicket && UIManager::GetCurrentUIName() == UIName::UI_City)
        UIManager::OpenMenuUI(UIName::UI_Gacha);
    UIManager::OpenRewardsTips(items);
}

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
            ShowGift(promised);
    };
    OvrenNetworkManager::Instance()->SendMessageByWebSocket(RouteName::TriggerRandEvent,
                                                            Msg::TriggerRandEvent{.ans = answer}, answered);
}

void RandomEventWindow::OnDestroy() {
    BaseUI::OnDestroy();
    if (isAccepted_ && !entities.empty() && UIManager::Instance()) ShowGift(entities);
}
