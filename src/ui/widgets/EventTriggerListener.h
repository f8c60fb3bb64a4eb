#pragma once
#include "engine/input/PointerListener.h"

// Notifies handlers of touches on an object:
//
//     EventTriggerListener::GetListener(background)->onPointerUp.Add(this, &ItemTips::OnTapOutside);
class EventTriggerListener : public PointerListener {
public:
    // Returns the listener of the object; adds one if there is none.
    static Handle<EventTriggerListener> GetListener(const Handle<SceneObject>& object) {
        return object->GetOrAddComponent<EventTriggerListener>();
    }

private:
    BOUND(EventTriggerListener)
};
