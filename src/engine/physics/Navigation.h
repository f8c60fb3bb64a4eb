#pragma once
#include "engine/Engine.h"
#include "engine/physics/NavigationAgent.h"
#include "engine/physics/NavigationObstacle.h"

class dtObstacleAvoidanceQuery;

namespace engine {

class NavigationTiles;

// Moves all agents over the ground of the scene, once a frame, after all OnFrame calls.
class Navigation : public Module {
public:
    static Navigation& Current() { return Engine::Get<Navigation>(); }
    Navigation();
    ~Navigation() override;

    void SetGround(std::unique_ptr<NavigationTiles> ground);
    void OnPhase(Phase phase) override;

private:
    friend class NavigationAgent;
    friend class NavigationObstacle;
    using Walk = NavigationAgent::Walk;

    void CutHoles();
    void Step(float seconds);
    void FindPaths();
    void Avoid(Walk& walk);
    void PushApart();

    std::unique_ptr<NavigationTiles> ground_;
    std::vector<NavigationObstacle*> obstacles_;
    std::vector<Walk*> walks_;  // one for each active agent
    std::unique_ptr<dtObstacleAvoidanceQuery, void (*)(dtObstacleAvoidanceQuery*)> avoidance_;
    int pathsLeft_ = 0;  // paths that may still be searched in this frame
    size_t turn_ = 0;    // index in `walks_` of the agent that was last asked whether it needs a path
};

}  // namespace engine
