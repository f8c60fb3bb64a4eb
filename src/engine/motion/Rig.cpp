#include "engine/motion/Rig.h"

#include "engine/canvas/CanvasGroup.h"
#include "engine/canvas/Graphic.h"
#include "engine/canvas/UIRect.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/SpriteRenderer.h"

namespace engine {

namespace {

// Returns the position that clips change. On a canvas it is relative to the anchors, so that the object's layout stays
// right.
Vector3 PositionOf(const SceneObject& object) {
    return object.Rect() ? Vector3(object.Rect()->AnchoredPosition(), object.LocalPosition().z)
                         : object.LocalPosition();
}
void SetPosition(SceneObject& object, Vector3 position) {
    if (!object.Rect()) return object.SetLocalPosition(position);
    object.Rect()->SetAnchoredPosition(Vector2(position));
}

// Returns the colour field of the component that draws the object in the world; null if there is none.
Color* ColorField(const SceneObject& object) {
    if (const auto mesh = object.GetComponent<MeshRenderer>()) return &mesh->color;
    if (const auto sprite = object.GetComponent<SpriteRenderer>()) return &sprite->color;
    return nullptr;
}

Color ColorOf(const SceneObject& object) {
    if (const auto group = object.GetComponent<CanvasGroup>()) return {1, 1, 1, group->Alpha()};
    if (const auto graphic = object.GetComponent<Graphic>()) return graphic->Tint();
    const Color* field = ColorField(object);
    return field ? *field : Color();
}
void SetColor(SceneObject& object, Color color) {
    if (const auto group = object.GetComponent<CanvasGroup>())
        group->SetAlpha(color.a);
    else if (const auto graphic = object.GetComponent<Graphic>())
        graphic->SetTint(color);
    else if (Color* field = ColorField(object))
        *field = color;
}

// Sets a value that clips change. `rest` remembers the value without clips, which returns once no clip changes it any
// more.
template <class T, class Get, class Set, class Change>
void Apply(T& rest, bool isMinded, const Get& get, const Set& set, const Change& change) {
    if (!isMinded && !rest.isChanged) return;
    const auto now = get();
    // If other code has set the value since the last frame, this is the new value at rest.
    if (!rest.isChanged || now != rest.shown) rest.value = now;
    set(isMinded ? change(rest.value) : rest.value);
    rest.shown = get();
    rest.isChanged = isMinded;
}

}  // namespace

void Rig::Show(const ClipMixer& mixer) {
    for (Part& part : parts_) part.pose = {};
    mixer.ForEach([&](const AnimationClip& clip, float time, float weight) {
        const std::vector<size_t>& parts = PartsOf(clip);
        for (size_t i = 0; i < parts.size(); ++i) parts_[parts[i]].pose.Add(clip, clip.tracks[i], time, weight);
    });
    for (size_t i = 0; i < parts_.size(); ++i)
        if (parts_[i].object && (parts_[i].pose.kinds | parts_[i].shown)) Write(parts_[i]);
}

const std::vector<size_t>& Rig::PartsOf(const AnimationClip& clip) {
    const auto [found, isNew] = ofClips_.try_emplace(&clip);
    if (isNew)
        for (const ClipTrack& track : clip.tracks) found->second.push_back(FindPart(track.part));
    return found->second;
}

size_t Rig::FindPart(const std::string& name) {
    const auto [found, isNew] = byName_.try_emplace(name, parts_.size());
    if (!isNew) return found->second;
    Part& part = parts_.emplace_back();
    if (name.empty()) {
        part.object = root_;
        return found->second;
    }
    // The first name of a path may be anywhere in the model, as a single name may.
    const size_t slash = name.find('/');
    part.object = root_->FindInside(name.substr(0, slash));
    if (slash != std::string::npos && part.object) part.object = part.object->FindChild(name.substr(slash + 1));
    return found->second;
}

void Rig::Write(Part& part) {
    using Kind = ClipTrack::Kind;
    SceneObject& object = *part.object;
    const PartPose& pose = part.pose;
    part.shown = pose.kinds;
    Apply(
        part.position, pose.Has(Kind::Move), [&] { return PositionOf(object); },
        [&](Vector3 position) { SetPosition(object, position); }, [&](Vector3 rest) { return rest + pose.move; });
    Apply(
        part.rotation, pose.Has(Kind::Turn) || pose.Has(Kind::Pose), [&] { return object.LocalRotation(); },
        [&](const Quaternion& rotation) { object.SetLocalRotation(rotation); },
        [&](const Quaternion& rest) { return glm::slerp(rest * FromAngles(pose.turn), pose.pose, pose.poseWeight); });
    Apply(
        part.scale, pose.Has(Kind::Scale), [&] { return object.LocalScale(); },
        [&](Vector3 scale) { object.SetLocalScale(scale); }, [&](Vector3 rest) { return rest * pose.scale; });
    Apply(
        part.color, pose.Has(Kind::Color), [&] { return ColorOf(object); },
        [&](Color color) { SetColor(object, color); }, [&](Color rest) { return rest * pose.color; });
    // The object is shown or hidden last, because that runs handlers of its components, which may do anything.
    Apply(
        part.isActive, pose.Has(Kind::Active), [&] { return object.IsActive(); },
        [&](bool active) { object.SetActive(active); }, [&](bool) { return pose.isActive; });
}

}  // namespace engine
