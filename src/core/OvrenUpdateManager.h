#pragma once

// An object that OvrenUpdateManager calls in every frame.
class IOvrenUpdate {
public:
    virtual ~IOvrenUpdate() = default;
    virtual void OnUpdate() = 0;
};

// Calls its listeners in every frame, and sends Time_Redress if more than a second has passed since the previous frame.
class OvrenUpdateManager : public Component {
public:
    static const Handle<OvrenUpdateManager>& Instance() { return instance_; }

    // Adds a listener, which is called at once and then in every frame. Does nothing if it has already been added.
    template <std::derived_from<IOvrenUpdate> T>
    void AddListener(T* listener) {
        Add(Delegate<void()>(listener, &IOvrenUpdate::OnUpdate));
    }
    template <std::derived_from<IOvrenUpdate> T>
    void RemoveListener(T* listener) {
        std::erase(listeners_, Delegate<void()>(listener, &IOvrenUpdate::OnUpdate));
    }
    bool OnUpdate(float delta);

    void OnCreate() override { instance_ = this; }
    void OnFrame() override { OnUpdate(Clock::DeltaTime()); }

private:
    BOUND(OvrenUpdateManager)
    static inline Handle<OvrenUpdateManager> instance_;

    void Add(Delegate<void()> listener);

    std::vector<Delegate<void()>> listeners_;
    double lastFrame_ = 0;  // real time of the last frame; 0 before the first one
};
