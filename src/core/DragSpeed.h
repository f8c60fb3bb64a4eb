#pragma once
#include <vector>

#include "engine/Math.h"

// How fast the ground goes on when a finger lets go of it: as it went in its last tenth of a second, however many
// frames that were.
class DragSpeed {
public:
    void Begin() { steps_.clear(); }
    void Add(Vector3 way);  // what the ground has moved in this frame
    Vector3 Get() const;    // for each second

private:
    struct Step {
        Vector3 way;
        float seconds;
    };
    std::vector<Step> steps_;  // the newest last
};
