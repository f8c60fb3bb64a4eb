#pragma once
#include "city/scene/props/BuildingParts.h"

// The gardens, lamps and streets around the main ship, or the traffic, which grow at some of its levels. The parts are
// named as in a building's model.
class CityGrounds : public Component {
public:
    struct Street {
        int level = 1;         // level of the main ship
        Color paving, border;  // the border's opacity tells how strong it is
        // The middle of the view lies in full light. x: radius of the light; y: how much darker the ground is outside
        // of it, from 0 to 1. With 0 and 0, the whole city is equally bright.
        Vector2 light{0};
        Vector3 view{0};  // where the camera begins, so that the ship's tower is seen whole; 0: as in the scene
        BOUND_RECORD(Street)
    };

    void OnStart() override;
    void OnFrame() override;

private:
    BOUND(CityGrounds)
    void Refresh();

    std::vector<Street> streets;  // looks of the paving, by level
    Vector2 light_{0};            // `light` of the present look
    BuildingParts parts_;
};
