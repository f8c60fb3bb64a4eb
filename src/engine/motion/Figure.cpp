/*
 * Plays the clips of a FigureModel and draws the result as a flat mesh. Animate advances the mixer
 * and marks the mesh as changed. BuildMesh adds up the pose of each part, places the parts from
 * parent to child, and then adds their triangles twice: first as the rim, then as the figure
 * itself. Cues and onClipEnd come last in Animate, because their handlers may play another clip or
 * set another model.
 */
#include "engine/motion/Figure.h"

#include "engine/canvas/UIRect.h"

namespace engine {

namespace {

const Vector2 kToLight = glm::normalize(Vector2(-0.8f, 0.6f));
constexpr Color kLight{1, 0.96f, 0.86f, 0.55f}, kShade{0.32f, 0.24f, 0.42f, 0.62f};  // alpha: strength at the edge
constexpr Color kRim{0.68f, 0.8f, 0.92f, 1};  // line of light between the figure and a dark background
constexpr float kRimWidth = 2;                // in units of the figure

}  // namespace

BIND(Figure, clip, isLoop, speed, blend, model_, isMirrored_)

void Figure::SetModel(Ref<FigureModel> model) {
    model_ = std::move(model);
    // The mixer points to clips of the old model. Without this reset, Play would keep one of them
    // to blend from.
    mixer_ = ClipMixer();
    Play(clip);
    LayoutChanged();
}

void Figure::SetMirrored(bool mirrored) {
    isMirrored_ = mirrored;
    MeshChanged();
}

bool Figure::Play(const std::string& name) {
    // The name is kept even if the model has no such clip, so SetModel and OnEnable try it again.
    clip = name;
    const AnimationClip* found = model_ ? model_->FindClip(name) : nullptr;
    mixer_.Play(found, blend);
    isStopped_ = false;
    MeshChanged();
    return found != nullptr;
}

void Figure::OnEnable() {
    Animations::Current().Add(*this, *this);
    Play(clip);
}

void Figure::OnDisable() { Animations::Current().Remove(*this); }

void Figure::Animate(float seconds) {
    if (!mixer_.Clip() || isStopped_) return;
    const Ref<FigureModel> held = model_;  // keeps the model alive, because a handler may set another one
    std::vector<const ClipCue*> cues;
    const bool isThrough = mixer_.Advance(seconds * speed, [&](const ClipCue& cue) { cues.push_back(&cue); });
    MeshChanged();
    // A clip that doesn't loop by itself is started over without a blend. This makes its cues at
    // time 0 due again.
    if (isThrough && isLoop && !mixer_.Clip()->isLoop) mixer_.Play(mixer_.Clip(), 0);
    // The mixer keeps its clip and time, so the last pose stays visible. The flag has to be set
    // before the handlers run: if one of them calls Play, the new clip must not be stopped.
    if (isThrough && !isLoop) isStopped_ = true;
    PlayCues(cues, *this);
    if (isThrough) onClipEnd();
}

// ---- Drawing ----

void Figure::FindPoses() {
    poses_.assign(model_->Parts().size(), PartPose());
    mixer_.ForEach([&](const AnimationClip& playing, float time, float weight) {
        for (const ClipTrack& track : playing.tracks) {
            const int part = model_->FindPart(track.part);
            // A clip may name parts that this figure lacks, for example one from a shared set;
            // such tracks are skipped.
            if (part >= 0) poses_[part].Add(playing, track, time, weight);
        }
    });
}

Figure::Placement Figure::PlacementOf(const FigureModel::Part& part, const PartPose& pose,
                                      const Placement& parent) const {
    // A flat figure turns only around z. The quaternion from `pose` tracks isn't used here.
    const float angle = (part.turn + pose.turn.z) * kDegrees;
    const Vector2 right(std::cos(angle), std::sin(angle)), up(-right.y, right.x);
    const Vector2 joint = part.joint + Vector2(pose.move);
    // The parent's axes already contain its rotation and all scales above it, so a child's joint
    // and size follow them.
    return {(parent.right * right.x + parent.up * right.y) * pose.scale.x * part.scale,
            (parent.right * up.x + parent.up * up.y) * pose.scale.y * part.scale,
            parent.joint + parent.right * joint.x + parent.up * joint.y};
}

Color Figure::Shaded(const FigureMesh::Vertex& vertex, const Placement& at) {
    // The direction of the edge turns and mirrors with its part, while the light stays at the
    // upper left of the canvas.
    const Vector2 facing = at.right * vertex.facing.x + at.up * vertex.facing.y;
    const float length = glm::length(facing);
    const float light = length > 0 ? glm::dot(facing, kToLight) / length : 0;
    const Color& own = vertex.color;
    if (light < 0) return (own * kShade).WithAlpha(own.a * kShade.a * -light);
    // The square keeps the light narrower than the shade: on an opaque edge, 0.5 gives an alpha of
    // 0.55 * 0.25 = 0.14, but -0.5 gives 0.62 * 0.5 = 0.31.
    return kLight.WithAlpha(own.a * kLight.a * light * light);
}

void Figure::BuildMesh(UIMesh& mesh) {
    if (!model_) return;
    FindPoses();
    const engine::Rect place = GetRect().LocalRect();
    // The smaller ratio keeps the proportions: a figure of 100 x 200 in a rectangle of 300 x 300
    // gets min(3, 1.5) = 1.5.
    const float scale = std::min(place.width / model_->Size().x, place.height / model_->Size().y);
    const Placement whole{{isMirrored_ ? -scale : scale, 0}, {0, scale}, {place.Center().x, place.y}};

    const std::vector<FigureModel::Part>& parts = model_->Parts();
    places_.resize(parts.size());
    for (size_t i = 0; i < parts.size(); ++i) {
        const int parent = parts[i].parent;
        // FigureReader stores a parent before its children, so the parent's place is already
        // known.
        places_[i] = PlacementOf(parts[i], poses_[i], parent < 0 ? whole : places_[parent]);
        if (parent >= 0) poses_[i].isActive &= poses_[parent].isActive;
    }
    const auto draw = [&](Vector2 shift, const auto& colorOf) {
        for (const size_t i : model_->DrawOrder()) {
            if (!poses_[i].isActive) continue;
            // The indices of a part's mesh count from its own first vertex, so they are shifted by
            // the vertices added before.
            const auto first = static_cast<uint32_t>(mesh.vertices.size());
            const Placement& at = places_[i];
            // The tint applies to the rim too, so both fade together.
            const Color color = color_ * poses_[i].color;
            for (const FigureMesh::Vertex& vertex : parts[i].mesh.vertices) {
                const Vector2 point = at.joint + at.right * vertex.position.x + at.up * vertex.position.y + shift;
                mesh.vertices.push_back({{point, 0}, colorOf(vertex, at) * color, Vector2(0.5f)});
            }
            for (const uint32_t index : parts[i].mesh.indices) mesh.indices.push_back(first + index);
        }
    };
    // The figure hides its rim, except for a line on the side of the light.
    draw(kToLight * (kRimWidth * scale),
         [](const FigureMesh::Vertex& vertex, const Placement&) { return kRim.WithAlpha(vertex.color.a); });
    draw(Vector2(0), [](const FigureMesh::Vertex& vertex, const Placement& at) {
        return vertex.facing == Vector2(0) ? vertex.color : Shaded(vertex, at);
    });
}

}  // namespace engine
