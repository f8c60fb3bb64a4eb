#include "city/scene/random/RandomEventModel.h"

#include "core/OvrenEventManager.h"
#include "net/ModelManager.h"
#include "player/PlayerInfoModel.h"
#include "rules/GuideId.h"
#include "ui/windows/UIManager.h"

static constexpr int kWayToFirstEvent = 9707;  // row of TaskTypeNew that opens the event's window

void RandomEventModel::InitAddServerMsgHandler() { RegisterWebSocketHandler(&RandomEventModel::ReceiveInfo); }

void RandomEventModel::ReceiveInfo(const Ref<Msg::RandEventInfo>& info) {
    eventInfo = info;
    OvrenEventManager::SendMessage(EventName::RandomEvent_Change);
    const auto player = Model<PlayerInfoModel>();
    if (IsFirstEvent() && !player->IsHaveGuide(GuideId::FirstChoice) && !player->IsWaiting(GuideId::FirstChoice))
        player->AddGuideToStack(
            TaskParameterEntity{.guideTypeId = GuideId::FirstChoice, .type = kWayToFirstEvent, .val = {0}});
}

bool RandomEventModel::IsFirstEvent() const {
    return eventInfo && eventInfo->eventType == RandomEventType::Reward &&
           eventInfo->eventId == RandomEventType::kFirstEvent;
}

void RandomEventModel::OpenEvent() const {
    const int id = eventInfo->eventId;
    switch (eventInfo->eventType) {
        case RandomEventType::Question: UIManager::OpenMenuUI(UIName::UI_EventQA, {id}); break;
        case RandomEventType::Reward: UIManager::OpenMenuUI(UIName::UI_EventReward, {id}); break;
        case RandomEventType::Story: UIManager::OpenMenuUI(UIName::UI_EventStory, {id, eventInfo->storyCount}); break;
    }
}
