#include "app/SceneName.h"
#include "battle/opening/VideoSkill.h"
#include "protocol/RouteName.h"
#include "rules/BuildType.h"
#include "tests/support/BattlePlayer.h"
#include "tests/support/HallPlayer.h"
#include "tests/tour/Tour.h"
#include "ui/windows/UIManager.h"

TOUR_STOP(Battle) {
    BattlePlayer battle{tour};
    battle.Enter({20003, 20019, 20004});
    battle.Pull(battle.MiddleOf(*battle.screen->SoliderLanders()[0]), {8, 0, 4});
    tour.TakePicture("a card is dragged");
    battle.Lift();
    const auto& enemies = battle.field->GetUnitManager()->DefenderUnitList();
    tour.WaitUntil([&] { return !enemies.empty() && enemies[0]->health < enemies[0]->maxHealth; }, "the first blow");
    tour.TakePicture("the first clash");
    battle.Pull(battle.SkillOf(0), enemies[0]->Owner().Position());
    tour.TakePicture("a skill is aimed");
    battle.Lift();
    tour.Wait(0.6);
    tour.TakePicture("it falls");
    tour.Tap("II");
    tour.TakePicture("a pause");
    tour.Tap("Give up");
    tour.WaitForWindow(UIName::UI_BattleSetting_win);
    tour.TakePicture("giving up");
    tour.Tap("Continue");
    tour.Tap("Continue");
    battle.field->defenderBase->Damage({.damage = 0.7f * battle.field->defenderBase->health});
    battle.field->attackBase->Damage({.damage = 1e9f});
    tour.Wait(1);
    tour.TakePicture("the base falls");
    tour.WaitFor("Defeat");
    tour.Wait(1);
    tour.TakePicture("a defeat");
}

TOUR_STOP(Titan) {
    BattlePlayer battle{tour};
    for (const int hero : {20003, 20019, 20004}) tour.GiveHero(hero, 10);
    tour.GiveBuilding(HallPlayer::kHangarPlot, BuildType::Assembly);  // wakes the titan
    tour.Start();
    Model<ChapterModel>()->titanInBattle = true;
    battle.Load(304, {20003, 20019, 20004});
    tour.Wait(5);
    tour.TakePicture("he is on his way");
    const auto titan = battle.screen->Owner().FindInside("titanParent")->GetComponentInChildren<BattleLander>();
    for (int second = 0; second < 30; ++second) {  // soldiers keep the husks away from the landing place
        tour.Tap(battle.MiddleOf(*battle.screen->SoliderLanders()[second % 4]));
        tour.Wait(0.7);
    }
    tour.Tap(battle.MiddleOf(*titan));
    tour.Wait(2.3);
    tour.TakePicture("he has come");
}

TOUR_STOP(Victory) {
    BattlePlayer battle{tour};
    battle.Enter({20003, 20019, 20004});
    for (int card = 0; card < 4; ++card) {
        tour.Tap(battle.MiddleOf(*battle.screen->SoliderLanders()[card]));
        tour.Wait(2.5);
    }
    battle.field->defenderBase->Damage({.damage = 1e9f});
    tour.Tap("Skip");  // the conversation after the victory
    tour.WaitFor("Victory");
    tour.Wait(1.2);
    tour.TakePicture("the heroes have won");
    tour.Wait(3);
    tour.TakePicture("a victory");
}

// The last mission of the first evening: the husks come to the player's city.
TOUR_STOP(SecondNight) {
    constexpr int kSecondNight = 202;
    const std::vector<int> team = {20001, 20003, 20007};
    for (const int hero : team) tour.GiveHero(hero);
    tour.GiveHero(20010);  // otherwise a guide would lead the player to recruit this hero after the defeat
    tour.GiveShipLevel(8);
    tour.Change([](server::Player& player) { player.Get<Msg::ExpeditionList>().curExpeditionId = kSecondNight; });
    tour.Start();
    tour.Ask<Msg::Result>(RouteName::StartPve, Msg::StartPve{.expeditionId = kSecondNight, .heros = team});
    BattlePlayer battle{tour};
    battle.Load(kSecondNight, team);
    tour.TakePicture("the city behind the heroes");
    tour.Wait(8);
    tour.TakePicture("the first husks come");
    battle.field->attackBase->Damage({.damage = 1e9f});
    tour.WaitFor("Defeat");
    tour.Wait(1);
    tour.TakePicture("a defeat without training");
}

TOUR_STOP(OpeningBattle) {
    tour.Start();
    UIManager::LoadSceneForName(SceneName::VIDEO_NAME);  // as the tutorial does
    for (int lesson = 0; lesson < 3; ++lesson) {
        tour.WaitUntil([] { return Clock::TimeScale() == 0; }, "a lesson");
        tour.Wait(1);
        if (lesson == 1) tour.TakePicture("a lesson");
        tour.Drag(BattlePlayer::MiddleOf(*SceneObject::FindComponent<VideoSkill>()), Vector2(1000, 600));
    }
    tour.Wait(2);  // the player fights freely
    tour.Drag(BattlePlayer::MiddleOf(*SceneObject::FindComponent<VideoSkill>()), Vector2(1000, 600));
    tour.Wait(10);
    tour.Tap("Skip");
    tour.Wait(4);
    tour.TakePicture("the film");
}
