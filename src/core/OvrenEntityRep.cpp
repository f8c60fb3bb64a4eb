/*
 * Connects a touchable object to its touch delegate and reports its touches on the event bus.
 */
#include "core/OvrenEntityRep.h"

#include "core/OvrenEventManager.h"

BIND(OvrenEntityRep)

bool OvrenEntityRep::OnTouch(const ZNGestureEvent&) {
    OvrenEventManager::SendMessage(EventName::Click_Block, Handle(this));
    // Leaves the touch to the things behind this one.
    return false;
}

Handle<SceneObject> OvrenEntityRep::followTag() const {
    const auto tag = Owner().FindChild("FollowTag");
    return tag ? tag : &Owner();
}

void OvrenEntityRep::OnStart() {
    if (const auto delegate = GetComponent<ZNTouchDelegate>()) delegate->TouchBehaviors = {this};
    Init();
}
