// Steps that stage something instead of pointing: a raid on the world map, fights and openings in the city.
#include "city/buildings/BuildingInfoModel.h"
#include "city/scene/BaseBuilding.h"
#include "city/scene/CityManager.h"
#include "city/scene/MainPlainLand.h"
#include "city/scene/ZNRtsCameraController.h"
#include "city/scene/props/BuildingAnimationLogic.h"
#include "city/screen/City.h"
#include "content/AssetManager.h"
#include "core/AppState.h"
#include "core/OvrenObjectPool.h"
#include "core/OvrenUtils.h"
#include "events/tutorial/GuideManager.h"
#include "events/tutorial/OvrenTaskManager.h"
#include "events/tutorial/films/AnimationLogicForDefence.h"
#include "gds/TaskAnimationShow.h"
#include "net/ModelManager.h"
#include "player/PlayerInfoModel.h"
#include "ui/windows/UIManager.h"
#include "world/map/MapGridManager.h"
#include "world/map/WorldMapManager.h"
#include "world/map/camera/WorldCameraController.h"
#include "world/map/nodes/OvrenComponent.h"
#include "world/map/nodes/WorldNodeCacheManager.h"
#include "world/roads/LineMeshDataManager.h"
#include "world/roads/PortalLineEntity.h"

namespace {

constexpr int kRaidDistance = 100, kRaidSeenFrom = 5;  // tiles from the player's city, along both axes

Handle<SceneObject> PutOnStage(const std::string& name, std::string_view folder, const Handle<SceneObject>& parent) {
    const auto model = AssetManager::Instance()->LoadPrefab(name, folder);
    const auto object = model ? model->Instantiate(parent) : nullptr;
    if (object) object->SetName(name);
    return object;
}

Ref<Msg::WPoint> HomeTile() { return Model<PlayerInfoModel>()->GetPlayerInfo()->point; }

template <class T>
T EntryOr(const std::vector<T>& column, size_t index, T nothing) {
    return index < column.size() ? column[index] : nothing;
}

}  // namespace

// ---- The raid

bool OvrenTaskManager::PerformRaid(GuidanceStep kind) {
    const auto watchFor = [this](double seconds) {
        UIManager::CloseAllUi();
        hold_.emplace();
        ResumeAfter(seconds);
    };
    switch (kind) {
        case GuidanceStep::Alarm:
            if (const auto city = Cast<City>(UIManager::GetCityUI())) city->ShowAttackedEffect(true);
            ResumeAfter(0.8);
            break;
        case GuidanceStep::RaidComes:
            InitPortalLine();
            ResumeAfter(2);
            break;
        case GuidanceStep::RaiseShield:
            ProtectiveMagetic();
            _tweener.Pause();
            watchFor(2);
            break;
        case GuidanceStep::RaidHalts:
            _tweener.Pause();
            GuideTaskProcess();
            break;
        case GuidanceStep::RaidGoesOn:
            _tweener.Play();
            watchFor(2);
            break;
        case GuidanceStep::RaidEnds:
            if (const auto world = WorldMapManager::Instance()) world->CityUI->ShowAttackedEffect(false);
            RemoveRaid();
            GuideTaskProcess();
            break;
        default: return false;
    }
    return true;
}

Ref<Msg::MarchRoad> OvrenTaskManager::Road() {
    const Ref<Msg::WPoint> home = HomeTile();
    if (_road && *_road->toPoint == *home) return _road;
    WorldCameraController::Instance()->MoveCameraDirect(*home);
    _road = MakeRef<Msg::MarchRoad>();
    _road->fromPoint = MakeRef<Msg::WPoint>(Msg::WPoint{.x = home->x + kRaidDistance, .y = home->y + kRaidDistance});
    _road->toPoint = home;
    _road->fromType = static_cast<int>(GameDataType::Resource);
    _road->toType = static_cast<int>(GameDataType::Chapter_Main_City);
    _road->roadType = Msg::MarchRoadType::MarchEnemy;
    return _road;
}

// The raiders reach the city, turn around, and go all the way back.
Handle<PortalLineEntity> OvrenTaskManager::InitPortalLine() {
    constexpr float kComing = 9, kLeaving = 90;
    RemoveRaid();
    const Msg::WPoint from = *Road()->fromPoint, to = *Road()->toPoint;
    PortalLine = OvrenObjectPool::Spawn<PortalLineEntity>("PortalLine", "PortalLine/",
                                                          WorldMapManager::Instance()->PortalLineLayer);
    if (PortalLine) {
        PortalLine->InitData(Road());
        PortalLine->Show();
    }

    const auto march = [this](Vector3 goal, float seconds) -> Tweener& {
        Queue->LookAt(goal);
        return _tweener = Tweener::Move(Queue, goal, seconds);
    };
    const Msg::WPoint near{.x = from.x - kRaidDistance + kRaidSeenFrom, .y = from.y - kRaidDistance + kRaidSeenFrom};
    Queue = PutOnStage("NPC_mod_ChaosR3", AssetManager::Art_ShipNPC_Path, nullptr);
    Queue->SetPosition(MapGridManager::Grid2Point(near) * Vector3(1, 0, 1));
    march(MapGridManager::Grid2Point(to), kComing).OnComplete(this, [=] {
        march(MapGridManager::Grid2Point(from), kLeaving);
    });

    WorldCameraController::Instance()->MoveCameraDirect(
        Msg::WPoint{.x = (near.x + to.x) / 2, .y = (near.y + to.y) / 2});
    GetCity()->ShowAttackedEffect(true);
    return PortalLine;
}

void OvrenTaskManager::ProtectiveMagetic() { StartRoutine(GetDelayOvrenEntity()); }

Routine OvrenTaskManager::GetDelayOvrenEntity() {
    constexpr double kLookAgain = 0.2;
    const Msg::WPoint home = *HomeTile();
    const auto nodes = WorldNodeCacheManager::Instance();
    for (bool isFirst = true; WorldCameraController::Instance(); isFirst = false) {
        WorldCameraController::Instance()->MoveCameraDirect(home);
        auto base = nodes->GetOvrenEntity(home);
        if (!base && !isFirst) base = nodes->GetDelayOvrenEntity(MapGridManager::GridPoint2Key(home));
        if (base) {
            shipMagetic =
                PutOnStage("ef_Mod_Shield_Electromagetic_open", AssetManager::Art_ModelEffect_Path, &base->Owner());
            co_return shipMagetic->SetLocalPosition({0, 7, 0});
        }
        co_await Seconds(kLookAgain);
    }
}

void OvrenTaskManager::RemoveRaid() {
    if (Queue && GetCity()) GetCity()->ShowAttackedEffect(false);
    for (const auto& object : {Queue, shipMagetic})
        if (object) object->DestroyNow();
    if (!PortalLine) return;
    PortalLine->Hide();
    LineMeshDataManager::Instance()->RemoveLineMesh(PortalLine);
    OvrenObjectPool::Recycle(std::exchange(PortalLine, nullptr));
}

// ---- In the city

bool OvrenTaskManager::PerformInCity(GuidanceStep kind) {
    constexpr int kOpenButton = 1303;
    const auto tellFighters = [this](void (AnimationLogicForDefence::*order)()) {
        const auto scene = SceneObject::Find(ButtonEntry());
        if (const auto fight = scene ? scene->GetComponent<AnimationLogicForDefence>() : nullptr) ((*fight).*order)();
    };
    CityManager* city = CityManager::GetInstance();
    switch (kind) {
        case GuidanceStep::FocusBuilding:
            isFocused_ = true;
            if (city) city->SetFoucsBuilding(city->GetBuildingObj(BlockBeingUnlocked()));
            ResumeAfter(1);
            break;
        case GuidanceStep::EndFocus:
            isFocused_ = false;
            if (city) city->SetFoucsBuilding(nullptr);
            ResumeAfter(0.5);
            break;
        case GuidanceStep::ShowOneButton:
            plainLand = CityManager::FindLand(Model<BuildingInfoModel>()->GetMaxSameBuildBlockId(StepBlock()));
            ClickBuildAction(StepBuildingType(), NumberIn(ButtonEntry()).value_or(kOpenButton));
            ResumeAfter(0.7);
            break;
        case GuidanceStep::StageFightAtGate:
            ZNRtsCameraController::Instance()->FocusAtLocation(
                {21, 0.43f, 14.23f}, 26, [this] { CallAfter(0.5, &OvrenTaskManager::DelayHeroUnlockAnim); },
                /*delayCallback=*/true, 1, /*isRecord=*/false);
            break;
        case GuidanceStep::StageFight: StageFight(7); break;
        case GuidanceStep::StageLongFight: StageFight(13); break;
        case GuidanceStep::StageShortFight: StageFight(4); break;
        case GuidanceStep::FightersWalk:
            tellFighters(&AnimationLogicForDefence::PlayWalk);
            ResumeAfter(5);
            break;
        case GuidanceStep::HeroGoes:
            tellFighters(&AnimationLogicForDefence::PlayHeroGo);
            ResumeAfter(4);
            break;
        case GuidanceStep::RemoveFight:
            tellFighters(&AnimationLogicForDefence::DestoryAni);
            GuideTaskProcess();
            break;
        case GuidanceStep::ShowAtPlot:
        case GuidanceStep::PrepareAtPlot:
        case GuidanceStep::UnlockBuilding:
        case GuidanceStep::Show: AppState::GetGameMode() == GameMode::City ? ShowSet(kind) : EndRun(); break;
        default: return false;
    }
    return true;
}

int OvrenTaskManager::BlockBeingUnlocked() const {
    const auto buildings = Model<BuildingInfoModel>();
    const int block = buildings->BlockIdUnlocking();
    return buildings->GetMaxSameBuildBlockId(block < 1 ? StepBlock() : block);
}

void OvrenTaskManager::StageFight(double seconds) {
    const auto scene = PutOnStage(ButtonEntry(), AssetManager::ArtResDelayLoading_Path, nullptr);
    _logicForDefence = scene ? scene->GetComponent<AnimationLogicForDefence>() : nullptr;
    ResumeAfter(seconds);
}

void OvrenTaskManager::DelayHeroUnlockAnim() {
    if (taskType) StageFight(8);
}

void OvrenTaskManager::ShowSet(GuidanceStep kind) {
    const std::optional<int> set = NumberIn(ButtonEntry());
    if (kind == GuidanceStep::UnlockBuilding) return WakeBuilding(set);
    if (kind != GuidanceStep::Show) plainLand = CityManager::FindLand(StepBlock());
    if (!set || (kind == GuidanceStep::ShowAtPlot && !plainLand)) return GuideTaskProcess();
    CreateAnimation(*set, kind == GuidanceStep::PrepareAtPlot, /*isInputAllowed=*/kind == GuidanceStep::ShowAtPlot);
}

void OvrenTaskManager::WakeBuilding(std::optional<int> set) {
    plainLand = CityManager::FindLand(BlockBeingUnlocked());
    if (!plainLand || !plainLand->baseBuilding) return GuideTaskProcess();
    hold_.emplace();
    plainLand->baseBuilding->SetAnimatorState(BaseBuilding::BuildStateName::Unlocking, {},
                                              {this, &OvrenTaskManager::StopUnlock});
    if (_logicForDefence) _logicForDefence->PlayDie();
    if (set) CreateAnimation(*set, /*isPlayPrepare=*/true, /*isInputAllowed=*/false);
}

void OvrenTaskManager::StopUnlock() {
    if (plainLand && plainLand->baseBuilding)
        plainLand->baseBuilding->SetAnimatorState(BaseBuilding::BuildStateName::Unlocked);
    ResumeAfter(1);
}

// ---- Sets of animated objects: rows of TaskAnimationShow

void OvrenTaskManager::CreateAnimation(int id, bool isPlayPrepare, bool isInputAllowed) {
    constexpr double kMillisecond = 0.001, kHideAfter = 0.2, kAllAreThere = 0.1;
    const auto row = TaskAnimationShowManager::Instance()->GetDataByID(id);
    const auto city = CityManager::GetInstance();
    if (!row || !city) return GuideTaskProcess();
    if (!isInputAllowed) hold_.emplace();

    double lastComes = 0;
    for (size_t i = 0; i < row->GetAnimationTemplate().size(); ++i) {
        const std::string& name = row->GetAnimationTemplate()[i];
        const int block = Model<BuildingInfoModel>()->GetBlockIdByType(EntryOr(row->GetTemplateParentBuild(), i, 0));
        const auto land = CityManager::FindLand(block);
        const auto parent = land ? Handle(&land->Owner()) : city->GetArtResourceRoot();
        const std::string folder = AssetManager::GetArtMapMainCityPath(EntryOr<std::string>(row->GetPath(), i, ""));
        const double delay = EntryOr(row->GetCreateTime(), i, 0) * kMillisecond;
        lastComes = std::max(lastComes, delay);

        if (row->GetIsDestoryWhenCompleting()) _needDestoryNames.push_back(name);
        StartRoutine(HideOtherNow(EntryOr<std::string>(row->GetTemplateToHideInScene(), i, "na"), kHideAfter));
        if (const auto standing = Animations[name]; !standing)
            StartRoutine(isPlayPrepare ? CreateAnimationInPlayPrepare(name, delay, folder, parent)
                                       : CreateAnimationNow(name, delay, folder, parent));
        else if (isPlayPrepare)
            PlayPrepare(*standing);
    }
    const auto end = isPlayPrepare ? &OvrenTaskManager::WaitToEnd : &OvrenTaskManager::StopAnimation;
    CancelCall(end);
    CallAfter(isPlayPrepare ? lastComes + kAllAreThere : row->GetEndTime() * kMillisecond, end);
}

Routine OvrenTaskManager::CreateAnimationNow(std::string name, double delay, std::string folder,
                                             Handle<SceneObject> parent) {
    co_await Seconds(delay);
    if (GuideManager::IsGiven(name) && parent && !Animations[name]) Animations[name] = PutOnStage(name, folder, parent);
}

Routine OvrenTaskManager::CreateAnimationInPlayPrepare(std::string name, double delay, std::string folder,
                                                       Handle<SceneObject> parent) {
    co_await CreateAnimationNow(name, delay, folder, parent);
    if (const auto object = Animations[name]) PlayPrepare(*object);
}

void OvrenTaskManager::PlayPrepare(const SceneObject& object) {
    for (const auto& scene : object.GetComponentsInChildren<BuildingAnimationLogic>()) {
        longestPrelude_ = std::max(longestPrelude_.value_or(0), scene->EndPrepareTime);
        scene->PlayPrepareAnimation();
    }
}

Routine OvrenTaskManager::HideOtherNow(std::string name, double delay) {
    co_await Seconds(delay);
    const auto city = CityManager::GetInstance();
    const auto object =
        city && GuideManager::IsGiven(name) ? city->GetArtResourceRoot()->FindInside(name, false) : nullptr;
    if (object) (Hides[name] = object)->SetActive(false);
}

void OvrenTaskManager::WaitToEnd() { CallAfter(longestPrelude_.value_or(0.5f), &OvrenTaskManager::StopAnimation); }

// A set that stays keeps hidden what it stands for.
void OvrenTaskManager::StopAnimation() {
    if (!_needDestoryNames.empty()) {
        for (const std::string& name : std::exchange(_needDestoryNames, {}))
            if (const auto object = Animations[name]) object->DestroyNow();
        for (const auto& [name, hidden] : std::exchange(Hides, {}))
            if (hidden) hidden->SetActive(true);
    }
    GuideTaskProcess();
}
