#include "engine/content/ModelPicture.h"

#include "engine/motion/ClipPlayer.h"
#include "engine/render/Camera.h"
#include "engine/render/Light.h"
#include "engine/render/Material.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/Window.h"

namespace engine {

namespace {

constexpr Vector3 kOutOfSight{0, -3000, 0};  // the model stands here, so that the scene's cameras don't see it
// Distance from the camera to the model's middle. It is so large that no part of a model reaches the camera.
constexpr float kFarEnough = 60;
// The model and its camera are turned together until the camera looks in this direction, in degrees about the vertical
// axis. The sun then lights the visible side well.
constexpr float kBesideTheSun = 45;
// A head's picture is larger than the head by this factor, and moved down by this share of the head's height, to show
// the shoulders.
constexpr float kRoundHead = 1.5f, kShoulders = 0.1f;
// If the head has a part "blink", which holds the eyes, the picture is measured from there. So the faces of all heroes
// are equally large, whatever they wear. Both are lengths in an average head.
constexpr float kRoundEyes = 0.61f, kAboveEyes = 0.13f;
// Number of pictures from which on those that nothing shows are deleted. Each takes up to a megabyte, and buildings get
// new ones with their levels.
constexpr size_t kMaxKeptPictures = 150;
// Moment of a mood's clip that pictures show, in seconds: the face still laughs, and the hands no longer hide it.
constexpr float kMoodTime = 2.1f;

// Returns the points that a picture is measured by. Parts with the name "above", such as a high banner or the light on
// the ground, may reach out of the picture, so that the rest of the model is large.
std::vector<Vector3> PointsOf(const SceneObject& object) {
    std::vector<Vector3> points;
    for (const auto& renderer : object.GetComponentsInChildren<MeshRenderer>())
        if (const auto& mesh = renderer->GetMesh(); mesh && renderer->Owner().Name() != "above")
            for (const Vector3 point : mesh->positions) points.push_back(renderer->Owner().PointToWorld(point));
    return points;
}

// Returns the box around everything that the picture has to show, in the camera's own space.
Mesh::Box PartSeen(const SceneObject& model, const SceneObject& camera, const ModelView& view) {
    const auto head = view.face.empty() ? nullptr : model.FindInside(view.face);
    if (const auto eyes = head ? head->FindInside("blink") : nullptr) {
        const Vector3 scale = eyes->WorldScale();
        const float size = (scale.x + scale.y) / 2;
        const Vector3 middle = camera.PointToLocal(eyes->Position()) + Vector3(0, size * kAboveEyes, 0);
        return {middle - size * kRoundEyes, middle + size * kRoundEyes};
    }
    const std::vector<Vector3> points = PointsOf(head ? *head : model);
    if (points.empty()) return {};
    const auto [lowest, highest] = std::ranges::minmax(points, {}, &Vector3::y);
    const float floor = head ? lowest.y : std::lerp(highest.y, lowest.y, view.shown);
    std::optional<Mesh::Box> part;
    for (const Vector3 point : points) {
        if (point.y < floor) continue;
        const Vector3 seen = camera.PointToLocal(point);
        if (!part) part = {seen, seen};
        part->Grow(seen);
    }
    if (!head) return *part;
    const Vector3 size = part->max - part->min;
    const Vector3 middle = part->Center() - Vector3(0, size.y * kShoulders, 0), half = size * kRoundHead / 2.0f;
    return {middle - half, middle + half};
}

// Lights the pictures of models like a clear morning, whatever the scene looks like: pictures are kept, and a hero who
// is first seen at night would stay purple.
class Studio {
public:
    Studio() {
        for (Light* light : Light::All()) {
            masks_.emplace_back(light, light->cullingMask);
            light->cullingMask = 0;
        }
        Material::Globals().Set("kvLightColor", Color{1, 1, 1, 1});
        Material::Globals().Set("kvAmbientColor", Color{0.345f, 0.353f, 0.408f, 1});
        Material::Globals().Set("kvCover", Color{1, 1, 1, 0});
    }
    ~Studio() {
        for (const auto& [light, mask] : masks_) light->cullingMask = mask;
        Material::Globals().Set("kvLightColor", lightColor_);
        Material::Globals().Set("kvAmbientColor", ambientColor_);
        Material::Globals().Set("kvCover", cover_);
    }
    Studio(const Studio&) = delete;
    Studio& operator=(const Studio&) = delete;

    static void AddSun(const Handle<SceneObject>& stage) {
        const auto sun = SceneObject::Create("sun", stage)->AddComponent<Light>();
        sun->Owner().SetRotation(FromAngles({46, 74, 0}));
        sun->color = {1, 0.875f, 0.706f, 1};
        sun->intensity = 0.84f;
        sun->castsShadows = false;  // in a small picture they are worth less than the time that they take
    }

private:
    std::vector<std::pair<Light*, uint32_t>> masks_;  // the scene's lights, with the layers that they reach
    Color lightColor_ = Material::Globals().Get("kvLightColor", Color{1, 1, 1, 1});
    Color ambientColor_ = Material::Globals().Get("kvAmbientColor", Color{0.3f, 0.3f, 0.3f, 1});
    Color cover_ = Material::Globals().Get("kvCover", Color{1, 1, 1, 0});
};

// Adds a soft light from the side of the camera, because the sun would leave a face in the shadow of its hat.
void LightFace(const SceneObject& camera) {
    const auto lamp = SceneObject::Create("lamp", camera.Parent())->AddComponent<Light>();
    lamp->Owner().SetRotation(camera.Rotation() * FromAngles({22, 28, 0}));
    lamp->color = {0.2f, 0.19f, 0.17f, 1};
    lamp->intensity = 1.15f;  // brighter than any sun, so that this lamp becomes the main light
    lamp->castsShadows = false;
}

struct DrawnModels : Module {
    std::map<std::string, Ref<Sprite>> pictures;
    std::map<int, Ref<RenderTexture>> canvases;  // keyed by their width; used again, because creating one takes long
};

// Puts a model on the left hand of a person, upright, and in a size that shows it well beside the face.
void PutOnHand(const Handle<SceneObject>& person, const Template& held) {
    constexpr float kLongerSide = 0.68f;    // a person is about 2 high
    constexpr Vector3 kPalm{0, -0.46f, 0};  // in the forearm
    const auto thing = held.Instantiate(SceneObject::Create("held", person));
    Mesh::Box box{Vector3(1e9f), Vector3(-1e9f)};
    for (const Vector3 point : PointsOf(*thing)) box.Grow(person->PointToLocal(point));
    const Vector3 size = box.max - box.min, center = box.Center();
    const float scale = kLongerSide / std::max(size.x, size.y);
    const auto forearm = person->FindInside("armLeft")->FindInside("forearm");
    const Vector3 palm = person->PointToLocal(forearm->PointToWorld(kPalm));
    thing->Parent()->SetLocalScale(Vector3(scale));
    thing->Parent()->SetLocalPosition(palm - Vector3(center.x, box.min.y, center.z) * scale);
}

}  // namespace

Ref<Sprite> DrawModel(const Template& model, const ModelView& view) {
    const Studio studio;
    const auto stage = SceneObject::Create("stage of a picture");
    stage->SetPosition(kOutOfSight);
    const auto camera = SceneObject::Create("camera", stage)->AddComponent<Camera>();
    SceneObject& eye = camera->Owner();
    eye.SetAngles(view.angles);
    const auto object = model.Instantiate(stage);
    if (view.arrange) view.arrange(*object, view.look);
    if (!view.mood.empty()) {
        const auto face = object->AddComponent<ClipPlayer>();
        face->clips = Assets::Current().Get<ClipSet>("Talk");
        face->Pose(view.mood, kMoodTime);
    }
    if (view.held) PutOnHand(object, *view.held);
    if (view.paint)
        for (const auto& part : object->GetComponentsInChildren<MeshRenderer>())
            if (!part->GetMaterial()) part->SetMaterial(view.paint);
    const Mesh::Box part = PartSeen(*object, eye, view);
    const Vector3 center = part.Center(), size = part.max - part.min;
    eye.SetPosition(eye.PointToWorld({center.x, center.y, center.z - kFarEnough}));

    camera->isOrthographic = true;
    camera->orthographicSize = std::max(size.x, size.y) / 2 * std::max(view.shown, 1.0f);
    camera->clear = Camera::Clear::Color;
    camera->background = {0, 0, 0, 0};
    auto& canvas = Engine::Get<DrawnModels>().canvases[view.pixels];
    if (!canvas) canvas = MakeRef<RenderTexture>(view.pixels, view.pixels);
    camera->target = canvas;
    stage->SetAngles({0, kBesideTheSun - view.angles.y, 0});
    Studio::AddSun(stage);
    if (!view.face.empty()) LightFace(eye);
    camera->Render();

    const auto picture = MakeRef<Sprite>();
    picture->texture = camera->target->Read();
    picture->area = {0, 0, static_cast<float>(view.pixels), static_cast<float>(view.pixels)};
    stage->DestroyNow();
    return picture;
}

Ref<Sprite> PictureOfModel(const Template& model, const ModelView& view) {
    if (!Window::Current().IsOpen()) return DrawModel(model, view);
    auto& pictures = Engine::Get<DrawnModels>().pictures;
    const Vector3 angles = view.angles;
    const std::string key = fmt::format("{} {} {} {} {} {} {} {} {}", model.Name(), angles.x, angles.y, angles.z,
                                        view.shown, view.face, view.pixels, view.look, view.mood);
    if (const auto known = pictures.find(key); known != pictures.end()) return known->second;
    if (pictures.size() >= kMaxKeptPictures)
        std::erase_if(pictures, [](const auto& kept) { return kept.second.IsOnlyOwner(); });
    return pictures[key] = DrawModel(model, view);
}

}  // namespace engine
