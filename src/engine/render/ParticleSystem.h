#pragma once
#include "engine/Curve.h"
#include "engine/render/Renderer.h"

namespace engine {

class ParticleGraphic;
class UIMesh;

// The range from which a random number is chosen for each particle.
struct Spread {
    float least = 1, most = 1;
    Spread(float value = 1) : least(value), most(value) {}
    Spread(float least, float most) : least(least), most(most) {}
    // Reads one number, as in "2", or the least and the greatest one, as in "1 3".
    static Spread Parse(std::string_view text);
    float Pick() const;
};

// Many small pictures that are born, fly and fade: fire, sparks, dust, rain. On a canvas, the particles are drawn among
// its graphics, and all lengths are in the canvas's units.
class ParticleSystem : public Renderer {
public:
    // ---- Duration and number ----
    float duration = 5;
    bool loop = true;
    bool playsAtOnce = true;  // whether the system starts each time the component is enabled
    float delay = 0;          // seconds before the first particle
    float rate = 10;          // new particles per second
    int burst = 0;  // particles that appear together at the start and, with `loop`, again after each `duration`
    int mostParticles = 1000;

    // ---- Start positions ----
    enum class Shape { Point, Sphere, Dome, Cone, Box, Circle };
    Shape shape = Shape::Cone;
    Vector3 shapeScale{1};
    float coneAngle = 25;  // degrees between the cone's side and its axis, the object's forward direction

    // ---- Movement and change ----
    Spread lifetime{1}, speed{1}, size{1};
    Spread angle{0}, spin{0};  // `angle`: degrees at the start; `spin`: degrees per second
    Vector3 sizeScale{1};      // factors of `size` for width, height and, for beams, length; unused by Stretched
    Color color;
    ColorGradient colorOverLife;
    Curve sizeOverLife;
    float gravity = 0;  // as a multiple of the earth's gravity; 0 means none
    float drag = 0;     // share of its speed that a particle loses per second

    // ---- Look ----
    enum class Look {
        Facing,     // each picture is turned towards the camera
        Stretched,  // each picture is stretched along the particle's flight
        Flat,       // each picture lies parallel to the ground
        Beam,       // each picture starts at the particle's position and follows the object's forward direction
    };
    Look look = Look::Facing;
    float stretch = 0.1f;  // additional length of stretched particles per unit of their speed
    Ref<Texture> texture;  // null means a soft dot if `shines`, otherwise a puff with flat faces
    bool shines = true;    // if true, particles add light to the picture; otherwise they cover what is behind them

    // Whether existing particles move along with the system's object (Local), with nothing (World), or with the object
    // `custom` of SetSpace (Custom).
    enum class Space { Local, World, Custom };
    void SetSpace(Space space, Handle<SceneObject> custom = nullptr);

    void Play(bool childrenToo = true);
    void Stop(bool childrenToo = true);  // adds no more particles; existing ones continue to their end
    void Clear(bool childrenToo = true);
    bool IsPlaying() const { return isPlaying_; }

    struct Particle {
        Vector3 position{0}, velocity{0};  // in the space of the object that SpaceObject() returns
        float age = 0, lifetime = 1, size = 1, angle = 0, spin = 0;
        Color color;
    };
    // The existing particles. Code may change them.
    std::span<Particle> Particles() { return particles_; }

    Mesh::Box Bounds() const override;
    void Draw(DrawList& list, const View& view) override;
    void OnEnable() override;
    void OnFrame() override;

private:
    BOUND(ParticleSystem)
    friend class ParticleGraphic;

    struct Axes {
        // Directions for drawing the particles. `forward` is that of the system's object; the others are those of the
        // camera's view or of the canvas.
        Vector3 right, up, towardsViewer, forward;
        // Height of the ground relative to the camera, if the ground must not cut off the pictures.
        std::optional<float> ground;
    };
    void Advance(float seconds);
    void Emit(float seconds);
    void AddSeveral(float count);  // adds this number of particles, or fewer if `mostParticles` is reached
    void AddOne();
    void FindCanvas();
    const SceneObject* SpaceObject() const;  // object in whose space the particles move; null means the world
    void AddQuads(UIMesh& mesh, const Matrix& place, const Axes& axes, float scale) const;
    Ref<Texture> ShownTexture() const;
    Ref<Material> ShownMaterial() const;
    template <class Action>
    void ForChildren(const Action& action);

    std::vector<Particle> particles_;
    Space space_ = Space::Local;
    Handle<SceneObject> customSpace_;
    Handle<ParticleGraphic> graphic_;  // draws the particles if the system is on a canvas
    bool isPlaying_ = false;
    float time_ = 0, due_ = 0;
};

}  // namespace engine
