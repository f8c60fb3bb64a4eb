#pragma once

// An object that OvrenTimeManager calls once a second.
class IOvrenTimeListener {
public:
    virtual ~IOvrenTimeListener() = default;
    virtual void OvrenUpdate(float delta) = 0;
};

// Calls its listeners once a second, then fires the alarms whose server time has come.
class OvrenTimeManager : public Component {
public:
    static const Handle<OvrenTimeManager>& Instance() { return instance_; }

    // Adds a listener, which is called at once and then every second. Does nothing if it has already been added.
    template <std::derived_from<IOvrenTimeListener> T>
    void AddListener(T* listener) {
        Add(Listener(listener, &IOvrenTimeListener::OvrenUpdate));
    }
    template <std::derived_from<IOvrenTimeListener> T>
    void RemoveListener(T* listener) {
        std::erase(listeners_, Listener(listener, &IOvrenTimeListener::OvrenUpdate));
    }

    // Calls back once the server's clock reaches `alarmTime`. An alarm of the same id is replaced.
    void AddAlarm(const std::string& alarmId, int64_t alarmTime, std::function<void()> callback);
    void RemoveAlarm(const std::string& alarmId);
    bool IsAlarmAlready(const std::string& alarmId) const;

    bool OnUpdate(float delta);  // calls the listeners and the alarms that are due

    void OnCreate() override { instance_ = this; }
    void OnFrame() override;

private:
    BOUND(OvrenTimeManager)
    using Listener = Delegate<void(float)>;
    struct Alarm {
        std::string id;
        int64_t timestamp;
        std::function<void()> callback;
    };
    static inline Handle<OvrenTimeManager> instance_;

    void Add(Listener listener);
    std::vector<Alarm>::iterator FindAlarm(const std::string& id);

    std::vector<Listener> listeners_;
    std::vector<Alarm> alarms_;
    float sinceTick_ = 0;
};
