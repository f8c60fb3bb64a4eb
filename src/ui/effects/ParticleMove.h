#pragma once

namespace engine {
class ParticleSystem;
}

// Pulls the particles of its effect towards an element of the screen, such as sparks that fly to a counter.
class ParticleMove : public Component {
public:
    void Play(Handle<SceneObject> tf);
    void SetTarget(Handle<SceneObject> tf);

    void OnFrame() override;

private:
    BOUND(ParticleMove)
    Handle<ParticleSystem> ps;
    float speed = 0.1f;  // share of the remaining distance that the particles cover in 1/30 second
    Handle<SceneObject> target;
};
