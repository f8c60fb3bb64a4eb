#include "engine/Component.h"

#include "engine/Stage.h"
#include "engine/canvas/UIRect.h"

namespace engine {

void LogFailure(const Object& object, const char* callback, const std::exception& failure) {
    if (const auto* component = dynamic_cast<const Component*>(&object))
        LogError("{} ({}), {}: {}", component->GetClass().Name(), component->Owner().Path(), callback, failure.what());
    else
        LogError("{}, {}: {}", ReadableName(typeid(object)), callback, failure.what());
}

SceneObject& Component::Owner() const {
    if (!owner_) ThrowNullReference(typeid(SceneObject).name());
    return *owner_;
}

const std::string& Component::Name() const { return Owner().Name(); }

void Component::SetEnabled(bool enabled) {
    if (!IsAlive()) return;
    enabled_ = enabled;
    Stage::Current().RefreshRunning(*this);
}

void Component::Destroy() { Stage::Current().DestroyLater(this); }

void Component::DestroyNow() {
    if (!IsAlive()) return;
    Stage& stage = Stage::Current();
    stage.End(*this);
    std::erase(owner_->components_, this);
    if (owner_->rect_ == this) owner_->rect_ = nullptr;
    stage.Bury(this);
}

void Component::Schedule(Delegate<void()> call, double delay, double interval) {
    Stage::Current().AddCall({std::move(call), this, Clock::GameTime() + delay, interval});
}

bool Component::IsScheduled(const Delegate<void()>& call) const { return Stage::Current().HasCall(call); }
void Component::Unschedule(const Delegate<void()>& call) { Stage::Current().RemoveCall(call); }
void Component::CancelAllCalls() { Stage::Current().RemoveCalls(*this); }

int Component::StartRoutine(Routine routine) {
    if (!Owner().IsActiveInScene()) {
        LogError("{} ({}): a routine cannot start while the object is inactive", GetClass().Name(), Owner().Path());
        return 0;
    }
    return Stage::Current().Start(*this, std::move(routine));
}

void Component::StopRoutine(int id) { Stage::Current().StopRoutine(id); }
void Component::StopAllRoutines() { Stage::Current().StopRoutines(*this); }
bool Component::IsRoutineRunning(int id) const { return Stage::Current().IsRoutineRunning(id); }

}  // namespace engine
