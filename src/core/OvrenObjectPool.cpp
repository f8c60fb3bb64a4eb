/*
 * Keeps inactive objects in stacks, one for each template name. Take reuses the latest fitting
 * object or makes a new one, and Put brings it back under the pool's own object. The time manager
 * calls OvrenUpdate, which counts down the waiting objects and drops those that have expired. Init
 * must run first for that.
 */
#include "core/OvrenObjectPool.h"

#include "content/AssetManager.h"
#include "core/OvrenDebug.h"

BIND(OvrenObjectPool)

namespace {

Handle<Component> FindComponent(const SceneObject& object, const ClassInfo& kind) {
    for (Component* component : object.Components())
        if (component->GetClass().IsA(kind)) return component;
    return nullptr;
}

Handle<Component> Make(const ClassInfo& kind, std::string_view name, std::string_view path,
                       const Handle<SceneObject>& parent) {
    const auto prefab = AssetManager::Instance()->LoadPrefab(name, path);
    if (!prefab) {
        OvrenDebug::LogError(fmt::format("{}{}:的预设不存在！", path, name));
        return nullptr;
    }
    const auto object = prefab->Instantiate(parent);
    object->SetActive(true);  // creates its components now, even if its template is inactive
    const Handle<Component> component = FindComponent(*object, kind);
    object->SetActive(false);
    // A template without the component gets it here, while the object is inactive.
    return component ? component : object->AddComponent(kind);
}

}  // namespace

void OvrenObjectPool::Init() { OvrenTimeManager::Instance()->AddListener(&Current()); }

void OvrenObjectPool::Fill(const ClassInfo& kind, std::string_view goName, std::string_view path, int count,
                           const Handle<SceneObject>& parent) {
    for (int i = 0; i < count; ++i)
        if (const auto obj = Make(kind, goName, path, parent)) pooledObjects[std::string(goName)].push_back({obj});
}

Handle<Component> OvrenObjectPool::Take(const ClassInfo& kind, std::string_view goName, std::string_view path,
                                        const Handle<SceneObject>& parent) {
    const auto found = pooledObjects.find(goName);
    if (found != pooledObjects.end()) {
        auto& waiting = found->second;
        while (!waiting.empty() && !waiting.back().obj) waiting.pop_back();
        // Only the latest object is looked at. If its component is of another class, it stays in
        // the pool and a new object is made.
        if (!waiting.empty() && waiting.back().obj->GetClass().IsA(kind)) {
            const Handle<Component> obj = waiting.back().obj;
            waiting.pop_back();
            // Without a new parent, the object stays below the one it had while waiting.
            if (parent) obj->Owner().SetParent(parent);
            obj->Owner().SetLocalPosition(Vector3(0));
            return obj;
        }
    }
    return Make(kind, goName, path, parent);
}

void OvrenObjectPool::Recycle(const Handle<Component>& obj) {
    if (obj) Current().Put(obj);
}

void OvrenObjectPool::Put(const Handle<Component>& obj) {
    SceneObject& object = obj->Owner();
    const std::string_view whole = object.Name();
    // Name of the object's template: without the "(Clone)" of a copy.
    const std::string_view name = whole.substr(0, whole.find('('));
    auto found = pooledObjects.find(name);
    // The lookup works on the view; a string is built only for the first object of a name.
    // "BuildingBubble(Clone)" is filed under "BuildingBubble", the name that Take searches for.
    if (found == pooledObjects.end()) found = pooledObjects.try_emplace(std::string(name)).first;

    // Ignores an object that is already in the pool. Otherwise the pool would later give it to two callers. Only
    // children of the pool can be in it; so the map, which returns hundreds of views at once, needs no search.
    const auto isSame = [&](const OvrenObject& other) { return other.obj == obj; };
    if (object.Parent() == &Owner() && std::ranges::any_of(found->second, isSame)) return;
    object.SetActive(false);
    object.SetParent(&Owner());
    object.SetLocalPosition(Vector3(0));
    // Makes a new entry, so the lifetime starts again at 60 each time an object returns.
    found->second.push_back({obj});
}

void OvrenObjectPool::OvrenUpdate(float) {
    std::vector<Handle<Component>> expired;
    for (auto& [name, waiting] : pooledObjects) {
        // An entry that starts at 60 reaches 0 at the 60th call and expires.
        for (auto each = waiting.rbegin(); each != waiting.rend(); ++each)
            if (--each->lifetime < 1) expired.push_back(each->obj);
        std::erase_if(waiting, [](const OvrenObject& each) { return each.lifetime < 1; });
    }
    // Runs after the pass over the map, because ReleaseObject may call back into the pool and
    // change the lists.
    for (const auto& obj : expired) {
        // Destroying an earlier object may have taken this one with it.
        if (!obj) continue;
        OvrenDebug::Log("Auto recycle obj:" + obj->Name());
        if (const auto listener = obj->GetComponent<IOvrenObjectPoolListener>()) {
            listener->ReleaseObject();
            obj->Owner().Destroy();
        }
    }
}

void OvrenObjectPool::Cleanup() {
    if (!Instance()) return;
    // Empties the map before destroying anything, so code that runs meanwhile finds no dying
    // objects in it.
    for (const auto& [name, waiting] : std::exchange(Instance()->pooledObjects, {}))
        for (const OvrenObject& each : waiting)
            if (each.obj) each.obj->Owner().Destroy();
    // Expired objects without a listener have left the map and can only be found as children of
    // the pool.
    for (SceneObject* forgotten : Instance()->Owner().Children()) forgotten->Destroy();
}
