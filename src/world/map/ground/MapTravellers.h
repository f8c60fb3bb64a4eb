#pragma once

// Wagons and herds that travel along the paths in view, for decoration. They turn back where a node or a lake is in
// their way.
class MapTravellers : public Component {
public:
    void OnFrame() override;

private:
    BOUND(MapTravellers)
    struct Journey {
        Vector2 place{0};  // in tiles; whole numbers are the corners of tiles
        float way = 1;     // 1 or -1: in which direction it follows the path
        float turn = 0;    // angle in degrees
        bool isOn = false;
    };
    void Begin(Journey& journey) const;  // puts the traveller on a path that is in view, if it finds one at once
    static void Move(Journey& journey, SceneObject& traveller);

    std::vector<Handle<SceneObject>> travellers;
    std::vector<Journey> journeys_;
    bool isShown_ = false;
};
