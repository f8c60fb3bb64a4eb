#pragma once

namespace engine {
class Renderer;
}

// Tints one part of an effect, and nothing else that wears the same material.
class EffectControl : public Component {
public:
    void ChangeColor(Color color);
    void SetPosition(Vector3 position) { Owner().SetPosition(position); }

    Handle<Renderer> render;  // unless the template names one, the first below it

    void OnCreate() override;

private:
    BOUND(EffectControl)

    std::string ColorName = "_TintColor";  // what the shader calls it
    Color preColor{0, 0, 0, 0};            // one that is ignored
};

// Tints all parts of an effect.
class EffectControlManager : public Component {
public:
    void SetColor(Color color);
    void AutoAddControll();  // every renderer below it becomes a part

private:
    BOUND(EffectControlManager)

    std::vector<Handle<EffectControl>> controlls;
};
