#pragma once
#include "battle/field/OvrenRTSManager.h"
#include "battle/field/RTSUnitManager.h"
#include "battle/field/units/BattleBuildingController.h"
#include "battle/field/units/UnitController.h"
#include "battle/screen/Battle.h"
#include "battle/screen/BattleLander.h"
#include "battle/screen/SkillItem.h"
#include "engine/input/Input.h"
#include "engine/render/Camera.h"
#include "gds/ExpeditionMission.h"
#include "hero/campaign/ChapterModel.h"
#include "hero/roster/HeroModel.h"
#include "tests/support/Playthrough.h"
#include "ui/windows/UIManager.h"

// Plays battles for tests and for the tour.
struct BattlePlayer {
    Playthrough& game;
    Handle<OvrenRTSManager> field;
    Handle<Battle> screen;

    // Goes from the launch into the first mission with these heroes, and waits until the fight begins.
    void Enter(const std::vector<int>& heroes) {
        EnterCountDown(heroes);
        WaitForFight();
    }
    void EnterCountDown(const std::vector<int>& heroes) {
        for (const int hero : heroes) game.GiveHero(hero, 10);
        game.GiveHero(20010);  // otherwise a guide would lead the player to recruit this hero after a defeat
        game.Start();
        for (const char* step : {"Missions", "The crater's rim", "Fight"}) game.Tap(step);
        ChooseTeam(heroes);
        game.Tap("Into battle");
        game.Wait(0.5);
        if (game.Sees("Confirm")) game.Tap("Confirm");  // less than three heroes have less than the recommended power
        game.Tap("Skip");  // skips the conversation before the battle
    }

    // Replaces the team that the game proposes.
    void ChooseTeam(const std::vector<int>& heroes) {
        const auto proposed = Model<ChapterModel>()->GetSelectHeroList();
        for (const auto& list : {proposed, heroes})
            for (const int hero : list) game.Tap(Model<HeroModel>()->GetHeroDataForId(hero)->GetHeroName());
    }

    // Goes from the city into any mission, without asking the server.
    void Load(int missionId, const std::vector<int>& heroes) {
        const auto mission = ExpeditionMissionManager::Instance()->GetDataByID(missionId);
        for (const int hero : heroes) Model<ChapterModel>()->AddSelectHeroId(hero);
        Model<ChapterModel>()->InitBattleData(mission);
        UIManager::LoadSceneForName(mission->GetScene());
        game.WaitForWindow(UIName::UI_Battle);
        if (mission->GetPlot() > 0 && Model<ChapterModel>()->CountStars(missionId) == 0) game.Tap("Skip");
        WaitForFight();
    }

    void WaitForFight() {
        field = SceneObject::FindComponent<OvrenRTSManager>();
        screen = SceneObject::FindComponent<Battle>();
        game.WaitUntil([&] { return screen->GetStartBattleFlag(); }, "the fight");
    }

    static Vector2 OnScreen(Vector3 place) { return Vector2(Camera::Main()->WorldToScreen(place)); }
    static Vector2 MiddleOf(const Component& part) { return Vector2(part.Owner().Position()); }
    Vector2 SkillOf(size_t card) const { return MiddleOf(*screen->HeroBattleLanders().at(card)->Skill); }

    // Moves a single finger to `point` and runs two frames.
    void Put(TouchPhase phase, Vector2 point) {
        Input::Current().PutTouch(0, phase, point);
        game.Step(2);
    }
    // Drags a card to that place of the field and keeps the finger down.
    void Pull(Vector2 from, Vector3 place) {
        Put(TouchPhase::Began, from);
        Put(TouchPhase::Moved, from + Vector2(0, 150));
        Put(TouchPhase::Moved, OnScreen(place));
    }
    void Lift() { Put(TouchPhase::Ended, Input::Current().PointerPosition()); }
};
