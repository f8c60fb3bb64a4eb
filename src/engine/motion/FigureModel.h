#pragma once
#include "engine/motion/AnimationClip.h"
#include "engine/motion/FigureShape.h"

namespace engine {

// A flat character, described as text: parts that hang on each other and turn around their joints, drawn with
// simple shapes, and the clips that move them. One figure can be made like another, with other colours and
// parts. docs/animation.md shows how to write one.
class FigureModel : public Asset {
public:
    struct Part {
        std::string name;
        int parent = -1;   // index of the part that carries this one; negative if the figure itself does
        Vector2 joint{0};  // position relative to the parent's joint; the part's shapes are drawn around it
        float turn = 0, scale = 1;
        int order = 0;  // parts with a higher order are drawn in front
        FigureMesh mesh;
    };

    // Reads a figure's file. A mistake is logged; the rest is used.
    static Ref<FigureModel> Parse(std::string_view xml, const std::string& file);

    // Returns the figure's size, in the units of its parts. The figure's origin is at the middle of the lower edge.
    Vector2 Size() const { return size_; }
    const std::vector<Part>& Parts() const { return parts_; }  // parents before their children
    const std::vector<size_t>& DrawOrder() const { return drawOrder_; }
    int FindPart(std::string_view name) const;

    const AnimationClip* FindClip(std::string_view name) const;
    std::vector<std::string> ClipNames() const;

private:
    friend class FigureReader;

    Vector2 size_{200, 400};
    std::vector<Part> parts_;
    std::vector<size_t> drawOrder_;
    std::vector<AnimationClip> clips_;
    Ref<ClipSet> sharedClips_;
    std::string source_;  // the complete XML, for figures that are based on this one
};

}  // namespace engine
