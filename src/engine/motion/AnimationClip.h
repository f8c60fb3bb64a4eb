#pragma once
#include "engine/content/BoundCall.h"
#include "engine/motion/Ease.h"

namespace engine {

// The change of one part of a model during a clip. Movements, turns, sizes and colours are relative to the part at
// rest, so that one clip fits many models. A pose is the same for all of them, however they stand at rest.
struct ClipTrack {
    enum class Kind {
        Move,    // distance in units
        Turn,    // degrees about x, y and z
        Pose,    // degrees about x, y and z, instead of the part's own angles
        Scale,   // factor for the part's own size
        Color,   // factor for the part's own colour
        Active,  // 1 means shown, 0 hidden
    };
    struct Key {
        float time = 0;
        Vector4 value{0};
    };

    Kind kind = Kind::Move;
    std::string part;             // name of an object below the model, or a path; empty for the model itself
    Ease ease = Ease::InOutSine;  // course of the change between two keys
    std::vector<Key> keys;        // sorted by time
};

// A sound that is played, or functions that are called, at a moment of a clip.
struct ClipCue {
    float time = 0;
    std::string sound;
    BoundCalls calls;
};

// A short movement of a model: walking, breathing, opening.
struct AnimationClip {
    std::string name;
    float length = 1;
    bool isLoop = false;  // if true, the clip repeats, and its last keys lead back to the first ones
    std::vector<ClipTrack> tracks;
    std::vector<ClipCue> cues;

    Vector4 ValueAt(const ClipTrack& track, float time) const;
};

// The clips of one file, for one kind of model. docs/animation.md shows how to write them.
class ClipSet : public Asset {
public:
    // Reads the clips of a file. A mistake is logged with its line; the rest is used.
    static Ref<ClipSet> Parse(std::string_view xml, const std::string& file);

    const AnimationClip* Find(std::string_view name) const;
    const std::vector<AnimationClip>& All() const { return clips_; }

private:
    std::vector<AnimationClip> clips_;
};

}  // namespace engine
