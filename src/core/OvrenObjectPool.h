#pragma once
#include "core/OvrenTimeManager.h"
#include "core/Singleton.h"

// Interface for components of pooled objects. If an object with such a component isn't used for too long, it is
// destroyed. An object without one is then no longer handed out either, but stays in memory until Cleanup.
class IOvrenObjectPoolListener {
public:
    virtual ~IOvrenObjectPoolListener() = default;
    // Releases the component's resources. Called before the object is destroyed because it has waited too long for its
    // next use.
    virtual void ReleaseObject() = 0;
};

// Keeps scene objects that come and go often, and hands them out again by the name of their template:
//
//     bubble = OvrenObjectPool::Spawn<BuildingTips>("BuildingBubble", "Prefab2/", UIManager::GetHUDRoot());
//     bubble->Owner().SetActive(true);
//     …
//     OvrenObjectPool::Recycle(bubble);
class OvrenObjectPool : public Singleton<OvrenObjectPool>, public IOvrenTimeListener {
public:
    // Seconds after which an unused object is no longer handed out; see IOvrenObjectPoolListener.
    static constexpr int ObjectLifespan = 60;

    static void Init();  // starts counting the lifespan of waiting objects

    // Hands out an object that isn't active yet, and returns its component of the class T. Adds the component if the
    // template has none. A new object stands where its template says, a reused one at the place of `parent`. Returns
    // nothing if the template doesn't exist.
    template <class T>
    static Handle<T> Spawn(std::string_view goName, std::string_view path,
                           const Handle<SceneObject>& parent = nullptr) {
        return Cast<T>(Current().Take(T::StaticClass(), goName, path, parent));
    }
    // Creates `initSize` objects in advance.
    template <class T>
    static void InitObjectToPool(std::string_view goName, std::string_view path, int initSize,
                                 const Handle<SceneObject>& parent = nullptr) {
        Current().Fill(T::StaticClass(), goName, path, initSize, parent);
    }
    // Deactivates the object and keeps it in the pool, until Spawn needs an object of the same template.
    static void Recycle(const Handle<Component>& obj);
    static void Cleanup();  // destroys all objects in the pool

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

    // Waiting objects by the name of their template; the latest is used first.
    std::map<std::string, std::vector<OvrenObject>, std::less<>> pooledObjects;
};
