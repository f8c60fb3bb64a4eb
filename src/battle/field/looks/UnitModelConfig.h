#pragma once

// The points of a fighter's model where its strikes begin, and where hits on the fighter are shown.
class UnitModelConfig : public Component {
public:
    std::vector<Handle<SceneObject>> attackPoint, damagePoint;

    Handle<SceneObject> Find(std::string_view name) const;

private:
    BOUND(UnitModelConfig)
};
