#pragma once
#include "city/scene/BaseBuilding.h"

// A mine. What is taken out of it flies to where the player's resources are counted.
class ResourceBuild : public BaseBuilding {
public:
    void PlayAnimation(int amount);  // which has just been collected

private:
    BOUND(ResourceBuild)
    void Arrive();

    int flying_ = 0;  // icons that are on their way
};
