#pragma once
#include <string_view>
#include <vector>

// The places of a fighter's model where strikes begin and hits are seen.
class UnitModelConfig : public Component {
public:
    std::vector<Handle<SceneObject>> attackPoint, damagePoint;

    Handle<SceneObject> Find(std::string_view name) const;

private:
    BOUND(UnitModelConfig)
};
