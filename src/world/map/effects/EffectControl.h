#pragma once

namespace engine {
class Renderer;
}

// Tints one part of an effect without changing other objects that use the same material.
class EffectControl : public Component {
public:
    void ChangeColor(Color color);
    void SetPosition(Vector3 position) { Owner().SetPosition(position); }

    Handle<Renderer> render;  // the renderer to tint; if the template names none, the first one below this object

    void OnCreate() override;

private:
    BOUND(EffectControl)

    std::string ColorName = "_TintColor";  // name of the colour in the material's shader
    Color preColor{0, 0, 0, 0};            // ChangeColor ignores this colour, so that the material keeps its own
};

// Tints all parts of an effect.
class EffectControlManager : public Component {
public:
    void SetColor(Color color);
    void AutoAddControll();  // adds every renderer below this object as a part

private:
    BOUND(EffectControlManager)

    std::vector<Handle<EffectControl>> controlls;
};
