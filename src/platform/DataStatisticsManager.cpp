/*
 * Passes the game's events on to two receivers, the OvrenAppsFlyerManager component and the
 * optional AdSDK. The receivers are looked up at the time of the call and a missing one is
 * skipped, so an event that comes before Init, or while AdSDK is empty, is lost and not queued.
 * Which receiver hears of an event is fixed by the method: some tell both, the others just one.
 */
#include "platform/DataStatisticsManager.h"

#include "platform/OvrenAppsFlyerManager.h"

using Counted = ISecondAttribution::Event;

static void TellSecond(Counted event, const std::string& value = "") {
    if (DataStatisticsManager::AdSDK) DataStatisticsManager::AdSDK->Report(event, value);
}

void DataStatisticsManager::Init(const Handle<SceneObject>& parent) {
    // Calling Init again with the same parent adds no second component.
    if (parent && !parent->GetComponent<OvrenAppsFlyerManager>()) parent->AddComponent<OvrenAppsFlyerManager>();
}

void DataStatisticsManager::SetUid(const std::string& uid) {
    if (const auto& first = OvrenAppsFlyerManager::Instance()) first->SetUid(uid);
    TellSecond(Counted::Start);
}

std::string DataStatisticsManager::GetAppsFlyerId() {
    const auto& first = OvrenAppsFlyerManager::Instance();
    return first ? first->GetAppsFlyerId() : "";
}

void DataStatisticsManager::SdkStartEvent() {
    // OvrenAppsFlyerManager also sends open and start events by itself after its creation. Those
    // don't pass through here, so AdSDK doesn't get them.
    if (const auto& first = OvrenAppsFlyerManager::Instance()) first->SdkStartEvent();
    TellSecond(Counted::Start);
}

void DataStatisticsManager::AppOpenEvent() {
    if (const auto& first = OvrenAppsFlyerManager::Instance()) first->AppOpenEvent();
    TellSecond(Counted::Open);
}

void DataStatisticsManager::LoginEvent() {
    if (const auto& first = OvrenAppsFlyerManager::Instance()) first->LoginEvent();
    TellSecond(Counted::Login);
}

void DataStatisticsManager::ChatEvent(const std::string& uid) {
    if (const auto& first = OvrenAppsFlyerManager::Instance()) first->ChatEvent(uid);
}

void DataStatisticsManager::ShareEvent() {
    if (const auto& first = OvrenAppsFlyerManager::Instance()) first->ShareEvent();
}

void DataStatisticsManager::ChangeHeadEvent(int id) {
    if (const auto& first = OvrenAppsFlyerManager::Instance()) first->ChangeHeadEvent(std::to_string(id));
}

void DataStatisticsManager::FinishFTUE(int fteStep, bool IsLastStep) {
    // The first service hears of each step, the second only of the last: steps 1, 2 and 3, with
    // IsLastStep set for 3, give three events there and one for AdSDK.
    if (const auto& first = OvrenAppsFlyerManager::Instance()) first->FinishFTUE(fteStep);
    if (IsLastStep) TellSecond(Counted::TutorialFinished);
}

void DataStatisticsManager::RegistEvent(const std::string&) { TellSecond(Counted::Registration); }
void DataStatisticsManager::StartFirstFTUEEvent() { TellSecond(Counted::FirstTutorial); }
void DataStatisticsManager::LevelUpEvent(const std::string& level) { TellSecond(Counted::LevelUp, level); }
void DataStatisticsManager::ChangeNameEvent() { TellSecond(Counted::Rename); }
void DataStatisticsManager::ChangeCityEvent() { TellSecond(Counted::CityMove); }
void DataStatisticsManager::TaskEvent(int taskId) { TellSecond(Counted::Task, std::to_string(taskId)); }
void DataStatisticsManager::StartChapter(int id) { TellSecond(Counted::Chapter, std::to_string(id)); }
void DataStatisticsManager::UpdatePushToken(const std::string& token) { TellSecond(Counted::PushToken, token); }
// Independent of ShareEvent, which tells only OvrenAppsFlyerManager.
void DataStatisticsManager::FaceBookShare() { TellSecond(Counted::Share); }
void DataStatisticsManager::JoinAlliance() { TellSecond(Counted::Join); }

void DataStatisticsManager::SetSession(const std::string& key, const std::string& value) {
    // Key and value travel as one text: "a" and "1" become "a=1".
    TellSecond(Counted::Session, key + "=" + value);
}
