#include "app/App.h"
#include "city/bag/BagModel.h"
#include "city/buildings/BuildingInfoModel.h"
#include "city/scene/random/RandomEventEntityRep.h"
#include "city/scene/random/RandomEventFollowTarget.h"
#include "city/scene/random/RandomEventManager.h"
#include "city/scene/random/RandomEventModel.h"
#include "city/scene/random/RandomEventNPCController.h"
#include "city/screen/EffectModel.h"
#include "city/screen/ResourceModel.h"
#include "content/AssetManager.h"
#include "core/OvrenEventManager.h"
#include "core/ZNGestureEvent.h"
#include "gds/EventQA.h"
#include "gds/EventReward.h"
#include "gds/EventStory.h"
#include "hero/roster/HeroModel.h"
#include "protocol/RouteName.h"
#include "rules/BuildType.h"
#include "rules/GuideId.h"
#include "server/city/Bag.h"
#include "tests/support/GameTest.h"
#include "tests/support/HallPlayer.h"
#include "tests/support/OnTheMap.h"
#include "ui/windows/BaseUI.h"
#include "ui/windows/UIManager.h"

namespace {

constexpr int kQuestion = 0, kChoice = 1, kStory = 2;

// A new player's city with random events: people who want something from the player.
class CityEventsTest : public GameTest {
protected:
    CityEventsTest() { Start(); }
    void Offer(const Msg::RandEventInfo& event) {
        Change([&](server::Player& player) { player.Get<Msg::RandEventInfo>() = event; });
        Settle();
    }
    // The player comes to the city.
    std::vector<Handle<RandomEventFollowTarget>> Enter() {
        if (const auto people = SceneObject::FindComponent<RandomEventNPCController>()) people->Owner().DestroyNow();
        OvrenEventManager::SendMessage(EventName::ChangeScenes);
        return SceneObject::FindComponents<RandomEventFollowTarget>();
    }
    int Answer(int answer) {
        return Ask<Msg::Result>(RouteName::TriggerRandEvent, Msg::TriggerRandEvent{.ans = answer}).errorCode;
    }
    const Msg::RandEventInfo& Event() { return *Model<RandomEventModel>()->eventInfo; }
    int Held(int item) {
        int count = 0;
        Change([&](server::Player& player) { count = server::Bag(player).Count(item); });
        return count;
    }
};

TEST_F(CityEventsTest, PeopleInTheStreets) {
    struct Case {
        const char* what;
        Msg::RandEventInfo event;
        size_t people;
        int heard = 0;  // the event that can be heard of
    };
    ExpectError("随机故事英雄没有巡逻路线");
    ExpectError("the question in the city");
    // At the first level one street is walked, and one of the player's heroes walks there.
    for (const Case& test : std::initializer_list<Case>{
             {"no event", {}, 1},
             {"a question", {.eventId = 2, .eventType = kQuestion}, 1, 2},
             {"an incident", {.eventId = 3, .eventType = kChoice}, 2, 3},
             {"a story", {.eventId = 1, .eventType = kStory, .storyCount = 2}, 1, 1},
             {"a hero who does not walk yet", {.eventId = 4, .eventType = kStory, .storyCount = 1}, 1},
             {"an event that the tables don't have", {.eventId = 999, .eventType = kQuestion}, 1},
             {"an unknown kind", {.eventId = 1, .eventType = 3}, 0}}) {
        Offer(test.event);
        const auto people = Enter();
        EXPECT_EQ(people.size(), test.people) << test.what;
        int heard = 0;
        for (const auto& place : people) heard = std::max(heard, place->eventId);
        EXPECT_EQ(heard, test.heard) << test.what;
    }
}

TEST_F(CityEventsTest, TheRightAnswerIsPaidForOnce) {
    Offer({.eventId = 1, .eventType = kQuestion});
    const auto asking = Enter().front();
    EXPECT_TRUE(asking->GetComponent<RandomEventEntityRep>()->OnTouch(ZNTapEvent()));
    Pass(1);
    const auto& gift = EventQAManager::Instance()->GetDataByID(1)->GetReward().front();
    const int before = Held(gift[0]);
    Tap("The storehouse");
    WaitUntil([&] { return Event().eventId == 0; }, "the change");
    EXPECT_LT(asking->eventId, 1) << "there is nothing more to hear";
    EXPECT_EQ(Held(gift[0]), before + gift[1]);
    EXPECT_FALSE(UIManager::IsShowingRewards());
    UIManager::GetCurrentUI()->CloseImmediate(true);
    Pass(0.2);
    EXPECT_TRUE(UIManager::IsShowingRewards());
    EXPECT_GT(Answer(1), 0);
    Pass(3600);
    EXPECT_GT(Event().eventId, 0) << "another event comes";
}

TEST_F(CityEventsTest, WhatTheServerRefusesIsNotShownAsAReward) {
    Offer({.eventId = 1, .eventType = kQuestion});
    Model<RandomEventModel>()->OpenEvent();
    Pass(1);
    Offer({});
    AllowError("error code");
    Tap("The storehouse");
    WaitUntil([&] { return !UIManager::IsHasBaseUi(UIName::UI_EventQA); }, "the change");
    Pass(0.2);
    EXPECT_FALSE(UIManager::IsShowingRewards());
}

TEST_F(CityEventsTest, RewardsWaitForTheServerIfTheWindowClosesFirst) {
    for (const bool isRefused : {false, true}) {
        Offer({.eventId = 1, .eventType = kQuestion});
        Model<RandomEventModel>()->OpenEvent();
        Pass(1);
        DelayServer(3);
        if (isRefused) {
            AllowError("error code");
            Change([](server::Player& player) { player.Get<Msg::RandEventInfo>() = {}; });
        }
        Tap("The storehouse");
        Tap("Claim");
        Wait(1);
        EXPECT_FALSE(UIManager::IsHasBaseUi(UIName::UI_EventQA));
        EXPECT_FALSE(UIManager::IsShowingRewards()) << "the server hasn't answered yet";
        Wait(3);
        EXPECT_EQ(UIManager::IsShowingRewards(), !isRefused);
        DelayServer(0);
        BackToMainScreen();
    }
}

TEST_F(CityEventsTest, AHeroOfThePlayersChoiceJoinsInTheFirstEvent) {
    constexpr int kPia = 20012;
    Pass(700);
    EXPECT_EQ(Model<RandomEventModel>()->GetGuide(), GuideId::FirstChoice);
    Model<RandomEventModel>()->OpenEvent();
    Pass(1);
    Tap("Pia, who heals her friends");
    Settle();
    Tap("Claim");
    WaitForWindow(UIName::UI_GetHeroShow);
    EXPECT_TRUE(Model<HeroModel>()->GetOwnHeroDataForId(kPia));
    BackToMainScreen();
    Pass(300);
    EXPECT_EQ(Model<RandomEventModel>()->GetGuide(), GuideId::SecondChoice);
    Model<RandomEventModel>()->OpenEvent();
    Pass(1);
    Tap("Call for help with Nerin");
    Settle();
    Tap("Claim");
    WaitForWindow(UIName::UI_Gacha);
    BackToMainScreen();
    GiveShipLevel(7);
    GiveBuilding(HallPlayer::kHangarPlot, BuildType::Assembly);
    Pass(700);
    EXPECT_EQ(Model<RandomEventModel>()->GetGuide(), GuideId::TitanChoice);
}

// The event opens by itself, which would take the player back to the city.
TEST_F(CityEventsTest, AChoiceWaitsUntilThePlayerHasLeftTheMap) {
    GiveShipLevel(5);
    Change([](server::Player& player) { std::erase(player.Get<Msg::GuidTypeData>().guidType, GuideId::FirstChoice); });
    Restart();
    BackToMainScreen();
    OnTheMap::FlyOut(*this);
    Pass(700);
    ASSERT_EQ(Model<RandomEventModel>()->GetGuide(), GuideId::FirstChoice);
    Tap("Alliance");
    BackToMainScreen();
    Wait(5);
    EXPECT_EQ(App::GetGameMode(), GameMode::World);
    Tap("city button");
    WaitForWindow(UIName::UI_EventReward);
}

TEST_F(CityEventsTest, TheTitanWearsThePaintOfThePlayersChoice) {
    constexpr int kWhale = 17;
    Pass(700);
    GiveFullCity();
    Ask(RouteName::FinishGuideType, Msg::FinishGuidType{.guidType = {GuideId::Sunrise}});
    Settle();
    EXPECT_EQ(Model<RandomEventModel>()->GetGuide(), GuideId::FirstChoice) << "nobody loses the first hero";
    EXPECT_EQ(Answer(0), 0);
    Pass(1200);
    ASSERT_EQ(Model<RandomEventModel>()->GetGuide(), GuideId::PaintChoice);
    Model<RandomEventModel>()->OpenEvent();
    Tap("A whale, of course");
    Settle();
    Tap("Claim");
    WaitForWindow(UIName::UI_TitanInfo);
    EXPECT_EQ(OnServer<Msg::TitanInfo>().curSkin, kWhale);
    Ask(RouteName::FinishGuideType, Msg::FinishGuidType{.guidType = {GuideId::GoodNight}});
    EXPECT_EQ(Event().eventId, 0) << "the school paints only once";
}

TEST_F(CityEventsTest, NothingComesAgainBeforeTheOthersHaveCome) {
    std::set<int> asked;
    std::set<std::string> choices;
    for (int events = 0; events < 20 && asked.size() < 12 && choices.size() < 6; ++events) {
        if (events == 5) GiveShipLevel(12);  // from now on, the choices bring more
        Pass(700);
        const int id = Event().eventId;
        if (Event().eventType == kQuestion) EXPECT_TRUE(asked.insert(id).second) << id;
        if (Event().eventType == kChoice)
            EXPECT_TRUE(choices.insert(EventRewardManager::Instance()->GetDataByID(id)->GetEventName()).second) << id;
        while (Event().eventId > 0) ASSERT_EQ(Answer(0), 0);
    }
    EXPECT_GT(asked.size() + choices.size(), 5);
}

TEST_F(CityEventsTest, AStoryIsToldPartByPart) {
    Offer({.eventId = 1, .eventType = kStory, .storyCount = 1});
    const int parts = EventStoryManager::Instance()->GetDataByID(1)->GetStoryCount();
    for (int part = 1; part <= parts; ++part) {
        EXPECT_EQ(Event().storyCount, part);
        EXPECT_EQ(Answer(0), 0);
    }
    EXPECT_EQ(Event().eventId, 0);
}

}  // namespace
