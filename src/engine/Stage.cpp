/*
 * Drives the components of the scene through their lives and runs their frame callbacks, delayed
 * calls and routines. EndConstruction calls OnCreate, RefreshRunning enters a component in the
 * frame lists, and RunStarts calls OnStart, without which the frame passes skip it. Callbacks may
 * add, stop or destroy things during a pass, so passes go by index or over a copy, and dropped
 * components and routines are emptied first and erased later. Buried objects stay in memory until
 * CleanUp.
 */
#include "engine/Stage.h"

#include "engine/canvas/UIRect.h"

namespace engine {

Stage::Stage() {
    for (SceneObject*& root : roots_) {
        root = new SceneObject("");
        root->isRoot_ = root->activeInScene_ = true;
    }
}

Stage::~Stage() {
    for (SceneObject* root : roots_) delete root;
}

void Stage::Clear() {
    // The loop ends only because DestroyNow takes the object out of children_. Children added by
    // callbacks meanwhile are caught too.
    for (SceneObject* root : roots_)
        while (!root->children_.empty()) root->children_.back()->DestroyNow();
    calls_.clear();
    routines_.clear();
    CleanUp();
}

void Stage::ClearScene() {
    while (!SceneRoot().children_.empty()) SceneRoot().children_.back()->DestroyNow();
}

// ---- Frame callbacks ----

void Stage::FrameList::Add(Component* component) {
    components.push_back(component);
    changed = true;
}

void Stage::FrameList::Remove(Component* component) {
    // Leaves a hole instead of erasing, because ForEach may be in the middle of this list and its
    // indexes must keep their meaning.
    std::replace(components.begin(), components.end(), component, static_cast<Component*>(nullptr));
    changed = true;
}

template <class Run>
void Stage::FrameList::ForEach(const Run& run) {
    if (changed) {
        // The holes must go before sorting, since the comparison dereferences its arguments.
        // Components of equal order stay in the order in which they were added.
        std::erase(components, nullptr);
        std::stable_sort(components.begin(), components.end(), [](const Component* a, const Component* b) {
            return a->GetClass()->order < b->GetClass()->order;
        });
        changed = false;
    }
    const size_t count = components.size();
    for (size_t i = 0; i < count; ++i)
        if (Component* component = components[i]; component && component->started_) run(*component);
}

void Stage::RunStarts() {
    for (size_t i = 0; i < starting_.size(); ++i) {
        Component* component = starting_[i].Get();
        // A component switched off and on before its start is listed twice; started_ prevents a
        // second OnStart. One that isn't running is dropped, and RefreshRunning lists it again
        // later.
        if (!component || component->started_ || !component->running_) continue;
        component->started_ = true;
        Guarded(*component, "OnStart", [&] { component->OnStart(); });
    }
    starting_.clear();
}

void Stage::RunFixedStep() {
    fixedStep_.ForEach(
        [](Component& component) { Guarded(component, "OnFixedStep", [&] { component.OnFixedStep(); }); });
}

void Stage::RunFrame() {
    frame_.ForEach([](Component& component) { Guarded(component, "OnFrame", [&] { component.OnFrame(); }); });
}

void Stage::RunLateFrame() {
    lateFrame_.ForEach(
        [](Component& component) { Guarded(component, "OnLateFrame", [&] { component.OnLateFrame(); }); });
}

// ---- Creation, activity and destruction of components ----

void Stage::EndConstruction() {
    if (--constructing_ > 0) return;
    // OnCreate may construct further objects, which then fill the emptied created_ and are handled
    // by their own EndConstruction.
    const auto created = std::exchange(created_, {});
    for (const auto& component : created) {
        if (!component) continue;
        component->created_ = true;
        Guarded(*component, "OnCreate", [&] { component->OnCreate(); });
    }
    // A second pass, so that each OnEnable called here finds the whole batch created.
    for (const auto& component : created)
        if (component) RefreshRunning(*component);
}

void Stage::RefreshRunning(Component& component) {
    const bool run = component.created_ && component.enabled_ && component.owner_->activeInScene_;
    if (run == component.running_) return;
    // Set before the callbacks: if OnEnable switches the component off, the nested call sees
    // running_ as true and takes it out of the lists again.
    component.running_ = run;
    if (UIRect* rect = component.owner_->rect_) rect->ComponentChanged(component);
    const ClassInfo::Basics& basics = *component.GetClass();
    const auto update = [&](bool has, FrameList& list) {
        if (has) run ? list.Add(&component) : list.Remove(&component);
    };
    update(basics.hasFrame, frame_);
    update(basics.hasLateFrame, lateFrame_);
    update(basics.hasFixedStep, fixedStep_);
    if (run) {
        if (!component.started_) starting_.push_back(&component);
        Guarded(component, "OnEnable", [&] { component.OnEnable(); });
    } else {
        Guarded(component, "OnDisable", [&] { component.OnDisable(); });
    }
}

void Stage::End(Component& component) {
    if (!component.IsAlive()) return;
    // With enabled_ false, RefreshRunning takes the component out of the frame lists, which hold
    // plain pointers, and calls OnDisable if it was running. OnDestroy follows only if the
    // component was created.
    component.enabled_ = false;
    RefreshRunning(component);
    if (component.created_) Guarded(component, "OnDestroy", [&] { component.OnDestroy(); });
    component.EndLife();
}

void Stage::CleanUp() {
    for (size_t i = 0; i < doomed_.size(); ++i) {  // destroying an object may add others to the list
        const Handle<Object> doomed = doomed_[i];
        if (auto object = Cast<SceneObject>(doomed)) object->DestroyNow();
        if (auto component = Cast<Component>(doomed)) component->DestroyNow();
    }
    doomed_.clear();
    if (graves_.empty()) return;
    std::erase_if(calls_, [](const Call& call) { return !call.owner; });
    // Moved out first, so that a destructor that buries something adds to a new list, not to the
    // one being emptied.
    const auto graves = std::exchange(graves_, {});
}

// ---- Delayed calls ----

void Stage::AddCall(Call call) {
    call.number = ++callNumber_;
    calls_.push_back(std::move(call));
}

bool Stage::HasCall(const Delegate<void()>& call) const {
    return std::any_of(calls_.begin(), calls_.end(), [&](const Call& other) { return other.call == call; });
}

void Stage::RemoveCall(const Delegate<void()>& call) {
    std::erase_if(calls_, [&](const Call& other) { return other.call == call; });
}

void Stage::RemoveCalls(const Component& owner) {
    std::erase_if(calls_, [&](const Call& call) { return call.owner.Get() == &owner; });
}

void Stage::RunCalls() {
    const double now = Clock::GameTime();
    // Copies, because a call may add or remove others while this pass runs.
    std::vector<Call> due;
    for (const Call& call : calls_)
        if (call.due <= now) due.push_back(call);
    std::stable_sort(due.begin(), due.end(), [](const Call& a, const Call& b) { return a.due < b.due; });
    for (const Call& call : due) {
        // A call that ran before this one may have cancelled it.
        const auto found =
            std::find_if(calls_.begin(), calls_.end(), [&](const Call& other) { return other.number == call.number; });
        if (found == calls_.end()) continue;
        // Done before the call runs, so that it can cancel itself. Missed repetitions aren't made
        // up for: with due 10 and interval 2, the next time is 12 if it is now 10.5, but 15 if it
        // is now 15.
        if (call.interval < 0)
            calls_.erase(found);
        else
            found->due = std::max(call.due + call.interval, now);
        if (Object* owner = call.owner.Get()) Guarded(*owner, "a delayed call", [&] { call.call(); });
    }
}

// ---- Routines ----

int Stage::Start(Component& owner, Routine routine) {
    // Held by pointer, so that `started` stays valid when the routine starts others and the vector
    // grows.
    auto running = std::make_unique<RunningRoutine>();
    RunningRoutine& started = *running;
    const int id = started.id = ++routineId_;
    started.owner = &owner;
    started.routine = std::move(routine);
    routines_.push_back(std::move(running));
    bool goesOn = false;
    Guarded(owner, "a routine", [&] { goesOn = started.routine.Advance(RoutineMoment::Frame); });
    // If the routine has already ended, it loses its owner, and RunRoutines then removes it.
    if (!goesOn) started.owner = nullptr;
    // Ids begin at 1, so 0 tells the caller that the routine finished or was stopped during its
    // first step.
    return started.owner ? id : 0;
}

void Stage::RunRoutines(RoutineMoment moment) {
    // Routines started during the pass had their first step in Start and wait for the next pass.
    const size_t count = routines_.size();
    for (size_t i = 0; i < count; ++i) {
        RunningRoutine& running = *routines_[i];
        Component* owner = running.owner.Get();
        if (!owner) continue;
        bool goesOn = false;
        Guarded(*owner, "a routine", [&] { goesOn = running.routine.Advance(moment); });
        if (!goesOn) running.owner = nullptr;
    }
    std::erase_if(routines_, [](const auto& running) { return !running->owner; });
}

// Marks a routine as stopped. It can't be deleted here, because it may be the one that is running.
void Stage::StopRoutine(int id) {
    for (const auto& running : routines_)
        if (running->id == id) running->owner = nullptr;
}

void Stage::StopRoutines(const Component& owner) {
    for (const auto& running : routines_)
        if (running->owner.Get() == &owner) running->owner = nullptr;
}

bool Stage::IsRoutineRunning(int id) const {
    return std::any_of(routines_.begin(), routines_.end(),
                       [&](const auto& running) { return running->id == id && running->owner; });
}

}  // namespace engine
