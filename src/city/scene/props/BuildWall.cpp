#include "city/scene/props/BuildWall.h"

#include <glm/common.hpp>

#include "city/buildings/BuildingInfoModel.h"
#include "city/buildings/JobModel.h"
#include "content/AssetManager.h"
#include "core/AudioManager.h"
#include "engine/motion/Animator.h"
#include "engine/motion/ClipPlayer.h"
#include "engine/render/Camera.h"
#include "engine/render/MeshRenderer.h"
#include "net/ModelManager.h"

BIND(BuildWall, animator, frame, crew, confetti, inside, rising)

namespace {

constexpr double kShortestRest = 2.5, kLongestRest = 7;  // seconds from one sound of the builders to the next

constexpr float kNarrowest = 0.5f, kWidest = 1.6f;  // limits for the scaffold's size, compared with its template
constexpr float kHighest = 1.2f;                    // the same for its height: towers look out at the top
constexpr float kFoundation = 0.1f;                 // share of a new building that stands from the beginning
// Shares of a new building that appear in a second: during the work, and after its end.
constexpr float kWorkSpeed = 0.3f, kEndSpeed = 1.6f;

// Returns the size of the building without the people before it.
Mesh::Box BoundsOf(const SceneObject& building) {
    const Handle<SceneObject> people = building.FindInside("people");
    const bool isShown = people && people->IsActive();
    if (isShown) people->SetActive(false);
    Mesh::Box whole{Vector3(std::numeric_limits<float>::max()), Vector3(std::numeric_limits<float>::lowest())};
    for (const auto& part : building.GetComponentsInChildren<MeshRenderer>())
        for (const Vector3 corner : {part->Bounds().min, part->Bounds().max}) whole.Grow(corner);
    if (isShown) people->SetActive(true);
    return whole;
}

}  // namespace

void BuildWall::Surround(const SceneObject& building) {
    const Mesh::Box box = BoundsOf(building);
    const Vector3 place = building.Position();
    const Vector3 room = 2.f * glm::max(box.max - place, place - box.min);
    const Vector3 size = Vector3(room.x, box.max.y - place.y, room.z) / frame->Parent()->WorldScale();
    const Vector3 scale = glm::clamp(size / inside, Vector3(kNarrowest), Vector3(kWidest, kHighest, kWidest));
    frame->SetLocalScale(scale);
    for (SceneObject* child : crew->Children()) child->SetLocalPosition(child->LocalPosition() * scale);
}

// ---- A new building

void BuildWall::Raise(const SceneObject& building, int blockId) {
    if (!parts_.empty() || !rising) return;
    const Mesh::Box box = BoundsOf(building);
    blockId_ = blockId;
    foot_ = building.Position().y;
    height_ = box.max.y - foot_;
    for (const auto& part : building.GetComponentsInChildren<MeshRenderer>(/*inactiveToo=*/true)) {
        if (part->Owner().Name() == "above") continue;  // the light on the street, which is only seen at night
        parts_.push_back({part, part->Materials(), part->castsShadow});
        part->SetMaterials({rising});
        part->castsShadow = false;
    }
    people_ = building.FindInside("people");
    if (people_) people_->SetActive(false);
    share_ = FinishedShare();
    OnFrame();
}

// Returns 1 if the building is finished.
float BuildWall::FinishedShare() const {
    const auto job = Model<JobModel>()->GetJobOperationByBlockId(blockId_);
    // A building without a job and a level has been cancelled. It stays as it is until it disappears.
    if (!job && !Model<BuildingInfoModel>()->GetBuildingDataForBlockId(blockId_)) return share_;
    if (!job || job->jobType != JobType::Create_Build) return 1;
    const float left = static_cast<float>(job->TimeLeft()) / static_cast<float>(job->WholeTime());
    return std::clamp(1 - left, kFoundation, 1.f);
}

void BuildWall::OnFrame() {
    if (parts_.empty()) return;
    const float finished = FinishedShare();
    share_ = std::min(finished, share_ + Clock::DeltaTime() * (finished < 1 ? kWorkSpeed : kEndSpeed));
    if (share_ >= 1) return ShowWhole();
    for (const Part& part : parts_)
        if (part.renderer) part.renderer->overrides.Set("_Top", Vector4(foot_ + height_ * share_, 0, 0, 0));
}

void BuildWall::ShowWhole() {
    if (const auto people = std::exchange(people_, nullptr)) people->SetActive(true);
    for (const auto& [renderer, materials, castsShadow] : std::exchange(parts_, {})) {
        if (!renderer) continue;
        renderer->SetMaterials(materials);
        renderer->castsShadow = castsShadow;
    }
}

// ---- The builders

void BuildWall::ClearAllState() {
    CancelCall(&BuildWall::Work);
    for (const char* flag : {"up", "fall", "instant"}) animator->SetBool(flag, false);
    animator->Play("idle");
}

void BuildWall::Play(const char* flag) {
    ClearAllState();
    animator->SetBool(flag, true);
}

void BuildWall::SetAnimatorUp() {
    Play("up");
    if (confetti->IsActive()) {  // the builders still cheer about the previous level
        confetti->SetActive(false);
        for (const auto& person : crew->GetComponentsInChildren<ClipPlayer>()) person->Play();
    }
    AwaitWork();
}

void BuildWall::Celebrate() {
    confetti->SetActive(true);
    for (const auto& person : crew->GetComponentsInChildren<ClipPlayer>()) person->Play("cheer");
}

void BuildWall::AwaitWork() {
    static std::minstd_rand chance;  // `Dice` would change the game's own random results
    CallAfter(std::uniform_real_distribution(kShortestRest, kLongestRest)(chance), &BuildWall::Work);
}

void BuildWall::Work() {
    AwaitWork();
    const auto camera = Camera::Main();
    if (!camera || !Owner().IsActiveInScene()) return;
    const Vector3 place = camera->WorldToViewport(Owner().Position());
    if (place.x < 0 || place.x > 1 || place.y < 0 || place.y > 1) return;
    AudioManager::PlayFXSound(
        {.soundName = "building_work", .soundPath = AssetManager::SFX_Sound_Path, .position = Owner().Position()});
}
