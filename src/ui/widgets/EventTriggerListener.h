#pragma once
#include "engine/input/PointerListener.h"

// Tells handlers what happens to an object under a finger:
//
//     EventTriggerListener::GetListener(background)->onPointerUp.Add(this, &ItemTips::OnTapOutside);
class EventTriggerListener : public PointerListener {
public:
    // That of the object; it gets one when it has none.
    static Handle<EventTriggerListener> GetListener(const Handle<SceneObject>& object) {
        return object->GetOrAddComponent<EventTriggerListener>();
    }

private:
    BOUND(EventTriggerListener)
};
