/*
 * Moves the agents over the walkable ground in the Motion phase. Holes for obstacles are cut and
 * some changed tiles rebuilt first; then the movement runs in short steps. A step puts the agents
 * on the ground, searches a limited number of paths, chooses wanted velocities, bends them around
 * neighbours and walls, moves the agents, pushes overlapping ones apart and shows the result on
 * their objects. Components enter and leave the module's lists as they are switched on and off.
 * The ground can be replaced or missing, so agents find their place on it anew.
 */
#include "engine/physics/Navigation.h"

#include <recastnavigation/DetourCommon.h>
#include <recastnavigation/DetourLocalBoundary.h>
#include <recastnavigation/DetourNavMeshQuery.h>
#include <recastnavigation/DetourObstacleAvoidance.h>
#include <recastnavigation/DetourPathCorridor.h>

#include "engine/physics/NavigationTiles.h"

namespace engine {

namespace {

constexpr int kTilesPerFrame = 6;      // tiles that are updated in one frame after changes of obstacles
constexpr int kPathsPerFrame = 24;     // paths that are searched in one frame, at most
constexpr int kLongestPath = 256;      // polygons of a path, at most
constexpr float kLongestStep = 0.05f;  // seconds of one step of the movement, at most
constexpr int kMaxSteps = 20;          // steps of the movement in one frame, at most
constexpr int kMaxNeighbours = 6;      // other agents that an agent avoids at a time
constexpr float kForesight = 2;        // seconds that an agent looks ahead to avoid others
// Counts as arrived at this distance even if `stoppingDistance` is smaller.
constexpr float kArrived = 0.05f;

const float* Floats(const Vector3& vector) { return &vector.x; }
Vector3 Flat(Vector3 vector) { return {vector.x, 0, vector.z}; }

}  // namespace

// The movement of an agent.
struct NavigationAgent::Walk {
    explicit Walk(NavigationAgent& agent) : agent(agent) { corridor.init(kLongestPath); }

    NavigationAgent& agent;
    dtPathCorridor corridor;  // polygons from the agent's place to its destination
    dtLocalBoundary walls;

    // While this is false, the corridor may hold polygons of an old ground and must not be
    // followed.
    bool isOnGround = false;
    Vector3 place{0};  // the agent's place on the ground
    // Vector from `place` to the object. It shrinks while the agent moves, so that an object that starts beside the
    // ground walks onto it instead of jumping.
    Vector3 offset{0};
    Vector3 shownAt{0};  // position that the object last got from here; if it has another, other code has moved it
    // `wish` is the wanted velocity: ChooseVelocity sets it, Avoid changes it, and Move brings
    // `velocity` towards it.
    Vector3 velocity{0}, wish{0};

    bool hasDestination = false, needsPath = false;
    Vector3 destination{0};
    float remaining = 0;

    bool FindGround(const NavigationTiles& ground);
    void FindPath(const NavigationTiles& ground);
    void ChooseVelocity(const NavigationTiles& ground);
    void Move(float seconds);
    void Show(const NavigationTiles& ground, float seconds);
    void Turn(float seconds);
};

// Stands here because `Walk` is only declared in the header, and deleting needs the complete type.
void NavigationAgent::Deleter::operator()(Walk* walk) const { delete walk; }

// Returns whether the agent has a place on the ground. The old place is kept unless other code
// moved the object or the polygon below it is gone, for example after its tile was rebuilt.
bool NavigationAgent::Walk::FindGround(const NavigationTiles& ground) {
    const Vector3 position = agent.Owner().Position();
    const bool wasMoved = !isOnGround || position != shownAt;
    if (!wasMoved && ground.Query().isValidPolyRef(corridor.getFirstPoly(), &ground.Filter())) return true;
    // The near search reaches 3 units for a radius of 0.5. The wide one follows only if that finds
    // nothing.
    auto found = ground.FindPlace(position, 4 * agent.radius + 1);
    if (!found) found = ground.FindPlace(position, 50);
    isOnGround = found.has_value();
    if (!found) return false;
    place = found->point;
    // Show takes the lift off and adds this offset, so the object at first stays exactly where it
    // was.
    offset = position + Vector3(0, ground.Lift(), 0) - place;
    shownAt = position;
    // This drops the old path, so a destination needs a new search.
    corridor.reset(found->polygon, Floats(place));
    walls.reset();
    needsPath = hasDestination;
    return true;
}

void NavigationAgent::Walk::FindPath(const NavigationTiles& ground) {
    // Cleared before the search, so that a failed one isn't repeated in each step. The old
    // corridor then stays in use.
    needsPath = false;
    dtNavMeshQuery& query = ground.Query();
    auto goal = ground.FindPlace(destination, 2);
    // Widens the search in steps of 8, 32, 128 and 512 units.
    for (float distance = 8; !goal && distance < 1000; distance *= 4) goal = ground.FindPlace(destination, distance);
    if (!goal) return;
    std::array<dtPolyRef, kLongestPath> path;
    int length = 0;
    // The result can end early, because the goal is out of reach or because the path has more than
    // 256 polygons. Comparing its last polygon with the goal catches both.
    query.findPath(corridor.getFirstPoly(), goal->polygon, Floats(place), Floats(goal->point), &ground.Filter(),
                   path.data(), &length, kLongestPath);
    if (length == 0) return;
    // If no path reaches the destination, the agent goes as near as possible.
    if (path[length - 1] != goal->polygon)
        query.closestPointOnPoly(path[length - 1], Floats(goal->point), &goal->point.x, nullptr);
    corridor.setCorridor(Floats(goal->point), path.data(), length);
}

void NavigationAgent::Walk::ChooseVelocity(const NavigationTiles& ground) {
    constexpr int kCorners = 8;
    // Cleared first, so that with each early return below the agent slows down to a stop.
    wish = Vector3(0);
    remaining = 0;
    if (!hasDestination) return;  // if `needsPath` is true, the old path is used until the new one is found
    std::array<Vector3, kCorners> corners;
    std::array<unsigned char, kCorners> flags;
    std::array<dtPolyRef, kCorners> polygons;
    const int count =
        corridor.findCorners(&corners[0].x, flags.data(), polygons.data(), kCorners, &ground.Query(), &ground.Filter());
    if (count == 0) return;
    Vector3 from = place;
    // Adds up the way from corner to corner: from (0, 0, 0) over (3, 0, 0) to (3, 0, 4) it is 3 +
    // 4 = 7. Afterwards `from` is the last corner.
    for (int i = 0; i < count; from = corners[i++]) remaining += glm::length(corners[i] - from);
    // With more corners than fit, the rest of the way is counted in a straight line, so
    // `remaining` can be too short until the agent comes nearer.
    if (!(flags[count - 1] & DT_STRAIGHTPATH_END)) {
        const float* target = corridor.getTarget();
        remaining += glm::length(Vector3(target[0], target[1], target[2]) - from);
    }
    const float left = remaining - std::max(agent.stoppingDistance, kArrived);
    // Height is left out here; Show takes it from the ground.
    const Vector3 way = Flat(corners[0] - place);
    const float distance = glm::length(way);
    if (left <= 0 || distance <= 0) return;
    // Cuts detours out of the corridor if the second corner can be reached directly. The next step
    // profits from it.
    corridor.optimizePathVisibility(Floats(corners[std::min(1, count - 1)]), 30 * agent.radius, &ground.Query(),
                                    &ground.Filter());
    // The speed from which the agent can just stop in the distance left. With an acceleration of 8
    // and 0.5 units left it is the root of 8, about 2.8; with 1 unit it is 4, more than the usual
    // 3.5, so the agent isn't braking yet.
    const float fastest = agent.isBraking ? std::sqrt(2 * agent.acceleration * left) : agent.speed;
    wish = way / distance * std::min(agent.speed, fastest);
}

void NavigationAgent::Walk::Move(float seconds) {
    velocity = MoveTowards(velocity, wish, agent.acceleration * seconds);
    // This can lead off the ground; Show brings the place back.
    place += velocity * seconds;
}

void NavigationAgent::Walk::Show(const NavigationTiles& ground, float seconds) {
    // Slides along the ground's edges instead of crossing them, and drops polygons that the agent
    // has passed from the corridor.
    corridor.movePosition(Floats(place), &ground.Query(), &ground.Filter());
    const float* on = corridor.getPos();
    place = {on[0], on[1], on[2]};
    // The lower limit of 1 lets the offset shrink even for an agent with a speed of 0.
    offset = MoveTowards(offset, Vector3(0), std::max(agent.speed, 1.f) * seconds);
    SceneObject& object = agent.Owner();
    object.SetPosition(place - Vector3(0, ground.Lift(), 0) + offset);
    // Read back instead of computed, because FindGround compares exactly and a rounding difference
    // would look like a move by other code.
    shownAt = object.Position();
    Turn(seconds);
}

void NavigationAgent::Walk::Turn(float seconds) {
    // A slow drift, such as the last bit of braking, doesn't turn the agent.
    if (glm::length(velocity) < 0.1f * agent.speed || !hasDestination) return;
    SceneObject& object = agent.Owner();
    const Vector3 forward = object.Forward();
    const float now = std::atan2(forward.x, forward.z) / kDegrees, to = std::atan2(velocity.x, velocity.z) / kDegrees;
    // The remainder takes the shorter way round: from 170 to -170 degrees it gives 20, not -340.
    // At 120 degrees a second, a step of 0.05 seconds turns by 6 at most.
    const float turn = std::remainder(to - now, 360.f), most = agent.angularSpeed * seconds;
    object.SetAngles({0, now + std::clamp(turn, -most, most), 0});
}

// ---- The module ----

Navigation::Navigation() : avoidance_(dtAllocObstacleAvoidanceQuery(), dtFreeObstacleAvoidanceQuery) {
    // Room for six circles and eight wall segments. Avoid collects no more than six neighbours to
    // match.
    avoidance_->init(kMaxNeighbours, 8);
}
Navigation::~Navigation() = default;

// Takes over the new ground; null means that there is none, and agents then stand still.
void Navigation::SetGround(std::unique_ptr<NavigationTiles> ground) {
    ground_ = std::move(ground);
    turn_ = 0;
    // The ids belong to the old ground. With 0, CutHoles cuts the holes again instead of removing
    // others that have the same ids.
    for (NavigationObstacle* obstacle : obstacles_) obstacle->hole_ = 0;
    for (Walk* walk : walks_) walk->isOnGround = false;
}

void Navigation::OnPhase(Phase phase) {
    if (phase != Phase::Motion || !ground_ || (walks_.empty() && obstacles_.empty())) return;
    CutHoles();
    ground_->Update(kTilesPerFrame);
    pathsLeft_ = kPathsPerFrame;
    float seconds = std::min(Clock::DeltaTime(), kMaxSteps * kLongestStep);
    // Without the small deduction, rounding could turn exactly 20 steps into 21. A frame of 0.12
    // seconds gives 3 steps of 0.04; with a paused clock there are none, so nothing is divided by
    // 0.
    const int steps = static_cast<int>(std::ceil(seconds / kLongestStep - 1e-3f));
    for (int i = 0; i < steps; ++i) Step(seconds / static_cast<float>(steps));
}

void Navigation::CutHoles() {
    for (NavigationObstacle* obstacle : obstacles_) {
        const SceneObject& object = obstacle->Owner();
        const Vector3 middle = object.PointToWorld(obstacle->center);
        // Measured from where the hole was cut, not from the last frame, so that slow movement
        // adds up until the hole follows.
        if (obstacle->hole_ && glm::distance(middle, obstacle->cutAt_) <= obstacle->moveThreshold) continue;
        ground_->RemoveObstacle(obstacle->hole_);
        const Vector3 scale = glm::abs(object.WorldScale());
        const float height = obstacle->height * scale.y;
        // The hole is round, so the larger horizontal scale counts: radius 0.5 with scales 2 and 3
        // gives 1.5.
        obstacle->hole_ = ground_->AddObstacle(middle - Vector3(0, height / 2, 0),
                                               obstacle->radius * std::max(scale.x, scale.z), height);
        obstacle->cutAt_ = middle;
    }
}

// Each stage runs for the agents in its own loop, because Avoid reads the others' places and
// wishes and PushApart needs the places after the movement. Show comes last, since it puts places
// back on the ground.
void Navigation::Step(float seconds) {
    for (Walk* walk : walks_) {
        // FindGround runs for agents without a destination too, as others avoid and push them.
        if (!walk->FindGround(*ground_) || !walk->hasDestination) continue;
        const int polygons = walk->corridor.getPathCount();
        // A rebuilt tile gives its polygons new references, so a path across it becomes invalid
        // here and is searched again.
        if (!walk->corridor.isValid(polygons, &ground_->Query(), &ground_->Filter())) walk->needsPath = true;
    }
    FindPaths();
    for (Walk* walk : walks_)
        if (walk->isOnGround) walk->ChooseVelocity(*ground_);
    for (Walk* walk : walks_)
        if (walk->isOnGround) Avoid(*walk);
    for (Walk* walk : walks_) walk->Move(seconds);
    PushApart();
    for (Walk* walk : walks_)
        if (walk->isOnGround) walk->Show(*ground_, seconds);
}

// Searches paths for the agents in turn. Agents that follow a moving target need a new path in each frame; without
// turns, they would block the others.
void Navigation::FindPaths() {
    for (size_t i = 0; i < walks_.size() && pathsLeft_ > 0; ++i) {
        // `turn_` is kept between frames. If 50 agents need paths and a frame has 24, the first
        // frame serves 1 to 24, the next 25 to 48, and the third 49 and 0. The modulo also brings
        // the index back after agents have left.
        turn_ = (turn_ + 1) % walks_.size();
        Walk& walk = *walks_[turn_];
        if (!walk.isOnGround || !walk.needsPath) continue;
        walk.FindPath(*ground_);
        --pathsLeft_;
    }
}

// If other agents are near, changes the agent's wanted velocity, so that it avoids them and the walls.
void Navigation::Avoid(Walk& walk) {
    const float speed = glm::length(walk.wish);
    if (speed < 0.01f) return;
    struct Neighbour {
        const Walk* walk;
        float distance;
    };
    std::array<Neighbour, kMaxNeighbours> neighbours;
    size_t count = 0;
    for (const Walk* other : walks_) {
        if (other == &walk || !other->isOnGround || other->agent.avoidancePriority > walk.agent.avoidancePriority)
            continue;
        const Vector3 way = other->place - walk.place;
        // With radii of 0.5 and a speed of 3.5, others matter within 1 + 2 * 3.5 = 8 units.
        const float range = walk.agent.radius + other->agent.radius + kForesight * speed;
        // This is the square of the distance, also in `neighbours`.
        const float distance = glm::dot(way, way);
        if (distance > range * range || std::abs(way.y) > walk.agent.height) continue;
        if (count == kMaxNeighbours && distance >= neighbours[count - 1].distance) continue;
        // Keeps the list sorted with the nearest first; if it is full, the farthest drops out. A
        // new 2 in 1, 4, 9 moves 9 and 4 back and takes the second place.
        size_t at = count < kMaxNeighbours ? count++ : count - 1;
        for (; at > 0 && neighbours[at - 1].distance > distance; --at) neighbours[at] = neighbours[at - 1];
        neighbours[at] = {other, distance};
    }
    if (count == 0) return;

    // One query object serves the agents in turn, so the previous agent's obstacles must go.
    avoidance_->reset();
    for (size_t i = 0; i < count; ++i) {
        const Walk& other = *neighbours[i].walk;
        avoidance_->addCircle(Floats(other.place), other.agent.radius, Floats(other.velocity), Floats(other.wish));
    }
    dtNavMeshQuery& query = ground_->Query();
    const float* center = walk.walls.getCenter();
    const float range = walk.agent.radius + kForesight * speed;
    // The walls are collected again only after a quarter of the range, about 1.9 units at full
    // speed, or if their polygons are gone.
    if (glm::distance(Vector3(center[0], center[1], center[2]), walk.place) > range / 4 ||
        !walk.walls.isValid(&query, &ground_->Filter()))
        walk.walls.update(walk.corridor.getFirstPoly(), Floats(walk.place), range, &query, &ground_->Filter());
    for (int i = 0; i < walk.walls.getSegmentCount(); ++i) {
        const float* wall = walk.walls.getSegment(i);
        // Walls that turn their back to the agent are left out.
        if (dtTriArea2D(Floats(walk.place), wall, wall + 3) >= 0) avoidance_->addSegment(wall, wall + 3);
    }
    static constexpr dtObstacleAvoidanceParams kCoarse = {0.5f, 2, 0.75f, 0.75f, 2.5f, 2.5f, 33, 5, 2, 1};
    Vector3 chosen(0);
    avoidance_->sampleVelocityAdaptive(Floats(walk.place), walk.agent.radius, speed, Floats(walk.velocity),
                                       Floats(walk.wish), &chosen.x, &kCoarse);
    // Only the wish changes, so Move still limits the acceleration.
    walk.wish = chosen;
}

// Moves overlapping agents apart. If their priorities differ, only the agent with the higher number moves.
void Navigation::PushApart() {
    constexpr float kShare = 0.5f;  // share of the overlap that is removed per step, so that crowds come to rest
    for (size_t i = 0; i < walks_.size(); ++i)
        for (size_t k = i + 1; k < walks_.size(); ++k) {
            Walk &a = *walks_[i], &b = *walks_[k];
            const Vector3 way = Flat(b.place - a.place);
            const float apart = a.agent.radius + b.agent.radius, square = glm::dot(way, way);
            if (square >= apart * apart || std::abs(a.place.y - b.place.y) > a.agent.height) continue;
            const float distance = std::sqrt(square);
            // Two agents on exactly the same place are moved apart in a fixed direction.
            const Vector3 push = (distance > 1e-4f ? way / distance : Vector3(1, 0, 0)) * (apart - distance) * kShare;
            const int first = a.agent.avoidancePriority, second = b.agent.avoidancePriority;
            // For radii of 0.5 and a distance of 0.8, the push is 0.2 * 0.5 = 0.1. Equal
            // priorities move both agents by 0.05; with 50 against 60, only the second moves, by
            // 0.1.
            const float partOfA = first == second ? 0.5f : first > second ? 1.f : 0.f;
            a.place -= push * partOfA;
            b.place += push * (1 - partOfA);
        }
}

// ---- Components ----

BIND(NavigationAgent, radius, height, speed, acceleration, angularSpeed, stoppingDistance, isBraking, avoidancePriority)
BIND(NavigationObstacle, radius, height, center, moveThreshold)

void NavigationAgent::OnEnable() {
    walk_.reset(new Walk(*this));
    Navigation::Current().walks_.push_back(walk_.get());
}

void NavigationAgent::OnDisable() {
    // The module holds a plain pointer, so it must leave the list before the walk is deleted.
    std::erase(Navigation::Current().walks_, walk_.get());
    walk_.reset();
}

void NavigationAgent::SetDestination(Vector3 point) {
    if (!walk_) return LogWarning("{}: an agent that is switched off goes nowhere", Owner().Path());
    walk_->hasDestination = walk_->needsPath = true;
    walk_->destination = point;
}

bool NavigationAgent::HasDestination() const { return walk_ && walk_->hasDestination; }
bool NavigationAgent::IsPathPending() const { return walk_ && walk_->needsPath; }
Vector3 NavigationAgent::Velocity() const { return walk_ ? walk_->velocity : Vector3(0); }

float NavigationAgent::RemainingDistance() const {
    if (!HasDestination()) return 0;
    // Until the new path is found, `remaining` still belongs to the old one.
    return walk_->needsPath ? glm::distance(Owner().Position(), walk_->destination) : walk_->remaining;
}

// The hole is cut in the next CutHoles, because `hole_` is 0.
void NavigationObstacle::OnEnable() { Navigation::Current().obstacles_.push_back(this); }

void NavigationObstacle::OnDisable() {
    Navigation& navigation = Navigation::Current();
    std::erase(navigation.obstacles_, this);
    if (navigation.ground_) navigation.ground_->RemoveObstacle(hole_);
    hole_ = 0;
}

}  // namespace engine
