/*
 * Connects the event's data with the people in the streets through two messages. ChangeScenes
 * creates the people if there are none and lets the controller show the waiting event, or only
 * walking heroes if there is no event. RandomEvent_Change merely clears the tips.
 */
#include "city/scene/random/RandomEventManager.h"

#include "app/App.h"
#include "city/scene/random/RandomEventModel.h"
#include "city/scene/random/RandomEventNPCController.h"
#include "content/AssetManager.h"
#include "core/OvrenEventManager.h"
#include "gds/EventStory.h"
#include "net/ModelManager.h"

BIND(RandomEventManager)

void RandomEventManager::OnStart() {
    OvrenEventManager::RegisterMessage(EventName::RandomEvent_Change, this, &RandomEventManager::ResetState);
    OvrenEventManager::RegisterMessage(EventName::ChangeScenes, this, &RandomEventManager::InitState);
}

void RandomEventManager::ResetState() {
    // The event can change before the people have been created.
    if (npcController) npcController->ResetTips();
}

void RandomEventManager::InitState() {
    if (App::GetGameMode() != GameMode::City) return;
    if (!npcController) {
        const auto people = AssetManager::Instance()->LoadPrefab("npc_randomevent_01", AssetManager::ArtResNpc_Path);
        if (!people) return;
        npcController = people->Instantiate()->GetComponent<RandomEventNPCController>();
    }
    // This check comes first because eventInfo may still be null; past it, there is an event with
    // an id above 0.
    if (!Model<RandomEventModel>()->IsWaiting()) return npcController->InitNpc();
    const auto event = Model<RandomEventModel>()->eventInfo;
    switch (event->eventType) {
        case RandomEventType::Question: return npcController->InitQuestion(event->eventId);
        case RandomEventType::Reward: return npcController->InitReward(event->eventId);
        case RandomEventType::Story: {
            const auto story = EventStoryManager::Instance()->GetDataByID(event->eventId);
            // The table is needed only for the hero; without a row, 0 is passed as the hero's id.
            return npcController->InitStory(story ? story->GetHeroId() : 0, event->eventId);
        }
    }
}
