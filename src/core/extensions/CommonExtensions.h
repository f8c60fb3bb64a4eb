#pragma once

// Operations on the tree of objects that SceneObject itself doesn't have. Searches visit the object itself first, then
// its descendants, depth first.
class CommonExtensions {
public:
    // Switches the object on or off; does nothing if `go` is nothing.
    static void SetActiveOnce(const Handle<SceneObject>& go, bool value);
    static void SetParentActive(const Handle<SceneObject>& go, bool active);
    // Moves the object below `parent`. Without `worldPositionStays`, it takes the parent's position, rotation and
    // scale.
    static void SetParent(const Handle<SceneObject>& go, const Handle<SceneObject>& parent, bool worldPositionStays);

    static Handle<SceneObject> FindGameObject(const Handle<SceneObject>& go, std::string_view name,
                                              bool includeInactive = false);
    static std::vector<Handle<SceneObject>> GetGameObjectsInChildren(const Handle<SceneObject>& go,
                                                                     bool includeInactive = false);
    static void SetLayerChildren(const Handle<SceneObject>& go, int layer, bool includeInactive = false);
    // Moves `go` and its active descendants to the layer of `target`; with `includeInactive`, all descendants.
    static void SetLayerChildren(const Handle<SceneObject>& go, const Handle<SceneObject>& target,
                                 bool includeInactive = false);

    // Returns the component of the nearest ancestor that has one. The object itself isn't searched.
    template <class T>
    static Handle<T> GetComponentInParent(const Handle<SceneObject>& go) {
        const auto parent = go->Parent();
        return parent ? parent->GetComponentInParents<T>() : nullptr;
    }

    // Calls `del` for each component of the class T in the object and its descendants, until `del` returns false.
    template <class T>
    static void SetComponentsInChildren(const Handle<SceneObject>& go, bool includeInactive,
                                        const Delegate<bool(T&)>& del) {
        for (const auto& component : go->GetComponentsInChildren<T>(includeInactive))
            if (component && !del(*component)) return;
    }

    static bool IsNullOrWhiteSpace(std::string_view value);
};
