#pragma once
#include "engine/Engine.h"

namespace engine {

// Holds all scene objects and calls the callbacks of their components in the right order. Internal to the engine: game
// code uses SceneObject and Component.
class Stage : public Module {
public:
    static Stage& Current() { return Engine::Get<Stage>(); }
    Stage();
    ~Stage() override;
    // Destroys all objects while the other modules still exist.
    void Clear();

    SceneObject& SceneRoot() { return *roots_[0]; }
    SceneObject& KeptRoot() { return *roots_[1]; }
    std::span<SceneObject* const> Roots() const { return roots_; }
    // Destroys all objects that aren't kept across scenes.
    void ClearScene();

    // The steps of a frame, called by Engine::Frame.
    void RunStarts();
    void RunFixedStep();
    void RunFrame();
    void RunLateFrame();
    void RunCalls();
    void RunRoutines(RoutineMoment moment);
    void CleanUp();
    template <class Visit>
    void ForEachComponent(const Visit& visit);

    // While a Construction exists, new components wait for OnCreate and OnEnable. They are called when the outermost
    // Construction ends.
    void BeginConstruction() { ++constructing_; }
    void EndConstruction();
    void Created(Component& component) { created_.push_back(&component); }

    // Calls OnEnable or OnDisable if the component has become active or inactive, by its own switch or together with
    // its object.
    void RefreshRunning(Component& component);
    void End(Component& component);

    // `DestroyLater` destroys an object at the end of the frame. `Bury` frees the memory of a destroyed object at the
    // end of the frame.
    void DestroyLater(Handle<Object> object) { doomed_.push_back(std::move(object)); }
    void Bury(Object* object) { graves_.emplace_back(object); }

    struct Call {
        Delegate<void()> call;
        Handle<Object> owner;
        double due = 0;
        double interval = -1;  // seconds between repetitions; negative if the call comes only once
        int64_t number = 0;
    };
    void AddCall(Call call);
    bool HasCall(const Delegate<void()>& call) const;
    void RemoveCall(const Delegate<void()>& call);
    void RemoveCalls(const Component& owner);

    int Start(Component& owner, Routine routine);
    void StopRoutine(int id);
    void StopRoutines(const Component& owner);
    bool IsRoutineRunning(int id) const;

private:
    // Components that have a certain frame callback, sorted by the order of their classes. Components that are removed
    // during a pass aren't called any more; added ones are called from the next pass on.
    struct FrameList {
        std::vector<Component*> components;
        bool changed = false;

        void Add(Component* component);
        void Remove(Component* component);
        template <class Run>
        void ForEach(const Run& run);
    };
    struct RunningRoutine {
        int id = 0;
        Handle<Component> owner;
        Routine routine;
    };

    std::array<SceneObject*, 2> roots_{};
    int constructing_ = 0;
    std::vector<Handle<Component>> created_, starting_;
    FrameList frame_, lateFrame_, fixedStep_;
    std::vector<Call> calls_;
    int64_t callNumber_ = 0;
    std::vector<std::unique_ptr<RunningRoutine>> routines_;
    int routineId_ = 0;
    std::vector<Handle<Object>> doomed_;
    std::vector<std::unique_ptr<Object>> graves_;
};

template <class Visit>
void Stage::ForEachComponent(const Visit& visit) {
    for (SceneObject* root : roots_)
        for (const auto& component : root->GetComponentsInChildren<Component>(true))
            if (component) visit(*component);
}

}  // namespace engine
