#pragma once
#include "core/OvrenEntityRep.h"
#include "gds/UnlockTable.h"

// The barrier before an area of the plain that the player has not opened yet.
class BlockStatus : public OvrenEntityRep {
public:
    using OvrenEntityRep::Init;
    void Init(const Ref<Ovren::GDS::UnlockTable>& area);
    void UpdateStatus();  // updates whether the main ship's level allows to open the area
    bool OnTouch(const ZNGestureEvent& gesture) override;
    void ShowUnlockAnimation();  // plays the opening animation and then removes the barrier

private:
    BOUND(BlockStatus)
    Handle<SceneObject> lockGo, unlockGo, unlockEffect;
    Ref<Ovren::GDS::UnlockTable> unlockTableData;
    bool canUnlock = false, isLockingNow = false;
};
