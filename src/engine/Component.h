#pragma once
#include <string_view>
#include <type_traits>

#include "engine/Bind.h"
#include "engine/Delegate.h"
#include "engine/Routine.h"

namespace engine {

class Collider;
class SceneObject;

// A behaviour of a scene object. The engine calls the functions that begin with "On"; an exception that
// leaves one of them is logged with the object's path, and the game goes on.
class Component : public Object {
public:
    virtual const ClassInfo& GetClass() const = 0;

    SceneObject& Owner() const;  // the object that carries this component
    const std::string& Name() const;

    bool IsEnabled() const { return enabled_; }
    void SetEnabled(bool enabled);
    // Returns whether the component is enabled and its object is active together with all its parents.
    bool IsActive() const { return running_; }

    // `Destroy` removes this component from its object at the end of the frame, `DestroyNow` at once.
    void Destroy();
    void DestroyNow();

    // These functions do the same as those of SceneObject with the same names, for the object of this component.
    template <class T>
    Handle<T> GetComponent() const;
    template <class T>
    Handle<T> GetComponentInChildren(bool inactiveToo = false) const;
    template <class T>
    Handle<T> GetComponentInParents() const;

    // `CallAfter` calls an operation once, after some seconds of game time; `CallEvery` calls it repeatedly. Delayed
    // calls go on while the object is inactive, and end when it is destroyed.
    // Even with a delay of 0 the operation isn't called at once, but after the next OnFrame of all components. That
    // also happens while game time stands still.
    template <class T>
    void CallAfter(double delay, void (T::*operation)()) {
        Schedule(Call(operation), delay, kOnce);
    }
    template <class Function>
    requires std::is_invocable_v<Function&>
    void CallAfter(double delay, Function function) {
        Schedule(Delegate<void()>(this, std::move(function)), delay, kOnce);
    }
    template <class T>
    void CallEvery(double interval, void (T::*operation)(), double firstDelay = 0) {
        Schedule(Call(operation), firstDelay, interval);
    }
    template <class T>
    bool IsCallPending(void (T::*operation)()) const {
        return IsScheduled(const_cast<Component*>(this)->Call(operation));
    }
    template <class T>
    void CancelCall(void (T::*operation)()) {
        Unschedule(Call(operation));
    }
    void CancelAllCalls();

    // Runs the routine at once up to its first wait. The routine is stopped when the object is deactivated or
    // destroyed. Returns an id for StopRoutine; 0 if the routine didn't start or has already ended.
    int StartRoutine(Routine routine);
    void StopRoutine(int id);
    void StopAllRoutines();
    bool IsRoutineRunning(int id) const;

    // Called once, when the component has been created and its fields have been filled from the XML file.
    virtual void OnCreate() {}
    virtual void OnEnable() {}
    virtual void OnStart() {}  // called before the component's first frame
    virtual void OnFixedStep() {}
    virtual void OnFrame() {}
    virtual void OnLateFrame() {}  // called after OnFrame of all components
    virtual void OnDisable() {}
    virtual void OnDestroy() {}
    virtual void OnApplicationPause(bool /*paused*/) {}
    virtual void OnApplicationQuit() {}
    virtual void OnTriggerEnter(Collider& /*other*/) {}
    virtual void OnTriggerStay(Collider& /*other*/) {}
    virtual void OnTriggerExit(Collider& /*other*/) {}

private:
    friend class SceneObject;
    friend class Stage;

    static constexpr double kOnce = -1;

    template <class T>
    Delegate<void()> Call(void (T::*operation)()) {
        return Delegate<void()>(static_cast<T*>(this), operation);
    }
    void Schedule(Delegate<void()> call, double delay, double interval);
    bool IsScheduled(const Delegate<void()>& call) const;
    void Unschedule(const Delegate<void()>& call);

    SceneObject* owner_ = nullptr;
    bool enabled_ = true;
    bool created_ = false;  // whether OnCreate has been called
    bool running_ = false;  // whether OnEnable has been called, and not OnDisable since
    bool started_ = false;
};

}  // namespace engine

#include "engine/SceneObject.h"
