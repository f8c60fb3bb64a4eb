/*
 * Changes and searches trees of SceneObject. Both ways of setting a layer rest on the walk in
 * GetGameObjectsInChildren, and SetParentActive leaves the check for a missing object or an
 * unchanged state to SetActiveOnce.
 */
#include "core/extensions/CommonExtensions.h"

#include "engine/data/Regex.h"

void CommonExtensions::SetActiveOnce(const Handle<SceneObject>& go, bool value) {
    if (go && go->IsActive() != value) go->SetActive(value);
}

// A root has no parent, and SetActiveOnce then does nothing. `go` itself must exist.
void CommonExtensions::SetParentActive(const Handle<SceneObject>& go, bool active) {
    SetActiveOnce(go->Parent(), active);
}

void CommonExtensions::SetParent(const Handle<SceneObject>& go, const Handle<SceneObject>& parent,
                                 bool worldPositionStays) {
    go->SetParent(parent, worldPositionStays ? Keep::World : Keep::Local);
    if (worldPositionStays) return;
    go->SetLocalPosition(Vector3(0));
    go->SetLocalScale(Vector3(1));
    go->SetLocalAngles(Vector3(0));
}

Handle<SceneObject> CommonExtensions::FindGameObject(const Handle<SceneObject>& go, std::string_view name,
                                                     bool includeInactive) {
    return go->FindInside(name, includeInactive);
}

std::vector<Handle<SceneObject>> CommonExtensions::GetGameObjectsInChildren(const Handle<SceneObject>& go,
                                                                            bool includeInactive) {
    // An inactive object ends the walk here, so its active children are left out as well.
    if (!includeInactive && !go->IsActive()) return {};
    std::vector<Handle<SceneObject>> found{go};
    for (SceneObject* child : go->Children())
        std::ranges::move(GetGameObjectsInChildren(child, includeInactive), std::back_inserter(found));
    return found;
}

void CommonExtensions::SetLayerChildren(const Handle<SceneObject>& go, int layer, bool includeInactive) {
    // Set directly too, because the list below is empty if `go` is inactive and `includeInactive`
    // is false.
    go->SetLayer(layer);
    for (const auto& object : GetGameObjectsInChildren(go, includeInactive)) object->SetLayer(layer);
}

void CommonExtensions::SetLayerChildren(const Handle<SceneObject>& go, const Handle<SceneObject>& target,
                                        bool includeInactive) {
    if (target) SetLayerChildren(go, target->Layer(), includeInactive);
}

bool CommonExtensions::IsNullOrWhiteSpace(std::string_view value) {
    // Looks for one visible character, so an empty text counts as blank. \p{Z} adds separators
    // such as the no-break space.
    static const Regex visible(R"([^\s\p{Z}])");
    return !visible.IsIn(value);
}
