#include "city/scene/random/RandomEventModel.h"

#include "core/OvrenEventManager.h"
#include "ui/windows/UIManager.h"

void RandomEventModel::InitAddServerMsgHandler() { RegisterWebSocketHandler(&RandomEventModel::ReceiveInfo); }

void RandomEventModel::ReceiveInfo(const Ref<Msg::RandEventInfo>& info) {
    eventInfo = info;
    OvrenEventManager::SendMessage(EventName::RandomEvent_Change);
}

void RandomEventModel::OpenEvent() const {
    const int id = eventInfo->eventId;
    switch (eventInfo->eventType) {
        case RandomEventType::Question: UIManager::OpenMenuUI(UIName::UI_EventQA, {id}); break;
        case RandomEventType::Reward: UIManager::OpenMenuUI(UIName::UI_EventReward, {id}); break;
        case RandomEventType::Story: UIManager::OpenMenuUI(UIName::UI_EventStory, {id, eventInfo->storyCount}); break;
    }
}
