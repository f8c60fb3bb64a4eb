#pragma once
#include "city/scene/BaseBuilding.h"

class AirPlaneAnimation;
class TrainTroopAnimation;

// A barracks. Soldiers who have finished their training march out, and a transport flies them to the fleet.
class BarrackBuild : public BaseBuilding {
public:
    void OnTipsClicked(BuildTipsStatus tips) override;
    void OnDestroy() override;

private:
    BOUND(BarrackBuild)
    void ShowNewTroops();
    void MoveAirPlane();
    void RemoveTransport();

    Handle<AirPlaneAnimation> airplane;
    Handle<TrainTroopAnimation> tta;
};
