#include "engine/render/ParticleSystem.h"

#include <charconv>
#include <glm/geometric.hpp>
#include <glm/gtc/matrix_transform.hpp>
#include <glm/matrix.hpp>
#include <random>

#include "engine/canvas/Canvas.h"
#include "engine/render/DrawList.h"
#include "engine/render/ParticleGraphic.h"

namespace engine {

BIND(ParticleSystem, duration, loop, playsAtOnce, delay, rate, burst, mostParticles, shape, shapeScale, coneAngle,
     lifetime, speed, size, angle, spin, sizeScale, color, colorOverLife, sizeOverLife, gravity, drag, look, stretch,
     texture, shines, space_, customSpace_)

namespace {

constexpr float kEarthGravity = 9.81f;
// How far a puff is moved towards the camera: as a multiple of its radius, and at most, in world units.
constexpr float kBeforeGround = 1.25f, kFarthestBefore = 1.2f;
constexpr float kAboveGround = 0.05f;  // height to which pictures are lifted that would stand in the ground
constexpr float kPuffFades = 0.4f;     // the last part of its life, in which a puff fades

float Random(float least, float most) {
    static std::minstd_rand random(1);
    return std::uniform_real_distribution(least, std::max(least, most))(random);
}

Vector3 RandomDirection() {
    const float height = Random(-1, 1), turn = Random(0, 360) * kDegrees, width = std::sqrt(1 - height * height);
    return {std::cos(turn) * width, height, std::sin(turn) * width};
}

Ref<Texture> MakeDot() {
    constexpr int kSize = 64;
    const auto dot = MakeRef<Texture>(kSize, kSize);
    for (int y = 0; y < kSize; ++y)
        for (int x = 0; x < kSize; ++x) {
            const Vector2 place = (Vector2(x, y) + 0.5f) / (kSize / 2.f) - 1.f;
            const float light = std::pow(std::max(0.f, 1 - glm::length(place)), 1.5f);
            uint8_t* pixel = &dot->Edit()[static_cast<size_t>(y * kSize + x) * 4];
            pixel[0] = pixel[1] = pixel[2] = 255;
            pixel[3] = static_cast<uint8_t>(light * 255);
        }
    dot->Apply();
    return dot;
}

// Returns the picture of a particle of smoke, dust or fire: a cloud of round lumps that run into each other, with a
// soft edge, lit from above.
Ref<Texture> MakePuff() {
    constexpr int kSize = 128;
    // The middle of each lump, and its radius. The first surrounds the others with its soft edge.
    constexpr std::array<Vector3, 4> kLumps = {
        {{0, 0, 0.97f}, {-0.3f, 0.25f, 0.52f}, {0.35f, 0.1f, 0.5f}, {-0.05f, -0.35f, 0.5f}}};
    const Vector3 sun = glm::normalize(Vector3(-0.35f, 0.75f, 0.55f));
    const auto puff = MakeRef<Texture>(kSize, kSize);
    for (int y = 0; y < kSize; ++y)
        for (int x = 0; x < kSize; ++x) {
            const Vector2 place = (Vector2(x, y) + 0.5f) / (kSize / 2.f) - 1.f;
            Vector3 facing(0);  // where the cloud's surface looks: the nearer lumps count most
            float clear = 1;
            for (const Vector3& lump : kLumps) {
                const Vector2 inside = (place - Vector2(lump)) / lump.z;
                const float depth = 1 - glm::dot(inside, inside);
                if (depth <= 0) continue;
                facing += Vector3(inside, std::sqrt(depth)) * depth * depth;
                clear *= 1 - glm::smoothstep(0.f, 1.f, depth) * 0.9f;
            }
            const float light = clear < 1 ? glm::dot(glm::normalize(facing), sun) : 0;
            uint8_t* pixel = &puff->Edit()[static_cast<size_t>(y * kSize + x) * 4];
            pixel[0] = pixel[1] = pixel[2] = static_cast<uint8_t>(std::clamp(0.76f + 0.3f * light, 0.f, 1.f) * 255);
            pixel[3] = static_cast<uint8_t>((1 - clear) * 255);
        }
    puff->Apply();
    return puff;
}

}  // namespace

Spread Spread::Parse(std::string_view text) {
    Spread spread;
    const char* const end = text.data() + text.size();
    auto read = std::from_chars(text.data(), end, spread.least);
    spread.most = spread.least;
    while (read.ec == std::errc() && read.ptr != end && *read.ptr == ' ') ++read.ptr;
    if (read.ec == std::errc() && read.ptr != end) read = std::from_chars(read.ptr, end, spread.most);
    if (read.ec != std::errc() || read.ptr != end)
        throw std::invalid_argument(fmt::format("\"{}\" is neither a number nor two", text));
    return spread;
}

float Spread::Pick() const { return least == most ? least : Random(least, most); }

// ---- Playing ----

template <class Action>
void ParticleSystem::ForChildren(const Action& action) {
    for (const auto& system : Owner().GetComponentsInChildren<ParticleSystem>(true))
        if (system.Get() != this) action(*system);
}

void ParticleSystem::Play(bool childrenToo) {
    isPlaying_ = true;
    time_ = -delay;
    due_ = 0;
    if (childrenToo) ForChildren([](ParticleSystem& system) { system.Play(false); });
}

void ParticleSystem::Stop(bool childrenToo) {
    isPlaying_ = false;
    if (childrenToo) ForChildren([](ParticleSystem& system) { system.Stop(false); });
}

void ParticleSystem::Clear(bool childrenToo) {
    particles_.clear();
    if (childrenToo) ForChildren([](ParticleSystem& system) { system.Clear(false); });
}

void ParticleSystem::OnEnable() {
    Renderer::OnEnable();
    particles_.clear();
    FindCanvas();
    if (playsAtOnce) Play(false);
}

void ParticleSystem::SetSpace(Space space, Handle<SceneObject> custom) {
    space_ = space;
    customSpace_ = std::move(custom);
}

const SceneObject* ParticleSystem::SpaceObject() const {
    if (space_ == Space::Local) return &Owner();
    return space_ == Space::Custom ? customSpace_.Get() : nullptr;
}

// ---- The life of a particle ----

void ParticleSystem::OnFrame() {
    FindCanvas();
    Advance(Clock::DeltaTime());
    // If there still are no particles, the mesh stays empty, and the canvas needn't be drawn again.
    if (graphic_ && !(particles_.empty() && graphic_->BuiltMesh().vertices.empty())) graphic_->MeshChanged();
}

void ParticleSystem::Advance(float seconds) {
    const Vector3 fall(0, -gravity * kEarthGravity * seconds, 0);
    const float keep = std::max(0.f, 1 - drag * seconds);
    for (Particle& particle : particles_) {
        particle.age += seconds;
        particle.velocity = (particle.velocity + fall) * keep;
        particle.position += particle.velocity * seconds;
        particle.angle += particle.spin * seconds;
    }
    std::erase_if(particles_, [](const Particle& particle) { return particle.age >= particle.lifetime; });
    if (isPlaying_) Emit(seconds);
}

void ParticleSystem::Emit(float seconds) {
    if (seconds <= 0) return;  // while game time stands still, the burst would otherwise be repeated in each frame
    const float before = time_;
    time_ += seconds;
    if (time_ < 0) return;
    if (before <= 0) AddSeveral(burst);
    // Particles of a long frame have different ages, as after several short ones. Otherwise they would all be at their
    // brightest in the same moment. A frame can last for days if the game has slept.
    due_ = std::min(due_ + seconds * rate, static_cast<float>(mostParticles));
    for (; due_ >= 1; --due_) {
        if (std::ssize(particles_) >= mostParticles) continue;
        AddOne();
        Particle& particle = particles_.back();
        particle.age = std::min((due_ - 1) / rate, particle.lifetime);
        particle.position += particle.velocity * particle.age;
    }
    if (time_ < duration) return;
    time_ = 0;
    isPlaying_ = loop;
}

void ParticleSystem::AddSeveral(float count) {
    const float room = static_cast<float>(mostParticles) - static_cast<float>(particles_.size());
    for (float i = std::min(count, room); i >= 1; --i) AddOne();
}

void ParticleSystem::AddOne() {
    Particle particle;
    Vector3 direction(0, 0, 1);
    switch (shape) {
        case Shape::Point: break;
        case Shape::Sphere:
        case Shape::Dome:
            direction = RandomDirection();
            if (shape == Shape::Dome) direction.z = std::abs(direction.z);
            particle.position = direction * shapeScale * 0.5f;
            break;
        case Shape::Cone: {
            const float turn = Random(0, 360) * kDegrees, out = std::sqrt(Random(0, 1)),
                        lean = coneAngle * kDegrees * out;
            const Vector3 side(std::cos(turn), std::sin(turn), 0);
            particle.position = side * out * shapeScale * 0.5f;
            direction = side * std::sin(lean) + Vector3(0, 0, std::cos(lean));
            break;
        }
        case Shape::Box:
            particle.position = Vector3(Random(-0.5f, 0.5f), Random(-0.5f, 0.5f), Random(-0.5f, 0.5f)) * shapeScale;
            break;
        case Shape::Circle: {
            const float turn = Random(0, 360) * kDegrees;
            direction = {std::cos(turn), std::sin(turn), 0};
            particle.position = direction * shapeScale * 0.5f;
            break;
        }
    }
    particle.velocity = direction * speed.Pick();
    if (space_ != Space::Local) {
        const Vector3 tip = Owner().PointToWorld(particle.position + particle.velocity);
        const Vector3 start = Owner().PointToWorld(particle.position);
        const SceneObject* space = SpaceObject();
        particle.position = space ? space->PointToLocal(start) : start;
        particle.velocity = (space ? space->PointToLocal(tip) : tip) - particle.position;
    }
    particle.lifetime = std::max(lifetime.Pick(), 0.001f);
    particle.size = size.Pick();
    particle.angle = angle.Pick();
    particle.spin = spin.Pick();
    particle.color = color;
    particles_.push_back(particle);
}

// ---- Drawing ----

Mesh::Box ParticleSystem::Bounds() const {
    const Vector3 origin = Owner().Position();
    if (particles_.empty() || graphic_) return {origin, origin};
    Mesh::Box box{particles_.front().position, particles_.front().position};
    float largest = 0;
    for (const Particle& particle : particles_) {
        box.Grow(particle.position);
        const float length = look == Look::Beam ? sizeScale.z : 1 + stretch * glm::length(particle.velocity);
        largest = std::max(largest, particle.size * std::max(length, 1.f));
    }
    box.min -= Vector3(largest);
    box.max += Vector3(largest);
    const SceneObject* space = SpaceObject();
    return space ? ToWorld(*space, box) : box;
}

Ref<Texture> ParticleSystem::ShownTexture() const {
    static const Ref<Texture> dot = MakeDot(), puff = MakePuff();
    return texture ? texture : shines ? dot : puff;
}

Ref<Material> ParticleSystem::ShownMaterial() const {
    static const auto glow = MakeRef<Material>("Glow"), smoke = MakeRef<Material>("Smoke");
    if (const auto own = GetMaterial()) return own;
    return shines ? glow : smoke;
}

void ParticleSystem::Draw(DrawList& list, const View& view) {
    if (particles_.empty() || graphic_) return;
    const SceneObject* space = SpaceObject();
    Matrix place = space ? space->ToWorld() : Matrix(1);
    place[3] -= Vector4(view.position, 0);
    Axes axes{view.right, view.up, -view.forward, Owner().Forward()};
    if (view.isSoft && view.position.y > 2 * kAboveGround) axes.ground = kAboveGround - view.position.y;
    AddQuads(list.AddShape(*this, ShownTexture(), ShownMaterial(), Owner().Position()), place, axes,
             Owner().WorldScale().x);
}

void ParticleSystem::AddQuads(UIMesh& mesh, const Matrix& place, const Axes& axes, float scale) const {
    for (const Particle& particle : particles_) {
        const float part = particle.age / particle.lifetime;
        float half = particle.size * sizeOverLife.At(part) * scale * 0.5f;
        Color shown = particle.color * colorOverLife.At(part);
        if (!shines && !texture) shown.a *= std::min((1 - part) / kPuffFades, 1.f);
        Vector3 middle = Vector3(place * Vector4(particle.position, 1)), right = axes.right, up = axes.up;
        switch (look) {
            case Look::Facing: {
                // A puff of smoke or dust looks like a ball, but is flat, and the ground would cut off its lower part.
                // So it is drawn nearer to the camera and smaller, which looks the same from there.
                if (!shines && !graphic_) {
                    const float distance = glm::length(middle);
                    const float nearer = std::max(1 - std::min(half * kBeforeGround, kFarthestBefore) / distance, 0.5f);
                    middle *= nearer;
                    half *= nearer;
                }
                const float turn = particle.angle * kDegrees;
                right = (axes.right * std::cos(turn) + axes.up * std::sin(turn)) * half * sizeScale.x;
                up = (axes.up * std::cos(turn) - axes.right * std::sin(turn)) * half * sizeScale.y;
                break;
            }
            case Look::Stretched: {
                const Vector3 flight = glm::mat3(place) * particle.velocity;
                const float speed = std::max(glm::length(flight), 1e-4f);
                up = flight / speed * (half + speed * stretch * 0.5f);
                right = glm::cross(up, axes.towardsViewer);
                right *= half / std::max(glm::length(right), 1e-4f);
                break;
            }
            case Look::Flat:
                right = Vector3(half * sizeScale.x, 0, 0);
                up = Vector3(0, 0, half * sizeScale.y);
                break;
            case Look::Beam:
                up = axes.forward * half * sizeScale.z;
                middle += up;
                right = glm::cross(up, axes.towardsViewer);
                right *= half * sizeScale.x / std::max(glm::length(right), 1e-4f);
                break;
        }
        std::array<Vector3, 4> corners{middle - right - up, middle - right + up, middle + right + up,
                                       middle + right - up};
        if (axes.ground && look == Look::Facing) {
            // Particles that sink into the ground fade. Invisible ones are still drawn: a battle loads the shaders of
            // its effects by drawing some below the ground. Corners below the ground are moved towards the camera until
            // they lie above it, which looks the same from there.
            const float sunk = (*axes.ground - middle.y) / std::max(half, 1e-4f);
            shown.a *= std::clamp(1 - sunk, 0.f, 1.f);
            for (Vector3& corner : corners)
                if (corner.y < *axes.ground) corner *= *axes.ground / corner.y;
        }
        mesh.AddQuad({corners[0], shown, {0, 0}}, {corners[1], shown, {0, 1}}, {corners[2], shown, {1, 1}},
                     {corners[3], shown, {1, 0}});
    }
}

// ---- On a canvas ----

void ParticleSystem::FindCanvas() {
    const bool isOnCanvas = bool(GetComponentInParents<Canvas>());
    if (isOnCanvas == bool(graphic_)) return;
    if (!isOnCanvas) return graphic_->Destroy();
    graphic_ = Owner().AddComponent<ParticleGraphic>();
    graphic_->Show(*this);
}

}  // namespace engine
