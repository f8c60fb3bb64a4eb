#pragma once

class EventTriggerListener;
class UIMaskManager;

// Lies over a screen, catches the touches, and reports in which of its click areas the finger has lifted.
class TaskMaskUI : public Component {
public:
    // A handler that gets the area on which the finger has lifted, or nothing if that was outside all areas.
    using TaskClickHandle = Delegate<void(Handle<UIRect>)>;

    void AddClickArea(Handle<UIRect> tf);
    void SetCallBack(TaskClickHandle handle);
    virtual void OnClick(Handle<SceneObject> go);

    void OnCreate() override;

protected:
    Handle<UIMaskManager> maskManager;
    Handle<EventTriggerListener> trigger;
    TaskClickHandle m_callback;

private:
    BOUND(TaskMaskUI)
};
