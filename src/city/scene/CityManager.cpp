#include "city/scene/CityManager.h"

#include <glm/geometric.hpp>

#include "alliance/members/AllianceModel.h"
#include "app/App.h"
#include "city/buildings/BuildingInfoModel.h"
#include "city/scene/BlockButtonModel.h"
#include "city/scene/BlockStatus.h"
#include "city/scene/FanPopup.h"
#include "city/scene/ZNRtsCameraController.h"
#include "city/scene/plain/PlainStage.h"
#include "city/scene/props/CellphoneVibrate.h"
#include "city/screen/City.h"
#include "city/screen/TopBar.h"
#include "content/AssetManager.h"
#include "content/QualityManager.h"
#include "core/AudioManager.h"
#include "core/InputSystem.h"
#include "core/OvrenEventManager.h"
#include "core/OvrenUtils.h"
#include "core/ZNGameState.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/CanvasGroup.h"
#include "engine/render/MeshRenderer.h"
#include "events/tutorial/OvrenTaskManager.h"
#include "events/tutorial/opening/FirstNight.h"
#include "hero/campaign/ChapterChooseHero.h"
#include "hero/campaign/ChapterModel.h"
#include "hero/roster/HeroModel.h"
#include "hero/roster/growth/ExpsItem.h"
#include "net/ModelManager.h"
#include "platform/OvrenLocalEventLogManager.h"
#include "player/PlayerInfoModel.h"
#include "rules/TaskKindId.h"
#include "ui/windows/ModelViewer.h"
#include "ui/windows/UIManager.h"
#include "world/features/RaderModel.h"

BIND(CityManager, BoardGroup, CineTransfer, ArtResourceRoot, lockBlockPosition, troopShips, MoveRtsCameraWaitTime)

namespace {

// Seconds from the end of loading until the city counts as complete, and from the end of the main ship's upgrade until
// the popups about its new level.
constexpr double kCalm = 1;
constexpr double kRequestInterval = 0.2;
constexpr float kVeilFades = 0.4f;  // seconds
// Seconds without music after a mission, so that a victory's fanfare rings out. If the player stays in the campaign's
// map, its own music begins sooner.
constexpr double kFanfareRings = 7.5;

// After a defeat, leads to the hero who can be promoted or trained now. Returns false if there is none.
bool LeadToTraining() {
    const auto heroes = Model<HeroModel>();
    int highest = 0;
    for (const auto& [id, hero] : heroes->GetOwnHeroDatas()) highest = std::max(highest, hero->level);
    if (!FindPupil(highest + 1) && !heroes->FindForPromotion(highest + 1)) return false;
    OvrenTaskManager::Get().StarGuideTask({1, highest + 1}, TaskKindId::TeachHeroes, 0);
    return true;
}

// Opens the window that the player chose when leaving the battle.
void GoOnAfterBattle() {
    const auto campaign = Model<ChapterModel>();
    if (!campaign) return;
    const std::pair<bool*, std::string_view> ways[] = {{&campaign->StarBattleFlag, UIName::UI_Expedition},
                                                       {&campaign->IsRecruteHero, UIName::UI_Gacha},
                                                       {&campaign->IsHeroLevelUp, UIName::UI_HeroList},
                                                       {&campaign->IsOpenTech, ""}};
    const auto way = std::ranges::find_if(ways, [](const auto& one) { return *one.first; });
    if (way == std::end(ways)) return;
    *way->first = false;
    if (way->second == UIName::UI_HeroList && LeadToTraining()) return;
    // Pauses the city's music before the window loads, because it has just begun.
    if (way->second == UIName::UI_Expedition && !Model<RaderModel>()->IsPlayerAttack())
        AudioManager::PauseMusic(kFanfareRings);
    // After a call for heroes, Back leads to the next try.
    if (way->second == UIName::UI_Gacha && !ChapterChooseHero::OpenFor(campaign->GetCurrentExpeditionId()))
        UIManager::OpenMenuUI(UIName::UI_Expedition);
    if (!way->second.empty()) UIManager::OpenMenuUI(way->second);
}

Handle<SceneObject> PlaceUnder(const Handle<SceneObject>& parent, const std::string& name) {
    const auto model = AssetManager::Instance()->LoadPrefab(name, AssetManager::ArtResDelayLoading_Path);
    const auto object = model ? model->Instantiate(parent) : nullptr;
    if (object) object->SetName(name);
    return object;
}

// Covers the city, the main screen and the news, but no other windows: one of them may open after a battle. The veil
// continues the picture of the transition screen, which is another one before the opening battle.
Handle<SceneObject> CoverCity() {
    const auto veil = AssetManager::Instance()->LoadPrefab(FirstNight::IsToCome() ? "Watcher" : "CityVeil");
    if (!veil) return nullptr;
    const auto cover = veil->Instantiate(&UIManager::GetCanvas()->Owner());
    cover->SetSiblingIndex(UIManager::GetMenuRoot()->SiblingIndex());
    return cover;
}

}  // namespace

void CityManager::OnCreate() {
    loadingHold_.emplace(TouchHold::Of::Scene);
    App::SetGameMode(GameMode::City);
    mInstance = this;
    const auto listen = [this](EventName name, auto operation) {
        OvrenEventManager::RegisterMessage(name, this, operation);
    };
    listen(EventName::RecycleTips, &CityManager::RecycleBuildingTips);
    listen(EventName::RefreshBuildTips, &CityManager::InitBuildTipsForBlockId);
    listen(EventName::ReConnect_Login, &CityManager::OnReconnect);
    listen(EventName::RecycleBuilding, &CityManager::DestroyBuilding);
    listen(EventName::MainPlainExpandFinish, &CityManager::ShowLockModel);
    listen(EventName::MainPlainExpandFinish, &CityManager::ChangeCameraSpaceLimit);
    listen(EventName::MainPlainExpandHideObjs, &CityManager::HideLockModel);
    listen(EventName::ShipUpgradeFinish, &CityManager::CelebrateShip);
    UIManager::Instance()->onLeavingScene.Add(this, &CityManager::OnLeavingScene);
    veil_ = CoverCity();
}

void CityManager::OnStart() {
    OvrenLocalEventLogManager::RecordEvent("100220");
    CineTransfer->SetActive(false);
}

// Destroys the city before the next scene loads, so that nothing new can begin in it.
void CityManager::OnLeavingScene() {
    if (const auto& camera = ZNRtsCameraController::Instance()) camera->SetEnabled(false);
    Owner().DestroyNow();
}

void CityManager::OnDestroy() {
    if (mInstance.Get() == this) mInstance = nullptr;
    if (veil_) veil_->Destroy();
    if (isUnderModel_ && UIManager::Instance()) UIManager::GetHUDRoot()->SetActive(true);
}

// ---- Loading

void CityManager::OnFrame() {
    HideHudUnderModel();
    const Stage stage = loadSceneDataIndex;
    if (stage == Stage::Done) return;
    if (stage == Stage::Blocks || stage == Stage::Locks) RestBehindVeil();
    if (stage == Stage::Blocks && PlaceNextBlock()) return;
    if (stage == Stage::Locks && PlaceNextLock()) return;
    // Advances to the next stage before running this one. Otherwise a stage that throws an exception would be repeated
    // in every frame.
    loadSceneDataIndex = static_cast<Stage>(static_cast<int>(stage) + 1);
    switch (stage) {
        case Stage::Bars: return OpenBars();
        case Stage::MainScreen: SetCityObject(); return GoOnAfterBattle();
        case Stage::Touch: return ShowScreens();
        case Stage::Blocks: return FinishBlocks();
        case Stage::Ships:
            behindVeil_.Lift();  // the veil still covers the first drawing of the whole city, which takes longest
            return CalTroopShipCount();
        case Stage::Announce:
            LiftVeil();
            // These two start first, because DoAfterSceneChanged may throw an exception. Without them, the tutorial
            // would wait forever for Load_FinishCity, and the player couldn't touch anything.
            StartRoutine(ShowTips());
            StartRoutine(DoneLoad());
            if (const auto tasks = OvrenTaskManager::Instance()) tasks->DoAfterSceneChanged();
            return;
        default: return;
    }
}

void CityManager::OpenBars() {
    if (!OvrenTaskManager::IsInGuide()) loadingHold_.emplace();
    UIManager::GetModelObject();
    plainLands = BoardGroup->GetComponentsInChildren<MainPlainLand>(true);
    // All blocks are registered at once, because a window can lead the player to one while the buildings are still
    // loading.
    for (const auto& land : plainLands) buildGoDict[land->blockId] = land;
    topBar = Cast<TopBar>(UIManager::OpenMenuUI(UIName::UI_TopBar));
    topBar->Owner().SetActive(false);
    fanPopup = Cast<FanPopup>(UIManager::OpenMenuUI(UIName::UI_FanPopup));
    fanPopup->Hide(/*instant=*/true);
    UIManager::Instance()->onOpening.Add({this, [this] {
                                              if (fanPopup) fanPopup->Hide(/*instant=*/false);
                                          }});
}

void CityManager::GiveTouches() {
    loadingHold_.reset();
    if (const auto state = App::GameState) state->ActiveTouch();
}

void CityManager::ShowScreens() {
    isLoadCityFinish = true;
    topBar->Owner().SetActive(true);
    topBar->InitTopPosition();
    // The bar lies above the veil, because other windows need it.
    if (veil_ && UIManager::CurrentUI()) topBar->HideCanvasGroup();
    if (!OvrenTaskManager::IsInGuide()) GiveTouches();
}

// Keeps the city from being drawn while the veil covers it, so that it loads several times as fast on a slow device. A
// window that fills the screen meanwhile hides the city by itself.
void CityManager::RestBehindVeil() {
    if (veil_ && UIManager::CurrentUI())
        behindVeil_.HideCity();
    else
        behindVeil_.Lift();
}

void CityManager::LiftVeil() {
    if (!veil_) return;
    const auto group = veil_->GetOrAddComponent<CanvasGroup>();
    group->SetCatchesTouches(false);
    Tweener::Fade(group, 0, kVeilFades);
    Tweener::Fade(topBar->GetComponent<CanvasGroup>(), 1, kVeilFades);
    veil_->DestroyAfter(kVeilFades);
}

bool CityManager::PlaceNextBlock() {
    if (cityDataIndex >= plainLands.size()) return false;
    const Handle<MainPlainLand> land = plainLands[cityDataIndex++];
    const int block = land->blockId;
    const auto buildings = Model<BuildingInfoModel>();
    const auto row = buildings->GetBuildingDataForBlockId(block);
    const auto type = row ? BuildingInfoModel::GetBuildingTypeForId(row->GetType()) : nullptr;
    if (!row) CreateTileBlock(block);
    if (type && buildings->GetShipLevel() >= type->GetAppearShipLevel()) CreateBuilding(block, row);
    buildings->RefreshLevelData(block);
    return true;
}

void CityManager::FinishBlocks() {
    const auto buildings = Model<BuildingInfoModel>();
    for (const auto& job : Model<JobModel>()->GetBuildJobOperations()) {
        const auto target = BuildingLevelManager::Instance()->GetDataByID(job->id);
        if (target && !buildings->GetBuildingDataForBlockId(job->blockId))
            CreateBuilding(job->blockId, target, /*isCreate=*/true);
    }
    buildings->CheckAllBuildingUpgradeStatus();
    blockStatusDict.clear();
    for (const auto& land : plainLands) {
        if (buildings->IsUnLockBlockId(land->blockId) || !land->IsEmpty()) continue;
        land->isLock = true;
        const Area area = BlockButtonModel::GetUnlockTableDataForBlockId(land->blockId);
        if (area && blockStatusDict.try_emplace(area->GetId()).second) lockTables.push_back(area);
    }
}

bool CityManager::PlaceNextLock() {
    if (lockModelIndex >= lockTables.size()) return false;
    const Area area = lockTables[lockModelIndex++];
    const auto anchor = AnchorOf(area);
    if (!anchor || !blockStatusDict.contains(area->GetId())) return true;
    if (const auto model = AssetManager::Instance()->LoadPrefab(area->GetModel(), AssetManager::BuildingModle_path)) {
        const auto barrier = model->Instantiate(anchor)->GetComponent<BlockStatus>();
        barrier->Init(area);
        blockStatusDict[area->GetId()] = barrier;
        PlaceGrowth(*area, barrier->Owner());
    }
    anchor->SetActive(Model<BuildingInfoModel>()->GetShipLevel() >= area->GetAppearShipLevel());
    return true;
}

// Covers the closed blocks of an area with plants and wreckage, except the one on which its barrier stands.
void CityManager::PlaceGrowth(const Ovren::GDS::UnlockTable& area, SceneObject& barrier) {
    constexpr int kKinds = 3;
    for (const int block : area.GetIncludeLand()) {
        const auto land = GetMainPlainLandByBlockId(block);
        if (!land || !land->IsEmpty() || glm::distance(land->Owner().Position(), barrier.Position()) < 1) continue;
        const auto growth = AssetManager::Instance()->LoadPrefab(fmt::format("Wild_{}", block % kKinds),
                                                                 AssetManager::BuildingTileModle_path);
        if (growth) growth->Instantiate(&barrier)->SetPosition(land->Owner().Position());
    }
}

Routine CityManager::ShowTips() {
    co_await RealSeconds(kCalm);
    isFilled_ = true;
    OvrenEventManager::SendMessage(EventName::Load_FinishCity);
}

Routine CityManager::DoneLoad() {
    ChangeCameraSpaceLimit(true);
    co_await EndOfFrame();
    if (const auto alliance = Model<AllianceModel>()) alliance->IsNeedHelpOther();
    co_await EndOfFrame();
    Owner().AddComponent<CellphoneVibrate>();
    co_await EndOfFrame();
    if (const auto team = NpcPatrolTeam()) team->SetActive(true);
    co_await EndOfFrame();
    if (loadingHold_) GiveTouches();
}

void CityManager::OnReconnect() { StartRoutine(RefreshAfterReconnect()); }

// After a lost connection, continues the tutorial, if any, and fetches the alliance's news. Sends one request after the
// other, so that the new connection isn't flooded.
Routine CityManager::RefreshAfterReconnect() {
    if (Model<PlayerInfoModel>()->GetFTE() && cityUIObject) cityUIObject->CheckNewPlayerGuide();
    co_await EndOfFrame();
    co_await Seconds(kRequestInterval);
    Model<AllianceModel>()->IsNeedHelpOther();
    co_await Seconds(kRequestInterval);
    Model<AllianceModel>()->GetSelfAllianceRelations();
}

// ---- The screens

bool CityManager::IsShowMenu() {
    const auto campaign = Model<ChapterModel>();
    return campaign && (campaign->StarBattleFlag || campaign->IsRecruteHero || campaign->IsHeroLevelUp);
}

Handle<City> CityManager::GetCityObject(bool isSetNull) {
    if (isSetNull) cityUIObject = nullptr;
    return cityUIObject;
}

Handle<City> CityManager::SetCityObject() { return cityUIObject = Cast<City>(UIManager::OpenMenuUI(UIName::UI_City)); }

// Announces a new level of the main ship a moment later. If the level has arrived only after the end of its job,
// nothing else has announced it.
void CityManager::CelebrateShip() {
    if (cityUIObject) cityUIObject->ExpectHints();
}

// Hides the bubbles and locks over the city while a 3D model fills the screen, because they would be drawn over it.
// Shows them again afterwards.
void CityManager::HideHudUnderModel() {
    const auto viewer = UIManager::GetDisplayModel();
    const bool isCovered = viewer && (viewer->GetModelObject() || viewer->GetSingleModelObject());
    const bool wasCovered = std::exchange(isUnderModel_, isCovered);
    // This is repeated in each frame, because closing windows show the HUD again.
    if (isCovered || wasCovered) OvrenUtils::HideHudRoot(/*isShown=*/!isCovered);
}

// If `needChange` is true, sets how far the camera may move: farther once the first stage of new land has been reached.
void CityManager::ChangeCameraSpaceLimit(const Value& needChange) {
    const auto camera = ZNRtsCameraController::Instance();
    if (!needChange.As<bool>() || !camera) return;
    if (PlainStage::Reached() > 0)
        camera->SetSpaceLimit({-35, -27, 0}, {35, 38, 0});
    else
        camera->SetSpaceLimit({-20, -17, 0}, {15, 25, 0});
}

// ---- People in the streets

Handle<SceneObject> CityManager::NpcPatrolTeam() {
    return NpcParol ? NpcParol : NpcParol = PlaceUnder(ArtResourceRoot, "Cha_npc_01_loading6");
}
Handle<SceneObject> CityManager::NpcCombatTeam() {
    return NpcCombat ? NpcCombat : NpcCombat = PlaceUnder(ArtResourceRoot, "Cha_npc_01_loading5");
}

Handle<SceneObject> CityManager::LoadShipBodyData(const std::string& name, const Handle<SceneObject>& parent,
                                                  const std::string& material) {
    const auto object = PlaceUnder(parent, name);
    const auto look = AssetManager::Instance()->LoadMaterial(QualityManager::GetMaterialName(material));
    if (!object || !look) return object;
    if (const auto whole = object->GetComponent<MeshRenderer>())
        whole->SetMaterial(look);
    else
        for (const auto& part : object->GetComponentsInChildren<SkinnedMeshRenderer>()) part->SetMaterial(look);
    return object;
}
