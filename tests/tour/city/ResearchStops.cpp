#include "net/ModelManager.h"
#include "rules/BuildType.h"
#include "server/city/City.h"
#include "tests/tour/Tour.h"
#include "ui/text/LocalizationMgr.h"

TOUR_STOP(Research) {
    constexpr int laboratory = 4;
    tour.GiveShipLevel(10);
    tour.GiveBuilding(laboratory, BuildType::Library, 9);
    tour.Start();
    tour.Change([](server::Player& player) {
        player.Get<Msg::ResourceInfo>().resources = {0, 900'000, 650'000, 80'000, 5'000};
        player.Get<Msg::ResourceInfo>().money = 5'000;
        server::City(player).ChangeEffects([&] {
            player.Get<Msg::TechnologyInfo>().TechnologyLvls = {{101, 10}, {102, 7}, {103, 5}, {104, 2},
                                                                {105, 3},  {201, 4}, {202, 1}, {301, 2}};
        });
    });
    tour.Wait(3);
    tour.Tap("research");
    tour.Wait(1);
    tour.TakePicture("the laboratory");
    tour.Tap("TechGroupInfoInfos");
    tour.Wait(1);
    tour.TakePicture("the technologies of a group");
    tour.Tap("Tech101");
    tour.Wait(1);
    tour.TakePicture("nothing is left to learn");
    tour.Tap("close");
    tour.Wait(0.8);
    tour.Tap("Tech106");
    tour.Wait(1);
    tour.TakePicture("a technology");
    tour.Tap("startFinishBtn");
    tour.Wait(1.5);
    tour.TakePicture("research goes on");
    tour.Tap("Tech106");
    tour.Wait(1);
    tour.TakePicture("the running research");
    tour.Tap("close");
    tour.Wait(0.8);
    tour.Tap("Tech107");
    tour.Wait(1);
    tour.TakePicture("what a technology needs");
    tour.Tap("…");
    tour.Wait(1);
    tour.TakePicture("all levels of a technology");
    tour.Tap("TechDetail_win(Clone)/close");
    tour.Wait(0.8);
    tour.Tap("close");
    tour.Wait(0.8);
    tour.Tap("backBtn");
    tour.Wait(1);
    tour.TakePicture("the laboratory at work");
    tour.Tap("backBtn");
    tour.Wait(1);
}

TOUR_STOP(MissingResources) {
    tour.GiveRiches(0);
    tour.GiveShipLevel(10);
    tour.GiveBuilding(4, BuildType::Library);
    tour.Start();
    for (const char* element : {"research", "TechRecommendInfos", "notEnoughBtn"}) tour.Tap(element);
    tour.Wait(1);
    tour.TakePicture("metal is missing");
}

TOUR_STOP(Strategies) {
    tour.GiveShipLevel(9);
    tour.Start();
    tour.Change([](server::Player& player) {
        player.Get<Msg::PlayerInfo>().level = 24;
        player.Get<Msg::SoldierList>().WoundedSoldiers = {{10101, 60}};
        server::City(player).ChangeEffects([&] {
            player.Get<Msg::TalentInfo>().Pages.front()->Points = {{101, 5}, {102, 5}, {103, 2},
                                                                   {104, 1}, {105, 5}, {107, 1}};
        });
    });
    tour.Tap("PlayerLevelUp_fulltips");
    tour.Wait(1);
    tour.Tap("portrait");
    tour.Tap(Word("Btn.Strategy"));
    tour.Wait(1);
    tour.TakePicture("strategies for growth");
    tour.Tap("Strategy106");
    tour.Wait(1);
    tour.TakePicture("a talent");
    tour.Tap("startFinishBtn");
    tour.Wait(0.5);
    tour.Tap("close");
    tour.Wait(0.8);
    tour.Tap("WarText");
    tour.Wait(0.6);
    tour.TakePicture("strategies for war");
    tour.Tap("Strategy204");
    tour.Wait(1);
    tour.TakePicture("a talent that brings a skill");
    tour.Tap("close");
    tour.Wait(0.8);
    tour.Tap("backBtn");
    tour.Wait(1);
    tour.Tap("Skills");
    tour.Wait(1);
    tour.TakePicture("skills to call for");
    tour.Tap("UseButton");
    tour.Wait(2.4);
    tour.TakePicture("a skill at work");
    tour.Wait(2);
    tour.Tap("Skills");
    tour.Wait(1);
    tour.TakePicture("a skill that rests");
    tour.Tap("close");
    tour.Wait(1);
}
