#pragma once
#include "engine/motion/ClipMixer.h"

namespace engine {

// The parts of a model that clips move. They are found by name below an object. If the game also moves a part, the
// clip's movement is added to the game's.
class Rig {
public:
    explicit Rig(SceneObject& root) : root_(&root) {}
    void Show(const ClipMixer& mixer);

private:
    // A value that clips change: `value` is its state without clips, `shown` the state that was set last.
    template <class T>
    struct Rest {
        T value{}, shown{};
        bool isChanged = false;
    };
    struct Part {
        Handle<SceneObject> object;
        PartPose pose;
        uint32_t shown = 0;  // which values clips changed in the previous frame: one bit for each ClipTrack::Kind
        Rest<Vector3> position, scale;
        Rest<Quaternion> rotation;
        Rest<Color> color;
        Rest<bool> isActive;
    };

    const std::vector<size_t>& PartsOf(const AnimationClip& clip);
    size_t FindPart(const std::string& name);
    static void Write(Part& part);

    Handle<SceneObject> root_;
    std::vector<Part> parts_;
    std::unordered_map<std::string, size_t> byName_;
    // For each clip, the indices in `parts_` of the parts that its tracks change.
    std::unordered_map<const AnimationClip*, std::vector<size_t>> ofClips_;
};

}  // namespace engine
