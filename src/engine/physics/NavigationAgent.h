#pragma once

namespace engine {

// Walks its object over the scene's walkable ground to a destination, around obstacles and other agents. It
// finds a new way by itself when the ground changes.
class NavigationAgent : public Component {
public:
    float radius = 0.5f, height = 2;
    float speed = 3.5f, acceleration = 8;  // world units per second, and per second squared
    float angularSpeed = 120;              // degrees a second
    float stoppingDistance = 0;            // distance from the destination at which the agent stops
    bool isBraking = true;                 // whether the agent slows down before it arrives
    int avoidancePriority = 50;            // the agent avoids only agents with the same number or a lower one

    // Walks to the point of the ground that is nearest to `point`. The path is searched later, in this frame or in one
    // of the next.
    void SetDestination(Vector3 point);
    bool HasDestination() const;
    bool IsPathPending() const;
    // Returns the distance to the destination: along the path or, while that is being searched, in a straight line.
    // Without a destination, returns 0.
    float RemainingDistance() const;
    Vector3 Velocity() const;

    void OnEnable() override;
    void OnDisable() override;

private:
    BOUND(NavigationAgent)
    friend class Navigation;
    struct Walk;
    struct Deleter {
        void operator()(Walk* walk) const;
    };
    std::unique_ptr<Walk, Deleter> walk_;  // exists while the component is active
};

}  // namespace engine
