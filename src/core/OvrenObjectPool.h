#pragma once
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "core/OvrenTimeManager.h"
#include "core/Singleton.h"

// If a pooled component has this interface, it is destroyed after waiting too long; others are only forgotten.
class IOvrenObjectPoolListener {
public:
    virtual ~IOvrenObjectPoolListener() = default;
    virtual void ReleaseObject() = 0;  // releases all resources that the component holds
};

// Keeps scene objects that come and go often, and hands them out again by the name of their template:
//
//     bubble = OvrenObjectPool::Spawn<BuildingBubble>("BuildingBubble", "Prefab2/", UIManager::GetHUDRoot());
//     bubble->Owner().SetActive(true);
//     …
//     OvrenObjectPool::Recycle(bubble);
class OvrenObjectPool : public Singleton<OvrenObjectPool>, public IOvrenTimeListener {
public:
    static constexpr int ObjectLifespan = 60;  // seconds that an object waits for its next use

    static void Init();  // starts counting the lifespan of waiting objects

    // Hands out an object, and returns its component of that class. The component is added if the template has none.
    // The object stands at its parent's place and is not active yet. Without a parent, it may stand anywhere. Returns
    // nothing without a template.
    template <class T>
    static Handle<T> Spawn(std::string_view goName, std::string_view path,
                           const Handle<SceneObject>& parent = nullptr) {
        return Cast<T>(Current().Take(T::StaticClass(), goName, path, parent));
    }
    // Creates this number of objects in advance.
    template <class T>
    static void InitObjectToPool(std::string_view goName, std::string_view path, int initSize,
                                 const Handle<SceneObject>& parent = nullptr) {
        Current().Fill(T::StaticClass(), goName, path, initSize, parent);
    }
    // Takes the object out of the scene and keeps it for the next Spawn of its template.
    static void Recycle(const Handle<Component>& obj);
    static void Cleanup();  // destroys all waiting objects

    void OvrenUpdate(float delta) override;

private:
    BOUND(OvrenObjectPool)
    struct OvrenObject {
        Handle<Component> obj;
        int lifetime = ObjectLifespan;
    };

    Handle<Component> Take(const ClassInfo& kind, std::string_view goName, std::string_view path,
                           const Handle<SceneObject>& parent);
    void Put(const Handle<Component>& obj);
    void Fill(const ClassInfo& kind, std::string_view goName, std::string_view path, int count,
              const Handle<SceneObject>& parent);

    std::map<std::string, std::vector<OvrenObject>, std::less<>>
        pooledObjects;  // waiting objects by the name of their template; the latest is used first
};
