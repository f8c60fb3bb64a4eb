/*
 * Checks what surrounds the fighting: a field run by RTSManager, aiming, selecting on the screen
 * and on the small map, timed departures, the choice of a team, and saved files. Several tests
 * build a small scene from a template and then let time pass, because its components do their work
 * in later frames. Others start a mission or use a class on its own.
 */
#include "battle/field/MarchModel.h"
#include "battle/field/Skill.h"
#include "battle/field/StageInfo.h"
#include "battle/field/tests/BattleTest.h"
#include "battle/field/weapons/Aoe.h"
#include "battle/opening/InitUnitPoint.h"
#include "battle/passive/RTSManager.h"
#include "battle/passive/UnitSelection.h"
#include "core/OvrenEventManager.h"
#include "engine/render/Camera.h"
#include "engine/render/Renderer.h"

namespace {

using StageTest = BattleTest;

TEST_F(StageTest, WhereNobodyLeadsTheOtherManagerBuildsAndReports) {
    Model<ChapterModel>()->AddSelectHeroId(kFighter);
    Model<ChapterModel>()->InitBattleData(ExpeditionMissionManager::Instance()->GetDataByID(103));
    const auto field = Template::Parse(R"(
        <object class="RTSManager" unitSelection="this" battleMap="map" mParentGo="this" mEnemyGO="this">
            <UnitSelection/>
            <object name="map" class="BattleMap">
                <copy of="Model/Unit/Outpost" id="selfBase"/><copy of="Model/Unit/Furnace" id="enemyBase"/>
                <object id="enemyPosition"/><object id="towersGo"/>
            </object>
            <object class="ClosePlacementPlane" planeName="left"><object id="red"/><object id="yellow"/></object>
        </object>)",
                                       "field")
                           ->Instantiate();
    Pass(0.1);
    const auto manager = RTSManager::GetInstance();
    const auto& lists = *manager->unitSelection;
    EXPECT_EQ(field->GetComponentsInChildren<BattleBuildingController>().size(), 3u);
    EXPECT_EQ(manager->GetDefenderMaxBaseHP(), Model<ChapterModel>()->GetBattleData()->defenderBaseHp);

    manager->LoadAttackTroopsByTeamIndex(1, Vector3(0));
    manager->LoadDefenderTroops();
    EXPECT_EQ(lists.GetUnitListForGroup(-1).size(), 4u);
    EXPECT_EQ(lists.GetEnemysList(1).size(), 1u) << "the first team only";
    EXPECT_EQ(lists.GetSelfGroupListWithoutTeamId(-1, 2).size(), 3u);
    EXPECT_FALSE(lists.GetUnitControllersByTeam(0, 1));
    Msg::EndPve report;
    lists.GetEndBattleAttackGroup(report);
    EXPECT_EQ(report.heros, std::vector{kFighter});
    EXPECT_EQ(report.troops.size(), 3u);

    // This counts once: the second "left" repeats the first, and there is no plane called "right"
    // here. The yellow message then takes the count back from 1 to 0.
    for (const char* plane : {"left", "left", "right"}) OvrenEventManager::SendMessage(EventName::Plane_Red, plane);
    EXPECT_EQ(manager->RedNum, 1);
    OvrenEventManager::SendMessage(EventName::Plane_Yellow, "left");
    EXPECT_EQ(manager->RedNum, 0);
}

TEST_F(StageTest, ItAimsAtWhoIsWithinReachAndOtherwiseAhead) {
    Begin(101, {kScout});
    Pass(2.5);
    const auto hero = battle->GetHeroControllerForId(kScout);
    const Vector3 here = hero->Owner().Position();
    Vector3 position;
    EXPECT_EQ(RTSManager::GetUseSkillPosition(*hero->fightSkill, *hero, position, true).Get(), hero.Get());
    // The table gives the distance in thousandths: 8000 would mean 8 ahead of the hero.
    EXPECT_NEAR(glm::distance(position, here), hero->fightSkill->GetSkillValue()[2] / 1000, 0.01);

    const auto enemy = AddDummy(here + Vector3(5, 0, 3));
    Pass(1.5);
    RTSManager::GetUseSkillPosition(*hero->fightSkill, *hero, position, true);
    EXPECT_EQ(position, enemy->Owner().Position());
    EXPECT_EQ(hero->targetController.Get(), enemy.Get());
}

TEST_F(StageTest, ABoxOnTheScreenSelectsTheGroundBetweenItsCorners) {
    Begin(101, {kScout});
    Pass(0.5);
    UnitSelection& selection = *RTSManager::GetInstance()->GetUnitSelection();
    const Vector3 middle = UnitSelection::GroundPositionFromScreenAndYOffGround(Camera::Main()->PixelSize() / 2.f, 0);
    // The drag starts at the larger x and ends at the smaller one, so Select has to sort the
    // corners: x from -4 to 6 and z from -3 to 5 around the middle.
    selection.startLoc = Vector2(Camera::Main()->WorldToScreen(middle + Vector3(6, 0, -3)));
    selection.endLoc = Vector2(Camera::Main()->WorldToScreen(middle + Vector3(-4, 0, 5)));
    selection.Select();
    const Rect box = selection.selectionRect;
    EXPECT_LT(glm::distance(Vector2(box.x, box.y), Vector2(middle.x - 4, middle.z - 3)), 0.5f);
    // `width` and `height` hold the opposite corner, not a size. Around a middle at (0, 0) the
    // rectangle is about (-4, -3, 6, 5) and not (-4, -3, 10, 8). The tolerance allows for the way
    // through screen coordinates.
    EXPECT_LT(glm::distance(Vector2(box.width, box.height), Vector2(middle.x + 6, middle.z + 5)), 0.5f);
}

TEST_F(StageTest, ATapOnTheSmallMapMeansTheGroundThere) {
    UnitSelection selection;
    selection.mapWorldBounds = {-20, -30, 120, 60};
    selection.mapLocalBounds = {0, 700, 240, 120};
    // x = 40 is 60 of 120 across the world, so half of 240 gives 120. z = 15 is 45 of 60 up, which
    // leaves a quarter of 120 from the top: 700 + 30 = 730.
    const Vector2 onMap = selection.Determine2dLoc({40, 0, 15});
    EXPECT_EQ(onMap, Vector2(120, 730)) << "it is measured from the top";
    // The point on the map carries no height, so the way back sets 100 instead of the former 0.
    EXPECT_EQ(selection.Determine3dLoc(onMap), Vector3(40, 100, 15));
}

TEST_F(StageTest, TemplatesDescribeSkillsAndTheLookOfTheGround) {
    const auto stage = Template::Parse(R"(
        <object>
            <object><Skill targetType="SELF"/></object>
            <object><Skill targetType="ENEMY" rangeRadius="5"/></object>
            <object><Skill targetType="ENEMY" rangeRadius="5" rangeAngle="30"/></object>
            <model name="ground"><cube size="1"/><TerrainMatReplace mat="effects/ChapterGround"/></model>
        </object>)",
                                       "stage")
                           ->Instantiate();
    const auto ground = stage->FindChild("ground")->GetComponent<Renderer>();
    // Read before time passes, since TerrainMatReplace swaps the material only then.
    const auto before = ground->GetMaterial();
    Pass(0.1);
    const auto skills = stage->GetComponentsInChildren<Skill>();
    EXPECT_FALSE(skills[0]->ValidArea());
    EXPECT_TRUE(dynamic_cast<const CircleArea*>(skills[1]->ValidArea()));
    EXPECT_TRUE(dynamic_cast<const FanArea*>(skills[2]->ValidArea()));
    EXPECT_NE(ground->GetMaterial(), before);
}

TEST_F(StageTest, TheThirdTeamsSceneBeginsWhenItsHeroComes) {
    const auto map = Template::Parse(R"xml(
        <object>
            <object name="AnimClip">
                <object name="first" active="false"><HeroPlayable index="StartGame"/></object>
                <object name="third" active="false"><HeroPlayable index="GetThirdTeam"/></object>
            </object>
            <object name="gate"><SphereCollider isTrigger="true" radius="2"/><GetHeroEvent/></object>
            <object name="hero"><SphereCollider radius="1"/></object>
        </object>)xml",
                                     "map")
                         ->Instantiate();
    map->SetName("MAP_DEMO(Clone)");
    map->FindChild("hero")->SetTag("gethero");
    // Both spheres lie at the same place and so touch at once; the hero needn't move.
    Pass(0.3);
    EXPECT_FALSE(map->FindChild("hero"));
    // `true` also finds inactive objects; without it, the lookup of "first" would come back empty.
    EXPECT_TRUE(map->FindInside("third", true)->IsActive());
    EXPECT_FALSE(map->FindInside("first", true)->IsActive());
}

TEST_F(StageTest, WhoHasComeAnotherWayLeavesTheStageAtItsTime) {
    Begin(101);
    const auto enemy = AddDummy(Vector3(30, 0, 0));
    Pass(1.5);
    const auto point = Template::Parse("<InitUnitPoint isDefender='true' delayDie='2'/>", "point")
                           ->Instantiate()
                           ->GetComponent<InitUnitPoint>();
    point->DelayUnitDie(enemy);
    // The departure has stages: before 2 seconds the enemy is an ordinary unit, by 2.2 it is
    // marked as fallen but still active, and by 2.7 it is switched off.
    Pass(1.9);
    EXPECT_TRUE(enemy->IsLive() && enemy->Owner().Tag() == "Unit");
    Pass(0.3);
    EXPECT_EQ(enemy->Owner().Tag(), "dieUnit");
    EXPECT_TRUE(enemy->Owner().IsActive());
    Pass(0.5);
    EXPECT_FALSE(enemy->Owner().IsActive());
}

TEST_F(StageTest, ASixthHeroJoinsTheChoiceButNoSlot) {
    MarchModel team;
    std::vector<Ref<HeroData>> heroes;
    for (int id = 20001; id <= 20006; ++id) {
        heroes.push_back(MakeRef<HeroData>(MakeRef<Msg::Hero>(Msg::Hero{.heroId = id})));
        team.ChangeSelectData(heroes.back(), MarchModel::kAnySlot);
    }
    EXPECT_EQ(team.GetSelectedById(4), heroes[4]);
    // Choosing a hero again takes him out, and InitLastTeamInfo does the same to the hero in slot
    // 2. The gaps stay: 20006 doesn't move up into them, though he is in the list of those chosen.
    team.ChangeSelectData(heroes[1], MarchModel::kAnySlot);
    team.InitLastTeamInfo(2, heroes[2]);
    EXPECT_FALSE(team.GetSelectedById(1) || team.GetSelectedById(2));
    EXPECT_EQ(team.GetDefenceTeamData(), (std::vector{20001, 20004, 20005, 20006}));
}

TEST_F(StageTest, AStageAndAFightShareTheirFile) {
    const std::string package = Files::PackageFolder();
    // Saving writes to the cache folder but loading reads from the package folder, so both must be
    // the same folder here.
    Files::SetPackageFolder(Files::CacheFolder());
    StageInfo{.EnemyList = {{.Name = "husk", .Position = {1, 2, 3}}}, .MapName = "plain"}.SaveToConfig(7);
    const Json file = Json::Parse(Files::ReadText(Files::CacheFolder() + "/data/rts/stage/7.json"));
    EXPECT_EQ(file["EnemyList"][size_t{0}]["Position"]["z"].AsNumber(), 3);
    EXPECT_EQ(StageInfo::LoadFromConfig(7).EnemyList.at(0).Name, "husk");
    FightInfo{.FightList = {{.Id = 5}}}.SaveToConfig(7);
    // Saving the fight under the same number has replaced the stage's file, and a file without
    // EnemyList loads as an empty list.
    EXPECT_TRUE(StageInfo::LoadFromConfig(7).EnemyList.empty());
    EXPECT_THROW(FightInfo::LoadFromConfig(8), FileError);

    const auto area = SceneObject::Create("area")->AddComponent<Aoe>();
    area->ID = 7;
    area->Info.Delay = 0.5f;
    area->SaveAoeInfo();
    // Cleared so that the value has to come back from the file.
    area->Info = {};
    area->LoadAoeInfo();
    EXPECT_EQ(area->Info.Delay, 0.5f);
    // The folder is global, so later tests would otherwise read their data from the cache.
    Files::SetPackageFolder(package);
}

}  // namespace
