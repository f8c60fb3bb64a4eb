#pragma once
#include <map>

#include "engine/render/DrawList.h"

namespace engine {

class Light;

// Which lights shine on what, while one camera draws.
class SceneLights {
public:
    explicit SceneLights(const View& view);

    // Towards the brightest light from afar. Without any light in the scene it is day all the same.
    Vector3 ToSun() const { return toSun_; }
    bool HasShadows() const { return hasShadows_; }

    struct Set {
        ShaderValues values;
        bool hasOthers = false;  // apart from the sun
        bool isInSun = false;    // which throws shadows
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
