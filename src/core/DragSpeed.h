#pragma once

// The speed at which the ground glides on after a drag: the average of the drag's last tenth of a second, however many
// frames that were.
class DragSpeed {
public:
    void Begin() { steps_.clear(); }
    void Add(Vector3 way);  // adds the ground's movement in this frame
    Vector3 Get() const;    // returns the average movement per second

private:
    struct Step {
        Vector3 way;
        float seconds;
    };
    std::vector<Step> steps_;  // movements of the last frames, the newest at the end
};
