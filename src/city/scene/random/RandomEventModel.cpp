/*
 * Stores the event that arrives over the web socket, announces it, and queues a guide if the event
 * has one. The other classes here read the event from this model: the manager to place it in the
 * city, and a tap on its figure to open its window.
 */
#include "city/scene/random/RandomEventModel.h"

#include "core/OvrenEventManager.h"
#include "net/ModelManager.h"
#include "player/PlayerInfoModel.h"
#include "rules/GuideId.h"
#include "ui/windows/UIManager.h"

static constexpr int kFirstWay = 9000;  // the row of TaskTypeNew for a guide is the guide's id and this number

void RandomEventModel::InitAddServerMsgHandler() { RegisterWebSocketHandler(&RandomEventModel::ReceiveInfo); }

void RandomEventModel::ReceiveInfo(const Ref<Msg::RandEventInfo>& info) {
    // The event is stored before the message goes out, so that listeners already find the new one.
    eventInfo = info;
    OvrenEventManager::SendMessage(EventName::RandomEvent_Change);
    const auto player = Model<PlayerInfoModel>();
    const int guide = GetGuide();
    // The two checks keep a guide from being queued again when the same event arrives once more.
    if (guide > 0 && !player->IsHaveGuide(guide) && !player->IsWaiting(guide))
        player->AddGuideToStack(TaskParameterEntity{.guideTypeId = guide, .type = kFirstWay + guide, .val = {0}});
}

int RandomEventModel::GetGuide() const {
    if (!eventInfo || eventInfo->eventType != RandomEventType::Reward) return 0;
    switch (eventInfo->eventId) {
        case RandomEventType::kFirstEvent: return GuideId::FirstChoice;
        case RandomEventType::kSecondEvent: return GuideId::SecondChoice;
        case RandomEventType::kPaintEvent: return GuideId::PaintChoice;
        case RandomEventType::kTitanEvent: return GuideId::TitanChoice;
        default: return 0;
    }
}

bool RandomEventModel::IsWaiting() const { return eventInfo && eventInfo->eventId > 0; }

// Needs an event in eventInfo, which it reads unchecked. The story's window takes a second
// parameter, the number of the part to show.
void RandomEventModel::OpenEvent() const {
    const int id = eventInfo->eventId;
    switch (eventInfo->eventType) {
        case RandomEventType::Question: UIManager::OpenMenuUI(UIName::UI_EventQA, {id}); break;
        case RandomEventType::Reward: UIManager::OpenMenuUI(UIName::UI_EventReward, {id}); break;
        case RandomEventType::Story: UIManager::OpenMenuUI(UIName::UI_EventStory, {id, eventInfo->storyCount}); break;
    }
}
