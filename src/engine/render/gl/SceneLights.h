#pragma once
#include "engine/render/DrawList.h"

namespace engine {

class Light;

// Finds the lights for each layer while a camera draws.
class SceneLights {
public:
    explicit SceneLights(const View& view);

    // Returns the direction towards the brightest directional light; a default direction if there is none.
    Vector3 ToSun() const { return toSun_; }
    bool HasShadows() const { return hasShadows_; }

    struct Set {
        ShaderValues values;
        bool hasOthers = false;  // whether the layer also gets light from others than its sun
        bool isInSun = false;    // whether the layer's sun is the one that casts the scene's shadows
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
