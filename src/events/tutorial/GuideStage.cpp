/*
 * Builds the scenes that guides show, from prefabs that are loaded by name, and keeps handles to
 * them so that a later call can stop or remove them. The raid runs on a tween: InitPortalLine
 * starts it, and its alarm and music last until RemoveRaid. The city scenes run on routines and
 * delayed calls, which end by handing control back to OvrenTaskManager. When that goes on to its
 * next step, it stops the routines of this component, so a scene that is still being built isn't
 * completed.
 */
#include "events/tutorial/GuideStage.h"

#include "city/buildings/BuildingInfoModel.h"
#include "city/scene/BaseBuilding.h"
#include "city/scene/CityManager.h"
#include "city/scene/MainPlainLand.h"
#include "city/scene/props/BuildingAnimationLogic.h"
#include "city/screen/City.h"
#include "content/AssetManager.h"
#include "core/AudioManager.h"
#include "core/OvrenObjectPool.h"
#include "events/tutorial/GuideManager.h"
#include "events/tutorial/OvrenTaskManager.h"
#include "events/tutorial/films/AnimationLogicForDefence.h"
#include "gds/TaskAnimationShow.h"
#include "net/ModelManager.h"
#include "player/PlayerInfoModel.h"
#include "world/map/MapGridManager.h"
#include "world/map/WorldMapManager.h"
#include "world/map/camera/WorldCameraController.h"
#include "world/map/nodes/OvrenComponent.h"
#include "world/map/nodes/WorldNodeCacheManager.h"
#include "world/roads/LineMeshDataManager.h"
#include "world/roads/PortalLineEntity.h"

namespace {

// Tiles from the city, along both axes: where the raid's route begins; where the raiders appear.
constexpr int kRaidDistance = 100, kRaidSeenFrom = 5;

// Returns null if the prefab can't be loaded. The object gets the plain name of its prefab,
// because TellFighters looks for a scene by that name.
Handle<SceneObject> PutOnStage(const std::string& name, std::string_view folder, const Handle<SceneObject>& parent) {
    const auto model = AssetManager::Instance()->LoadPrefab(name, folder);
    const auto object = model ? model->Instantiate(parent) : nullptr;
    if (object) object->SetName(name);
    return object;
}

Ref<Msg::WPoint> HomeTile() { return Model<PlayerInfoModel>()->GetPlayerInfo()->point; }

// The columns of a table row may be shorter than its list of templates. An index past the end then
// gives `nothing`.
template <class T>
T EntryOr(const std::vector<T>& column, size_t index, T nothing) {
    return index < column.size() ? column[index] : nothing;
}

}  // namespace

BIND(GuideStage)

// ---- The staged raid, on the world map

Ref<Msg::MarchRoad> GuideStage::Road() {
    const Ref<Msg::WPoint> home = HomeTile();
    // The road is kept as long as the city stands on the same tile. The tiles are compared by
    // value, so a city that has moved gets a new road, and the camera jumps there.
    if (_road && *_road->toPoint == *home) return _road;
    WorldCameraController::Instance()->MoveCameraDirect(*home);
    _road = MakeRef<Msg::MarchRoad>();
    _road->fromPoint = MakeRef(Msg::WPoint{.x = home->x + kRaidDistance, .y = home->y + kRaidDistance});
    _road->toPoint = home;
    _road->fromType = static_cast<int>(GameDataType::Resource);
    _road->toType = static_cast<int>(GameDataType::Chapter_Main_City);
    _road->roadType = Msg::MarchRoadType::MarchEnemy;
    return _road;
}

Handle<PortalLineEntity> GuideStage::InitPortalLine() {
    constexpr float kComing = 9, kLeaving = 90;
    RemoveRaid();
    // These are copies because the callback below still needs both tiles after this method has
    // returned.
    const Msg::WPoint from = *Road()->fromPoint, to = *Road()->toPoint;
    PortalLine = OvrenObjectPool::Spawn<PortalLineEntity>("PortalLine", "PortalLine/",
                                                          WorldMapManager::Instance()->PortalLineLayer);
    if (PortalLine) {
        PortalLine->InitData(Road());
        PortalLine->Show();
    }

    // Turns the raiders towards the goal and starts the next leg. Each leg replaces `_tweener`, so
    // HaltRaid and LetRaidGoOn act on the leg that is running.
    const auto march = [this](Vector3 goal, float seconds) -> Tweener& {
        Queue->LookAt(goal);
        return _tweener = Tweener::Move(Queue, goal, seconds);
    };
    // With the city at (300, 400), the route begins at (400, 500), and the raiders appear at (305,
    // 405).
    const Msg::WPoint near{.x = from.x - kRaidDistance + kRaidSeenFrom, .y = from.y - kRaidDistance + kRaidSeenFrom};
    Queue = PutOnStage("NPC_mod_ChaosR3", AssetManager::Art_ShipNPC_Path, nullptr);
    Queue->SetPosition(MapGridManager::Grid2Point(near) * Vector3(1, 0, 1));
    // The raiders need 9 seconds for the 5 tiles to the city, but 90 seconds for the 100 tiles
    // back, so they leave about twice as fast as they came.
    march(MapGridManager::Grid2Point(to), kComing).OnComplete(this, [=] {
        march(MapGridManager::Grid2Point(from), kLeaving);
    });

    // Aims at the middle between raiders and city, rounded by the integer division: (302, 402) in
    // the example above.
    WorldCameraController::Instance()->MoveCameraDirect(
        Msg::WPoint{.x = (near.x + to.x) / 2, .y = (near.y + to.y) / 2});
    OvrenTaskManager::GetCity()->ShowAttackedEffect(true);
    AudioManager::PlaySfx(AudioManager::Alarm);
    AudioManager::SetHigherBgm(AudioManager::ATTACKBGM);
    return PortalLine;
}

void GuideStage::ProtectiveMagetic() { StartRoutine(GetDelayOvrenEntity()); }

Routine GuideStage::GetDelayOvrenEntity() {
    constexpr double kLookAgain = 0.2, kHitsShield = 0.4;
    const Msg::WPoint home = *HomeTile();
    const auto nodes = WorldNodeCacheManager::Instance();
    for (bool isFirst = true; WorldCameraController::Instance(); isFirst = false) {
        WorldCameraController::Instance()->MoveCameraDirect(home);
        auto base = nodes->GetOvrenEntity(home);
        if (!base && !isFirst) base = nodes->GetDelayOvrenEntity(MapGridManager::GridPoint2Key(home));
        if (base) {
            shipMagetic =
                PutOnStage("ef_Mod_Shield_Electromagetic_open", AssetManager::Art_ModelEffect_Path, &base->Owner());
            shipMagetic->SetLocalPosition({0, 7, 0});
            AudioManager::PlayFXSound({"battle_volley", AssetManager::PVE_Sound_Path});
            co_await Seconds(kHitsShield);
            AudioManager::PlayFXSound({"battle_shield", AssetManager::PVE_Sound_Path});
            co_return;
        }
        co_await Seconds(kLookAgain);
    }
}

// May also be called without a raid; each part is only removed if it exists.
void GuideStage::RemoveRaid() {
    const auto screen = OvrenTaskManager::GetCity();
    // The raiders' handle tells whether the alarm and the music of a raid are on, so both have to
    // be ended before the raiders are destroyed.
    if (Queue && screen) screen->ShowAttackedEffect(false);
    if (Queue) AudioManager::ClearHigherBgm();
    for (const auto& object : {Queue, shipMagetic})
        if (object) object->DestroyNow();
    if (!PortalLine) return;
    PortalLine->Hide();
    LineMeshDataManager::Instance()->RemoveLineMesh(PortalLine);
    // Clears the member along with recycling, so that a second call can't give the same line back
    // to the pool twice.
    OvrenObjectPool::Recycle(std::exchange(PortalLine, nullptr));
}

// ---- Staged scenes in the city

void GuideStage::StageFight(const std::string& scene) {
    const auto object = PutOnStage(scene, AssetManager::ArtResDelayLoading_Path, nullptr);
    _logicForDefence = object ? object->GetComponent<AnimationLogicForDefence>() : nullptr;
}

// Finds the scene by its name and needs no GuideStage. If the scene or its component is missing,
// the order is dropped.
void GuideStage::TellFighters(const std::string& scene, Order order) {
    const auto object = SceneObject::Find(scene);
    if (const auto fight = object ? object->GetComponent<AnimationLogicForDefence>() : nullptr) ((*fight).*order)();
}

void GuideStage::WakeBuilding(const Handle<MainPlainLand>& land) {
    const auto building = land->baseBuilding;
    // The callback sets the state Unlocked. The routine StopUnlock couldn't do that, because it is stopped if the
    // player does something else.
    building->SetAnimatorState(BaseBuilding::BuildStateName::Unlocking, {},
                               {this, [building] {
                                    if (building) building->SetAnimatorState(BaseBuilding::BuildStateName::Unlocked);
                                }});
    if (_logicForDefence) _logicForDefence->PlayDie();
    StartRoutine(StopUnlock(building));
}

// Also ends when the building is destroyed, so the guide doesn't wait forever. The guide's next
// step then begins after one second instead of the usual short interval.
Routine GuideStage::StopUnlock(Handle<BaseBuilding> building) {
    while (building && building->IsWaking()) co_await NextFrame();
    OvrenTaskManager::Instance()->ResumeAfter(1);
}

// ---- Sets of animated objects: rows of TaskAnimationShow

void GuideStage::CreateAnimation(int id, bool isPlayPrepare) {
    constexpr double kMillisecond = 0.001, kHideAfter = 0.2, kAllAreThere = 0.1;
    const auto row = TaskAnimationShowManager::Instance()->GetDataByID(id);
    const auto city = CityManager::GetInstance();
    // Without the row or the city there is nothing to play, so the guide goes on at once instead
    // of waiting for an ending that nobody schedules.
    if (!row || !city) return OvrenTaskManager::Instance()->GuideTaskProcess();

    double lastComes = 0;
    for (size_t i = 0; i < row->GetAnimationTemplate().size(); ++i) {
        const std::string& name = row->GetAnimationTemplate()[i];
        const int block = Model<BuildingInfoModel>()->GetBlockIdByType(EntryOr(row->GetTemplateParentBuild(), i, 0));
        const auto land = CityManager::FindLand(block);
        // An object without a matching plot goes under the city's common root.
        const auto parent = land ? Handle(&land->Owner()) : city->GetArtResourceRoot();
        const std::string folder = AssetManager::GetArtMapMainCityPath(EntryOr<std::string>(row->GetPath(), i, ""));
        const double delay = EntryOr(row->GetCreateTime(), i, 0) * kMillisecond;
        lastComes = std::max(lastComes, delay);

        if (row->GetIsDestoryWhenCompleting()) _needDestoryNames.push_back(name);
        // The 0.2 seconds count from now, not from the time at which the replacement appears.
        StartRoutine(HideOtherNow(EntryOr<std::string>(row->GetTemplateToHideInScene(), i, "na"), kHideAfter));
        // An object that still stands from an earlier call is used again. Its prelude then starts
        // at once, without the delay.
        if (const auto standing = Animations[name]; !standing)
            StartRoutine(isPlayPrepare ? CreateAnimationInPlayPrepare(name, delay, folder, parent)
                                       : CreateAnimationNow(name, delay, folder, parent));
        else if (isPlayPrepare)
            PlayPrepare(*standing);
    }
    const auto end = isPlayPrepare ? &GuideStage::WaitToEnd : &GuideStage::StopAnimation;
    // A pending call of the same ending is replaced, so an earlier set's time doesn't cut this one
    // short.
    CancelCall(end);
    // With preludes, create times of 0 and 1200 ms lead to WaitToEnd after 1.3 seconds, when the
    // last object is there and the longest prelude is known. If that takes 2 seconds, the set ends
    // after 3.3. Without preludes, an end time of 4000 ms means 4 seconds.
    CallAfter(isPlayPrepare ? lastComes + kAllAreThere : row->GetEndTime() * kMillisecond, end);
}

Routine GuideStage::CreateAnimationNow(std::string name, double delay, std::string folder, Handle<SceneObject> parent) {
    co_await Seconds(delay);
    // Checked only after the delay, because meanwhile the parent may have been destroyed, or
    // another routine may have created the object.
    if (GuideManager::IsGiven(name) && parent && !Animations[name]) Animations[name] = PutOnStage(name, folder, parent);
}

Routine GuideStage::CreateAnimationInPlayPrepare(std::string name, double delay, std::string folder,
                                                 Handle<SceneObject> parent) {
    co_await CreateAnimationNow(name, delay, folder, parent);
    if (const auto object = Animations[name]) PlayPrepare(*object);
}

void GuideStage::PlayPrepare(const SceneObject& object) {
    for (const auto& scene : object.GetComponentsInChildren<BuildingAnimationLogic>()) {
        longestPrelude_ = std::max(longestPrelude_.value_or(0), scene->EndPrepareTime);
        scene->PlayPrepareAnimation();
    }
}

Routine GuideStage::HideOtherNow(std::string name, double delay) {
    co_await Seconds(delay);
    const auto city = CityManager::GetInstance();
    const auto object =
        city && GuideManager::IsGiven(name) ? city->GetArtResourceRoot()->FindInside(name, false) : nullptr;
    // Keeps the handle, because StopAnimation needs it to show the object again.
    if (object) (Hides[name] = object)->SetActive(false);
}

// The half second applies if no object has brought a prelude at all; a prelude of length 0 ends at
// once.
void GuideStage::WaitToEnd() { CallAfter(longestPrelude_.value_or(0.5f), &GuideStage::StopAnimation); }

// Ends the animated scene that CreateAnimation has started, and continues the guide. If its objects are only temporary,
// they are destroyed, and the objects that they have replaced appear again.
void GuideStage::StopAnimation() {
    if (!_needDestoryNames.empty()) {
        // The names in `Animations` stay, but their handles no longer lead to an object, so
        // CreateAnimation can build the same set again.
        for (const std::string& name : std::exchange(_needDestoryNames, {}))
            if (const auto object = Animations[name]) object->DestroyNow();
        for (const auto& [name, hidden] : std::exchange(Hides, {}))
            if (hidden) hidden->SetActive(true);
    }
    // This also stops the routines started by CreateAnimation. An object whose create time lies
    // after the row's end time therefore doesn't appear.
    OvrenTaskManager::Instance()->GuideTaskProcess();
}
