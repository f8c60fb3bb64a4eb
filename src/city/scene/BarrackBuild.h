#pragma once
#include "city/scene/BaseBuilding.h"

class AirPlaneAnimation;
class TrainTroopAnimation;

// A barracks. Soldiers who have finished their training march out, and a transport flies them to the fleet.
class BarrackBuild : public BaseBuilding {
public:
    void GetNewTroops(bool isFromTips);
    void OnDestroy() override;

private:
    BOUND(BarrackBuild)
    void ShowNewTroops();
    void MoveAirPlane();
    void RemoveTransport();

    Handle<SceneObject> animationPosition;  // place before the gate where the soldiers appear
    Handle<AirPlaneAnimation> airplane;
    Handle<TrainTroopAnimation> tta;
    Tweener flight_;
};
