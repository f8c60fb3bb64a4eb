#include "battle/field/OvrenRTSManager.h"
#include "battle/field/RTSUnitManager.h"
#include "battle/field/UnitAttackConfigModel.h"
#include "battle/field/units/UnitController.h"
#include "city/screen/EffectModel.h"
#include "core/PlayerPreferenceData.h"
#include "engine/content/Scenes.h"
#include "engine/device/Preferences.h"
#include "engine/render/Camera.h"
#include "gds/ExpeditionMission.h"
#include "gds/FightSkill.h"
#include "hero/campaign/ChapterModel.h"
#include "hero/roster/HeroModel.h"
#include "net/ModelManager.h"
#include "player/PlayerInfoModel.h"
#include "tests/tour/Tour.h"
#include "ui/windows/UIManager.h"

// The battlefields during a fight, without the screen over them and without a server.

static void Register(std::initializer_list<Ref<BaseModel>> models) {
    ModelManager::GetInstance().UnRegisterModel();
    for (const Ref<BaseModel>& model : models) ModelManager::GetInstance().RegisterModel(model);
}

// Two waves come at once, and a hero casts a skill.
static void ShowFight(Tour& tour, int mission, const std::vector<int>& heroes) {
    const auto campaign = Model<ChapterModel>();
    const auto row = ExpeditionMissionManager::Instance()->GetDataByID(mission);
    campaign->ClearAllSelectedDatas();
    for (const int hero : heroes) campaign->AddSelectHeroId(hero);
    campaign->InitBattleData(row);
    // As if the player had already heard the conversation before the battle.
    Preferences::SetText(fmt::format("{}0_{}", PlayerPreferenceData::BattlePlot, mission), "pass");
    Scenes::Current().Load(row->GetScene());
    tour.Wait(1);
    UIManager::CloseAllUi(/*closeNow=*/true);
    const auto battle = SceneObject::FindComponent<OvrenRTSManager>();
    tour.TakePicture(row->GetScene());

    battle->SetStartCalPosition();
    for (int wave = 0; wave < 2; ++wave) battle->LoadDefenderTroops();
    for (const auto& stack : campaign->GetMyTroopsData())
        if (!stack->isHero) battle->LoadAttackTroopsByTeamIndex(stack->teamIndex, battle->GetLanderPosition());
    tour.Wait(1.5);
    for (const int hero : heroes)  // without a server, they are at the first level
        if (const auto unit = battle->GetHeroControllerForId(hero))
            unit->health = unit->maxHealth = 40 * unit->maxHealth;
    tour.Wait(8.5);
    const auto hero = battle->GetHeroControllerForId(heroes.front());
    const auto enemy = battle->GetUnitManager()->FindEnemyUnit(hero->group, hero->Owner().Position());
    battle->UseSkill(*hero->fightSkill, *hero, enemy->Owner().Position());
    tour.Wait(1);
    // As near as players see a fight, with the front in the middle
    Camera::Main()->Owner().SetPosition({enemy->Owner().Position().x - 8, 9, -14.5f});
    tour.TakePicture("a fight there");
}

TOUR_STOP(Battlefields) {
    Register({MakeRef<ChapterModel>(), MakeRef<HeroModel>(), MakeRef<UnitAttackConfigModel>(), MakeRef<EffectModel>(),
              MakeRef<PlayerInfoModel>()});
    Model<UnitAttackConfigModel>()->InitData();
    Model<PlayerInfoModel>()->ReceivePlayerInfoMessage(MakeRef<Msg::PlayerInfo>(Msg::PlayerInfo{.name = "Ada"}));
    ShowFight(tour, 106, {20007, 20003, 20005});
    ShowFight(tour, 107, {20007, 20003, 20005});
    ShowFight(tour, 304, {20003, 20001, 20002, 20005});
    ShowFight(tour, 404, {20017, 20001, 20008});
    ShowFight(tour, 504, {20005, 20001, 20021});
    for (const int behindTheGate : {604, 704, 804, 904, 1006, 1202})
        ShowFight(tour, behindTheGate, {20003, 20019, 20015});
    UIManager::Instance()->Owner().DestroyNow();  // with the screen of the battle; the game brings its own
    Register({});
}
