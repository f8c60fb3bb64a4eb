#include "ui/effects/DisplayRenderTexture.h"

#include "content/AssetManager.h"
#include "core/AppState.h"
#include "engine/render/Camera.h"
#include "engine/render/Environment.h"
#include "engine/render/Renderer.h"

BIND(DisplayRenderTexture, baseFov, bgGo, modelParent, currentcamera)

static constexpr float kFromAbove = 20;  // degrees
static constexpr float kInView = 0.76f;  // share of a wide model that has to be visible

void DisplayRenderTexture::OnCreate() { orginPos = currentcamera->Owner().LocalPosition(); }

void DisplayRenderTexture::DisplayModel(const std::string& modelName, const std::string& modelPath, int modelSize) {
    DestroyModel();
    const auto model = AssetManager::Instance()->LoadPrefab(modelName, modelPath);
    if (!model) return;
    modelGo = model->Instantiate(modelParent);
    currentcamera->fieldOfView = baseFov * static_cast<float>(std::max(modelSize, 2)) / 2;
    currentcamera->SetEnabled(true);
    if (bgGo) bgGo->SetActive(true);
    FrameModel();
    // Switches off the scene's fog, which would make the model pale.
    if (AppState::GetGameMode() == GameMode::City) hadFog_ = std::exchange(Environment::Current().hasFog, false);
}

void DisplayRenderTexture::ChangeLayerForObject(int layerIndex) { modelGo->SetLayer(layerIndex, true); }

// Moves the camera to where the model fills its view, a little from above. The ground on which most models stand may
// end beyond the edges.
void DisplayRenderTexture::FrameModel() {
    const auto renderers = modelGo->GetComponentsInChildren<Renderer>();
    if (renderers.empty()) return;
    Mesh::Box all = renderers.front()->Bounds();
    for (const auto& renderer : renderers) {
        all.Grow(renderer->Bounds().min);
        all.Grow(renderer->Bounds().max);
    }
    const Vector3 center = Owner().PointToLocal(all.Center()), half = (all.max - all.min) / 2.0f;
    const float height = half.y + half.z * std::sin(kFromAbove * kDegrees);
    const float distance =
        half.z + std::max(half.x * kInView, height) / std::tan(currentcamera->fieldOfView * kDegrees / 2);
    SceneObject& camera = currentcamera->Owner();
    camera.SetLocalAngles({kFromAbove, 0, 0});
    camera.SetLocalPosition(center - camera.LocalRotation() * Vector3(0, 0, distance));
}

void DisplayRenderTexture::ResetModelCamera(Vector3 position, float fieldOfView) {
    currentcamera->Owner().SetLocalPosition(position);
    currentcamera->Owner().SetLocalAngles(Vector3(0));
    currentcamera->fieldOfView = fieldOfView;
}

void DisplayRenderTexture::DestroyModel() {
    if (std::exchange(hadFog_, false)) Environment::Current().hasFog = true;
    if (modelGo) modelGo->DestroyNow();
    if (bgGo) bgGo->SetActive(false);
    currentcamera->SetEnabled(false);  // without a model, the camera has nothing to draw
    currentcamera->Owner().SetLocalPosition(orginPos);
}
