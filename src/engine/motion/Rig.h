#pragma once
#include <unordered_map>
#include <vector>

#include "engine/SceneObject.h"
#include "engine/motion/ClipMixer.h"

namespace engine {

// The parts of a model, as clips find them by name below an object. Where the game itself moves a part, the
// clip's movement comes on top.
class Rig {
public:
    explicit Rig(SceneObject& root) : root_(&root) {}
    void Show(const ClipMixer& mixer);

private:
    // A value that clips change: as it is without them, and as they left it.
    template <class T>
    struct Rest {
        T value{}, shown{};
        bool isChanged = false;
    };
    struct Part {
        Handle<SceneObject> object;
        PartPose pose;
        uint32_t shown = 0;  // the kinds that clips changed in the last frame
        Rest<Vector3> position, scale;
        Rest<Quaternion> rotation;
        Rest<Color> color;
        Rest<bool> isActive;
        Rest<Ref<Sprite>> sprite;
    };

    const std::vector<size_t>& PartsOf(const AnimationClip& clip);
    size_t FindPart(const std::string& name);
    static void Write(Part& part);

    Handle<SceneObject> root_;
    std::vector<Part> parts_;
    std::unordered_map<std::string, size_t> byName_;
    std::unordered_map<const AnimationClip*, std::vector<size_t>> ofClips_;  // a part for each track
};

}  // namespace engine
