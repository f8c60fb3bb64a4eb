#pragma once
#include "city/scene/props/BuildingParts.h"

// The gardens, lamps and streets around the main ship, or the traffic, which grow at some of its levels. The parts are
// named as in a building's model.
class CityGrounds : public Component {
public:
    struct Street {
        int level = 1;               // level of the main ship
        Color paving, border;        // the border's opacity tells how strong it is
        Vector4 middle{0, 0, 1, 0};  // x, z and radius of the lit middle; how much darker it is around
        Vector3 view{0};  // where the camera begins, so that the ship's tower is seen whole; 0: as in the scene
        BOUND_RECORD(Street)
    };

    void OnStart() override;
    void OnFrame() override { parts_.Move(Clock::DeltaTime()); }

private:
    BOUND(CityGrounds)
    void Refresh();

    std::vector<Street> streets;  // looks of the paving, by level
    BuildingParts parts_;
};
