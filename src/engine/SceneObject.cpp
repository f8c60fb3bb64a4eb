/*
 * Keeps the scene as a tree in which each object owns its components and children, below roots
 * that the Stage holds. Activity and world matrices depend on the parents: a change of activity is
 * passed down at once, while a move only marks matrices, which are computed when asked for.
 * Destruction deactivates an object, ends its components and descendants, takes it out of the tree
 * and hands it to the Stage.
 */
#include "engine/SceneObject.h"

#include <glm/gtc/matrix_transform.hpp>
#include <glm/matrix.hpp>

#include "engine/Stage.h"
#include "engine/canvas/UIRect.h"

namespace engine {

namespace {
int lastId = 0;
}

std::span<SceneObject* const> SceneRoots() { return Stage::Current().Roots(); }

Construction::Construction() { Stage::Current().BeginConstruction(); }
Construction::~Construction() { Stage::Current().EndConstruction(); }

SceneObject::SceneObject(std::string name) : name_(std::move(name)), id_(++lastId) {}

Handle<SceneObject> SceneObject::Create(std::string name, Handle<SceneObject> parent) {
    auto* object = new SceneObject(std::move(name));
    object->Attach(parent ? parent.Get() : &Stage::Current().SceneRoot());
    if (parent) object->layer_ = parent->layer_;
    return object;
}

// Leaves the parent's `children_` alone, so an object must be detached before it is deleted by
// itself.
SceneObject::~SceneObject() {
    for (const Component* component : components_) delete component;
    for (const SceneObject* child : children_) delete child;
}

void SceneObject::SetLayer(int layer, bool childrenToo) {
    layer_ = layer;
    if (childrenToo)
        for (SceneObject* child : children_) child->SetLayer(layer, true);
}

std::string SceneObject::Path() const { return parent_ && !parent_->isRoot_ ? parent_->Path() + "/" + name_ : name_; }

// ---- Activity ----

void SceneObject::SetActive(bool active) {
    if (active_ == active) return;
    active_ = active;
    RefreshActive();
}

void SceneObject::RefreshActive() {
    // A root needs no parent, while a detached object counts as inactive. Switching on a child
    // below an inactive parent changes nothing here until the parent is activated.
    const bool active = active_ && (isRoot_ || (parent_ && parent_->activeInScene_));
    if (active != activeInScene_) Activate(active);
}

void SceneObject::Activate(bool active) {
    // Set first, because the children's RefreshActive below reads it.
    activeInScene_ = active;
    Stage& stage = Stage::Current();
    // Callbacks may add and remove components and children, so these loops use indices. If a callback activates or
    // deactivates the object again, the loops end.
    for (size_t i = 0; i < components_.size() && activeInScene_ == active; ++i) {
        // Copied out, since a callback can make `components_` move its storage.
        Component* component = components_[i];
        stage.RefreshRunning(*component);
        if (!active) stage.StopRoutines(*component);
    }
    for (size_t i = 0; i < children_.size() && activeInScene_ == active; ++i) children_[i]->RefreshActive();
}

// ---- The tree ----

Handle<SceneObject> SceneObject::Parent() const { return parent_ && !parent_->isRoot_ ? parent_ : nullptr; }

// Expects an object without a parent, and an index of at most the number of siblings; a negative
// one appends. RefreshActive comes last, so that its callbacks find the object in its new place.
void SceneObject::Attach(SceneObject* parent, int index) {
    parent_ = parent;
    auto& siblings = parent->children_;
    siblings.insert(index < 0 ? siblings.end() : siblings.begin() + index, this);
    MarkMoved();
    if (rect_) {
        rect_->Place();
        rect_->ContentChanged();
    }
    RefreshActive();
}

// Doesn't touch `activeInScene_`, so a move between two active parents by SetParent doesn't
// activate the object anew.
void SceneObject::Detach() {
    if (!parent_) return;
    if (rect_) rect_->ContentChanged();
    std::erase(parent_->children_, this);
    parent_ = nullptr;
}

void SceneObject::SetParent(Handle<SceneObject> parent, Keep keep) {
    SceneObject* target = parent ? parent.Get() : &Stage::Current().SceneRoot();
    if (target == parent_) return;
    // IsInside also counts the object itself. Without this check the tree could get a cycle, and
    // walks up the parents would never end.
    if (target->IsInside(*this)) throw std::invalid_argument("an object cannot be put inside itself: " + Path());
    const Vector3 position = Position(), scale = WorldScale();
    const Quaternion rotation = Rotation();
    Detach();
    Attach(target);
    if (keep == Keep::World) {
        const Vector3 around = target->WorldScale();
        // A world scale of 6 below a parent's 2 becomes 3. Where the parent's scale is 0, the
        // world scale is taken over undivided.
        SetLocalScale({around.x != 0 ? scale.x / around.x : scale.x, around.y != 0 ? scale.y / around.y : scale.y,
                       around.z != 0 ? scale.z / around.z : scale.z});
        SetRotation(rotation);
        SetPosition(position);
    }
}

bool SceneObject::IsInside(const SceneObject& ancestor) const {
    for (const SceneObject* object = this; object; object = object->parent_)
        if (object == &ancestor) return true;
    return false;
}

int SceneObject::SiblingIndex() const {
    if (!parent_) return 0;
    return static_cast<int>(std::find(parent_->children_.begin(), parent_->children_.end(), this) -
                            parent_->children_.begin());
}

// An index out of range leads to the nearest end. In A, B, C, D, moving A to index 2 gives B, C,
// A, D; moving D to index 1 gives A, D, B, C.
void SceneObject::SetSiblingIndex(int index) {
    if (!parent_) return;
    auto& siblings = parent_->children_;
    const auto from = siblings.begin() + SiblingIndex();
    const auto to = siblings.begin() + std::clamp(index, 0, static_cast<int>(siblings.size()) - 1);
    if (from < to) std::rotate(from, from + 1, to + 1);
    if (to < from) std::rotate(to, from, from + 1);
    if (from != to && rect_) rect_->ContentChanged();
}

void SceneObject::SetLastSibling() {
    if (parent_) SetSiblingIndex(static_cast<int>(parent_->children_.size()) - 1);
}

void SceneObject::KeepAcrossScenes() {
    SceneObject* kept = &Stage::Current().KeptRoot();
    if (parent_ != kept) SetParent(kept);
}

// ---- Placement ----

void SceneObject::MarkMoved() const {
    if (rect_) rect_->Moved();
    // If an object is marked, so are all its descendants, because ToWorld clears parents before
    // children. So the walk can stop here.
    if (moved_) return;
    moved_ = true;
    for (const SceneObject* child : children_) child->MarkMoved();
}

void SceneObject::SetLocalPosition(Vector3 position) {
    if (position_ == position) return;
    position_ = position;
    MarkMoved();
    if (rect_) rect_->PlacedByHand();
}

void SceneObject::SetLocalRotation(const Quaternion& rotation) {
    if (rotation_ == rotation) return;
    // PointToLocal and SetRotation use conjugates as inverse rotations, which holds only at length
    // 1. A quaternion of zeros becomes no rotation.
    const float length = glm::length(rotation);
    rotation_ = length > 0 ? rotation / length : Quaternion(1, 0, 0, 0);
    MarkMoved();
}

void SceneObject::SetLocalScale(Vector3 scale) {
    if (scale_ == scale) return;
    scale_ = scale;
    MarkMoved();
}

const Matrix& SceneObject::ToWorld() const {
    if (moved_) {
        world_ = parent_ ? parent_->ToWorld() * ToParent() : ToParent();
        moved_ = false;
    }
    return world_;
}

Matrix SceneObject::ToParent() const {
    return glm::scale(glm::translate(Matrix(1), position_) * glm::mat4_cast(rotation_), scale_);
}

Vector3 SceneObject::PointToWorld(Vector3 local) const { return Vector3(ToWorld() * Vector4(local, 1)); }

Vector3 SceneObject::PointToLocal(Vector3 world) const {
    // Converts the point from each parent to its child, one after the other. An inverse matrix can't be used, because a
    // scale of 0 has none.
    Vector3 point = parent_ ? parent_->PointToLocal(world) : world;
    // Undoes the steps of ToParent in reverse order. With position 5, scale 2 and no rotation, x =
    // 7 becomes (7 - 5) / 2 = 1. An axis with scale 0 gives 0.
    point = glm::conjugate(rotation_) * (point - position_);
    for (int i = 0; i < 3; ++i) point[i] = scale_[i] != 0 ? point[i] / scale_[i] : 0;
    return point;
}

void SceneObject::SetPosition(Vector3 position) {
    SetLocalPosition(parent_ ? parent_->PointToLocal(position) : position);
}

Quaternion SceneObject::Rotation() const { return parent_ ? parent_->Rotation() * rotation_ : rotation_; }

// Solves parent * local = rotation for the local part, so the order of the factors matters.
void SceneObject::SetRotation(const Quaternion& rotation) {
    SetLocalRotation(parent_ ? glm::conjugate(parent_->Rotation()) * rotation : rotation);
}

Vector3 SceneObject::WorldScale() const { return parent_ ? parent_->WorldScale() * scale_ : scale_; }

void SceneObject::LookAt(Vector3 point, Vector3 up) { SetRotation(LookRotation(point - Position(), up)); }

// ---- Components ----

Handle<Component> SceneObject::AddComponent(const ClassInfo& info) {
    if (!info->isComponent || !info->create)
        throw std::invalid_argument(info.Name() + " is no component that can be made");
    // Holds back OnCreate at least until this function returns, when the owner and the rectangle
    // are set.
    const Construction construction;
    // Without the test for UIRect itself, adding one could recurse without end, as `rect_` is
    // still empty then.
    if (info->canvasRole != CanvasRole::None && !rect_ && &info != &UIRect::StaticClass()) AddComponent<UIRect>();
    auto* component = static_cast<Component*>(info->create());
    component->owner_ = this;
    components_.push_back(component);
    if (auto* rect = dynamic_cast<UIRect*>(component)) {
        rect_ = rect;
        rect->Place();
    }
    Stage::Current().Created(*component);
    return component;
}

bool SceneObject::Call(std::string_view operation, const Values& arguments) {
    bool called = false;
    // A copy, because operations can add or remove components. Those added meanwhile aren't
    // called.
    const std::vector<Component*> components = components_;
    for (Component* component : components) {
        if (!component->IsAlive()) continue;
        const Member* member = component->GetClass().FindMember(operation);
        if (!member || member->IsField()) continue;
        called = true;
        Guarded(*component, "a call by name", [&] { member->call(*component, member->operation, arguments); });
    }
    return called;
}

// ---- Finding objects by name ----

Handle<SceneObject> SceneObject::FindInside(std::string_view name, bool inactiveToo) const {
    Handle<SceneObject> found;
    VisitTree(inactiveToo, [&](const SceneObject& object) {
        if (object.name_ != name) return false;
        found = const_cast<SceneObject*>(&object);
        return true;
    });
    return found;
}

// For "Panel/Title" it looks for "Panel", then for "Title" below it. The first child with a
// matching name decides: if it lacks the rest, later ones of the same name aren't tried.
Handle<SceneObject> SceneObject::FindChild(std::string_view path) const {
    const size_t slash = path.find('/');
    for (SceneObject* child : children_)
        if (child->name_ == path.substr(0, slash))
            return slash == std::string_view::npos ? Handle(child) : child->FindChild(path.substr(slash + 1));
    return nullptr;
}

Handle<SceneObject> SceneObject::Find(std::string_view name) {
    for (const SceneObject* root : SceneRoots())
        if (auto found = root->FindInside(name, false)) return found;
    return nullptr;
}

// ---- Destruction ----

void SceneObject::Destroy() { Stage::Current().DestroyLater(this); }

void SceneObject::DestroyAfter(double seconds) {
    Stage::Current().AddCall({Delegate<void()>(this, &SceneObject::DestroyNow), this, Clock::GameTime() + seconds});
}

void SceneObject::DestroyNow() {
    if (destroying_ || isRoot_) return;
    // Set before any callback runs, so that a nested call for the same object returns at once.
    destroying_ = true;
    if (activeInScene_) Activate(false);
    EndAll();
    // The object's own children stay attached to it, so its destructor deletes them too.
    Detach();
    Stage::Current().Bury(this);
}

// Ends the components first, then the descendants, then the object itself. The mark makes a later
// DestroyNow on any of these objects return at once. Sizes are read anew in each pass, so entries
// appended meanwhile are ended too.
void SceneObject::EndAll() {
    destroying_ = true;
    Stage& stage = Stage::Current();
    for (size_t i = 0; i < components_.size(); ++i) stage.End(*components_[i]);
    for (size_t i = 0; i < children_.size(); ++i) children_[i]->EndAll();
    EndLife();
}

}  // namespace engine
