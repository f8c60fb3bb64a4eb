/*
 * Lends models and effects by template name: loading takes an idle object from effectDic or
 * instantiates the template, and unloading puts the object back below MapEffectParent. The frame,
 * the object for placing and the arrow come from OvrenObjectPool instead. Each of these has one
 * handle, which is emptied on recycling, so the handle also tells whether the mark is in use.
 */
#include "world/map/effects/MapEffectManager.h"

#include "alliance/territory/map/AllianceBoundaryManager.h"
#include "content/AssetManager.h"
#include "core/OvrenDebug.h"
#include "core/OvrenEventManager.h"
#include "core/OvrenObjectPool.h"
#include "ui/windows/UIManager.h"
#include "world/features/placing/MoveCity.h"
#include "world/map/MapGridManager.h"
#include "world/map/WorldMapManager.h"
#include "world/map/camera/WorldCameraController.h"
#include "world/map/effects/EffectControl.h"
#include "world/map/ground/WorldMapLayer.h"
#include "world/map/huds/CityDistance.h"

BIND(MapEffectParent)

Handle<MapEffectParent> MapEffectParent::CreateInstance() {
    if (!_instance) {
        _instance = SceneObject::Create("MapEffectParent")->AddComponent<MapEffectParent>();
        _instance->Owner().KeepAcrossScenes();
    }
    return _instance;
}

// ---- Lending ----

static std::string_view FolderOf(std::string_view path) {
    return path.empty() ? AssetManager::Art_ModelEffect_Path : path;
}

void MapEffectManager::PreLoadMapGameObject(const std::string& name, std::string_view path) {
    // A new holder starts with empty lists, since the idle objects listed before hung below the
    // former one.
    if (!effectParent) {
        effectParent = MapEffectParent::CreateInstance();
        effectDic.clear();
        templates_.clear();
    }
    // Templates are kept by name alone, so once one is loaded, a later call with another folder
    // still gets it. A failed load leaves an empty entry and is tried again next time.
    if (auto& known = templates_[name]; !known) known = AssetManager::Instance()->LoadPrefab(name, FolderOf(path));
}

Handle<SceneObject> MapEffectManager::LoadMapGameObject(const std::string& name, std::string_view path) {
    PreLoadMapGameObject(name, path);
    Handle<SceneObject> object;
    // Handles whose object no longer exists are dropped on the way. From a queue of an empty
    // handle, A and B, the first pass discards the empty one, the second takes A, and B stays.
    for (auto& idle = effectDic[name]; !object && !idle.empty(); idle.pop_front()) object = idle.front();
    if (!object && templates_[name]) object = templates_[name]->Instantiate();
    if (!object) {
        OvrenDebug::LogWarning(fmt::format("effect not exist!!!{} in path{}", name, FolderOf(path)));
        return nullptr;
    }
    object->SetActive(true);
    return object;
}

Handle<SceneObject> MapEffectManager::LoadUnder(const Handle<SceneObject>& parent, const std::string& name,
                                                std::string_view path, Vector3 localPosition) {
    const auto object = LoadMapGameObject(name, path);
    if (!object) return nullptr;
    // UnLoadMapGameObject falls back on the object's name, so this name lets callers return the
    // object without naming the template.
    object->SetName(name);
    // The parent comes first, because the local position is relative to it.
    object->SetParent(parent);
    object->SetLocalPosition(localPosition);
    return object;
}

bool MapEffectManager::UnLoadMapGameObject(const Handle<SceneObject>& go, const std::string& name) {
    if (!go || !effectParent) return false;
    auto& idle = effectDic[name.empty() ? go->Name() : name];
    // An object that is already in the pool isn't added again, because two users would get it.
    if (std::ranges::find(idle, go) != idle.end()) return true;
    // The world position is read before the change of parent and set again afterwards, so the idle
    // object stays where it was.
    const Vector3 place = go->Position();
    go->SetActive(false);
    go->SetParent(&effectParent->Owner());
    go->SetPosition(place);
    idle.push_back(go);
    return true;
}

const char* MapEffectManager::GetEffectByType(EffectModelType type) {
    switch (type) {
        case EffectModelType::EffectType_2: return "ef_Mod_ShipFire";
        case EffectModelType::EffectType_3: return "ef_Mod_Shield_Electromagetic";
        case EffectModelType::EffectType_4: return "ef_Mod_Shield_FieldingMaster";
        case EffectModelType::EffectType_5: return "ef_skill_Spiritinterference";
        // EffectType_1 and unknown values both end here.
        default: return "ef_Mod_Shield_Capsule";
    }
}

Handle<SceneObject> MapEffectManager::LoadShieldEffect(EffectModelType type) {
    return LoadMapGameObject(GetEffectByType(type));
}

// The type must be the one used for loading; otherwise the object lands in the queue of another
// template and is lent out under the wrong name.
bool MapEffectManager::UnLoadShieldEffect(const Handle<SceneObject>& go, EffectModelType type) {
    return UnLoadMapGameObject(go, GetEffectByType(type));
}

// ---- The frame ----

void MapEffectManager::ShowClickEffect(const Msg::WPoint& point) {
    // A second tap moves the existing frame instead of spawning another.
    if (!effect)
        effect = OvrenObjectPool::Spawn<EffectControl>("ef_Model_SelectFrame", AssetManager::Art_ModelEffect_Path,
                                                       &WorldMapManager::Instance()->CityLayer->Owner());
    effect->Owner().SetActive(true);
    effect->SetPosition(MapGridManager::Grid2Point(point));
}

void MapEffectManager::ClearClickEffect() { OvrenObjectPool::Recycle(std::exchange(effect, nullptr)); }

// ---- Placing ----

void MapEffectManager::ShowMoveCity(bool bLaterOpen) {
    WorldCameraController::Instance()->IsEditorMode = true;
    if (!moveCity)
        moveCity = OvrenObjectPool::Spawn<MoveCity>("MoveCity", "Model/Unit/",
                                                    &WorldMapManager::Instance()->CityLayer->Owner());
    moveCity->Owner().SetActive(true);
    moveCity->Init(bLaterOpen);
}

void MapEffectManager::HideMoveCity() {
    // The camera may be gone already; the rest is still put away.
    if (const auto camera = WorldCameraController::Instance()) camera->IsEditorMode = false;
    if (moveCity) {
        moveCity->Reset();
        OvrenObjectPool::Recycle(std::exchange(moveCity, nullptr));
    }
    AllianceBoundaryManager::Instance()->RemoveEditorBoundarys(true);
}

void MapEffectManager::OnMoveCity() {
    // This must come before HideMoveCity, which empties the handle.
    if (moveCity) moveCity->OnCityMove();
    HideMoveCity();
}

void MapEffectManager::UpdateMoveEnable() {
    if (moveCity) moveCity->UpdateMoveEnable();
}

bool MapEffectManager::IsMoveCity() const { return bool(moveCity); }

Ref<Msg::WPoint> MapEffectManager::GetEditorSetPoint() const { return moveCity ? moveCity->CenterPoint : nullptr; }

// ---- The arrow ----

void MapEffectManager::ShowCityDistance() {
    // Returning here also keeps the handler from being registered twice.
    if (cityDistance) return;
    cityDistance = OvrenObjectPool::Spawn<CityDistance>("CityDistance_tips", AssetManager::NewPrefab_Path,
                                                        UIManager::GetSceneRoot());
    cityDistance->Owner().SetActive(true);
    cityDistance->initAngle();
    OvrenEventManager::RegisterMessage(EventName::CenterChange, this, &MapEffectManager::OnTiledMapCenterChange);
}

void MapEffectManager::HideCityDistance() {
    OvrenEventManager::UnRegisterMessage(EventName::CenterChange, this, &MapEffectManager::OnTiledMapCenterChange);
    OvrenObjectPool::Recycle(std::exchange(cityDistance, nullptr));
}

void MapEffectManager::CityDistanceVisible(bool enable) {
    if (!cityDistance) return;
    // Hiding keeps the handle and the registration, so the arrow is still updated while invisible.
    // On showing, it is updated at once rather than at the next CenterChange.
    cityDistance->Owner().SetActive(enable);
    if (enable) OnTiledMapCenterChange();
}

void MapEffectManager::OnTiledMapCenterChange() {
    const auto camera = WorldCameraController::Instance();
    if (cityDistance && camera) cityDistance->UpdateCurPos(camera->CameraGridPosition(), *camera->CurCamerGrid());
}
