#pragma once
#include "engine/render/LineRenderer.h"
#include "engine/render/ParticleSystem.h"

// Lightning that strikes the ground again and again, each time at another place around the object.
class Lightning : public Component {
public:
    void OnEnable() override;
    void OnFrame() override;

private:
    BOUND(Lightning)
    void Strike();
    void Shine();

    float height = 10;                        // height of the cloud above the ground
    float radius = 4;                         // radius of the area that is struck
    Spread pause{0.16f, 0.42f};               // seconds between two flashes
    std::vector<Handle<LineRenderer>> lines;  // the first is the flash, the others are its branches
    Handle<ParticleSystem> foot;              // sparks where a flash hits the ground
    float age_ = 0, next_ = 0;                // seconds since the last flash, and from there until the next one
};
