#pragma once
#include <map>

#include "engine/render/DrawList.h"

namespace engine {

class Light;

// Finds the lights for each layer while a camera draws.
class SceneLights {
public:
    explicit SceneLights(const View& view);

    // Direction towards the brightest directional light. If the scene has no light, a default sun is used.
    Vector3 ToSun() const { return toSun_; }
    bool HasShadows() const { return hasShadows_; }

    struct Set {
        ShaderValues values;
        bool hasOthers = false;  // there are other lights than the sun
        bool isInSun = false;    // the layer is lit by the sun that casts shadows
    };
    const Set& On(int layer);

private:
    Set Gather(int layer) const;

    const View& view_;
    const Light* sun_ = nullptr;
    Vector3 toSun_;
    bool hasShadows_ = true;
    std::map<int, Set> sets_;
};

}  // namespace engine
