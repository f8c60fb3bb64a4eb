#pragma once
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Component.h"
#include "engine/Math.h"

namespace engine {

class UIRect;

// Whether an object keeps its local or its world placement when it gets another parent.
enum class Keep { Local, World };

// An object of the scene. It has a position among its parent's children, a placement in space, and components that
// define its behaviour.
class SceneObject : public Object {
public:
    // Makes an empty object, at the scene's top level when no parent is given.
    static Handle<SceneObject> Create(std::string name, Handle<SceneObject> parent = nullptr);
    ~SceneObject() override;

    const std::string& Name() const { return name_; }
    void SetName(std::string name) { name_ = std::move(name); }
    const std::string& Tag() const { return tag_; }
    void SetTag(std::string tag) { tag_ = std::move(tag); }
    int Layer() const { return layer_; }
    void SetLayer(int layer, bool childrenToo = false);
    int Id() const { return id_; }  // returns a number that no other object has while the program runs
    std::string Path() const;       // returns the names of the object and its parents: "Canvas/Shop/Buy"

    // `IsActive` is the object's own switch. `IsActiveInScene` also requires that all its parents are active.
    bool IsActive() const { return active_; }
    bool IsActiveInScene() const { return activeInScene_; }
    void SetActive(bool active);

    Handle<SceneObject> Parent() const;  // returns nothing if the object stands at the top level
    void SetParent(Handle<SceneObject> parent, Keep keep = Keep::Local);
    // Returns whether `ancestor` is the object itself or one of its parents.
    bool IsInside(const SceneObject& ancestor) const;
    std::span<SceneObject* const> Children() const { return children_; }
    Handle<SceneObject> Child(size_t index) const { return index < children_.size() ? children_[index] : nullptr; }
    int SiblingIndex() const;
    void SetSiblingIndex(int index);
    void SetFirstSibling() { SetSiblingIndex(0); }
    void SetLastSibling();
    // Keeps the object when the scene changes. An object below another one is first moved to the top level.
    void KeepAcrossScenes();

    // Placement in space. Functions with "Local" in their name are relative to the parent, the others to the world.
    // Angles are in degrees.
    Vector3 LocalPosition() const { return position_; }
    void SetLocalPosition(Vector3 position);
    Quaternion LocalRotation() const { return rotation_; }
    void SetLocalRotation(const Quaternion& rotation);
    Vector3 LocalAngles() const { return ToAngles(rotation_); }
    void SetLocalAngles(Vector3 degrees) { SetLocalRotation(FromAngles(degrees)); }
    Vector3 LocalScale() const { return scale_; }
    void SetLocalScale(Vector3 scale);
    Vector3 Position() const { return Vector3(ToWorld()[3]); }
    void SetPosition(Vector3 position);
    Quaternion Rotation() const;
    void SetRotation(const Quaternion& rotation);
    Vector3 Angles() const { return ToAngles(Rotation()); }
    void SetAngles(Vector3 degrees) { SetRotation(FromAngles(degrees)); }
    Vector3 WorldScale() const;
    Vector3 Forward() const { return Rotation() * Vector3(0, 0, 1); }
    Vector3 Right() const { return Rotation() * Vector3(1, 0, 0); }
    Vector3 Up() const { return Rotation() * Vector3(0, 1, 0); }
    void LookAt(Vector3 point, Vector3 up = {0, 1, 0});
    const Matrix& ToWorld() const;  // matrix from this object's space to the world
    Matrix ToParent() const;
    Vector3 PointToWorld(Vector3 local) const;
    Vector3 PointToLocal(Vector3 world) const;
    // Returns the rectangle of an object on a canvas; nothing for other objects.
    UIRect* Rect() const { return rect_; }

    // Components are found by class, base class or interface. If several fit, the one that was added first is returned.
    template <class T>
    Handle<T> AddComponent();
    Handle<Component> AddComponent(const ClassInfo& info);
    std::span<Component* const> Components() const { return components_; }
    template <class T>
    Handle<T> GetComponent() const;
    template <class T>
    Handle<T> GetOrAddComponent();
    template <class T>
    std::vector<Handle<T>> GetComponents() const;
    // Finds components of a class: searches the object itself first, then its descendants, depth first.
    template <class T>
    Handle<T> GetComponentInChildren(bool inactiveToo = false) const;
    template <class T>
    std::vector<Handle<T>> GetComponentsInChildren(bool inactiveToo = false) const;
    // Finds the nearest component of a class: searches the object itself first, then its parents.
    template <class T>
    Handle<T> GetComponentInParents() const;

    // Returns the first object with this name. Searches this object first, then its descendants, depth first.
    Handle<SceneObject> FindInside(std::string_view name, bool inactiveToo = true) const;
    // Returns a child by its name, or a child's child by a path such as "Panel/Title".
    Handle<SceneObject> FindChild(std::string_view path) const;
    // Search all scenes: `Find` for the first active object with this name, `FindComponent` for the first component of
    // a class on an active object.
    static Handle<SceneObject> Find(std::string_view name);
    template <class T>
    static Handle<T> FindComponent();
    template <class T>
    static std::vector<Handle<T>> FindComponents(bool inactiveToo = false);

    // Returns a copy of the object and everything below it, named "…(Clone)". References inside the copy lead to the
    // copy.
    Handle<SceneObject> Clone(Handle<SceneObject> parent = nullptr) const;

    // Calls the operation with this name on each component that has it. Returns false if none has it.
    bool Call(std::string_view operation, const Values& arguments = {});

    // Destroys the object with all its children: at the end of the frame, after some game time, or at once.
    void Destroy();
    void DestroyAfter(double seconds);
    void DestroyNow();

private:
    friend class Stage;
    friend class Component;
    friend class UIRect;

    explicit SceneObject(std::string name);
    void Attach(SceneObject* parent, int index = -1);
    void Detach();
    void RefreshActive();
    void Activate(bool active);
    void MarkMoved() const;
    void EndAll();
    template <class Visit>
    bool VisitTree(bool inactiveToo, const Visit& visit) const;

    std::string name_, tag_;
    int layer_ = 0;
    int id_ = 0;
    bool active_ = true, activeInScene_ = false, isRoot_ = false, destroying_ = false;
    SceneObject* parent_ = nullptr;
    UIRect* rect_ = nullptr;
    std::vector<SceneObject*> children_;
    std::vector<Component*> components_;

    Vector3 position_{0}, scale_{1};
    Quaternion rotation_{1, 0, 0, 0};
    mutable Matrix world_{1};
    mutable bool moved_ = true;  // whether `world_` has to be computed again
};

// While a Construction exists, new objects and components are only put together. When it ends, OnCreate is called for
// all of them, then OnEnable. Templates, scenes and copies are built inside a Construction.
class Construction {
public:
    Construction();
    ~Construction();
    Construction(const Construction&) = delete;
};

// ---- Templates ----

template <class Visit>
bool SceneObject::VisitTree(bool inactiveToo, const Visit& visit) const {
    if (!inactiveToo && !active_) return false;
    if (visit(*this)) return true;
    for (size_t i = 0; i < children_.size(); ++i)
        if (children_[i]->VisitTree(inactiveToo, visit)) return true;
    return false;
}

template <class T>
Handle<T> SceneObject::AddComponent() {
    static_assert(!std::is_abstract_v<T>, "the class must say BOUND(Class), and BIND(Class, …) in its source");
    return Cast<T>(AddComponent(T::StaticClass()));
}

template <class T>
Handle<T> SceneObject::GetComponent() const {
    for (Component* component : components_)
        if (T* found = dynamic_cast<T*>(component)) {
            if constexpr (std::is_base_of_v<Object, T>)
                return found;
            else
                return Cast<T>(Handle<Component>(component));
        }
    return nullptr;
}

template <class T>
Handle<T> SceneObject::GetOrAddComponent() {
    const Handle<T> found = GetComponent<T>();
    return found ? found : AddComponent<T>();
}

template <class T>
std::vector<Handle<T>> SceneObject::GetComponents() const {
    std::vector<Handle<T>> result;
    for (Component* component : components_)
        if (dynamic_cast<T*>(component)) result.push_back(Cast<T>(Handle<Component>(component)));
    return result;
}

template <class T>
Handle<T> SceneObject::GetComponentInChildren(bool inactiveToo) const {
    Handle<T> found;
    VisitTree(inactiveToo, [&](const SceneObject& object) { return bool(found = object.GetComponent<T>()); });
    return found;
}

template <class T>
std::vector<Handle<T>> SceneObject::GetComponentsInChildren(bool inactiveToo) const {
    std::vector<Handle<T>> result;
    VisitTree(inactiveToo, [&](const SceneObject& object) {
        for (auto& component : object.GetComponents<T>()) result.push_back(std::move(component));
        return false;
    });
    return result;
}

template <class T>
Handle<T> SceneObject::GetComponentInParents() const {
    for (const SceneObject* object = this; object; object = object->parent_)
        if (Handle<T> found = object->GetComponent<T>()) return found;
    return nullptr;
}

// Returns the invisible parents of all top-level objects: one for the loaded scene, one for objects kept across scenes.
std::span<SceneObject* const> SceneRoots();

template <class T>
std::vector<Handle<T>> SceneObject::FindComponents(bool inactiveToo) {
    std::vector<Handle<T>> result;
    for (const SceneObject* root : SceneRoots())
        for (auto& component : root->GetComponentsInChildren<T>(inactiveToo)) result.push_back(std::move(component));
    return result;
}

template <class T>
Handle<T> SceneObject::FindComponent() {
    for (const SceneObject* root : SceneRoots())
        if (Handle<T> found = root->GetComponentInChildren<T>()) return found;
    return nullptr;
}

template <class T>
Handle<T> Component::GetComponent() const {
    return Owner().GetComponent<T>();
}
template <class T>
Handle<T> Component::GetComponentInChildren(bool inactiveToo) const {
    return Owner().GetComponentInChildren<T>(inactiveToo);
}
template <class T>
Handle<T> Component::GetComponentInParents() const {
    return Owner().GetComponentInParents<T>();
}

}  // namespace engine
