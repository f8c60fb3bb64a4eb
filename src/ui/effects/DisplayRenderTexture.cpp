#include "ui/effects/DisplayRenderTexture.h"

#include "content/AssetManager.h"
#include "core/AppState.h"
#include "engine/content/Template.h"
#include "engine/render/Camera.h"
#include "engine/render/Environment.h"
#include "engine/render/Renderer.h"

BIND(DisplayRenderTexture, baseFov, bgGo, modelParent, currentcamera)

void DisplayRenderTexture::OnCreate() { orginPos = currentcamera->Owner().LocalPosition(); }

void DisplayRenderTexture::DisplayModel(const std::string& modelName, const std::string& modelPath, int modelSize) {
    DestroyModel();
    const auto model = AssetManager::Instance()->LoadPrefab(modelName, modelPath);
    if (!model) return;
    modelGo = model->Instantiate(modelParent);
    currentcamera->fieldOfView = baseFov * static_cast<float>(std::max(modelSize, 2)) / 2;
    currentcamera->SetEnabled(true);
    if (bgGo) bgGo->SetActive(true);
    StepBack();
    // Switches off the scene's fog, which would make the model pale.
    if (AppState::GetGameMode() == GameMode::City) hadFog_ = std::exchange(Environment::Current().hasFog, false);
}

void DisplayRenderTexture::ChangeLayerForObject(int layerIndex) { modelGo->SetLayer(layerIndex, true); }

// Moves the camera back until it sees the whole model.
void DisplayRenderTexture::StepBack() {
    const auto renderers = modelGo->GetComponentsInChildren<Renderer>();
    if (renderers.empty()) return;
    Mesh::Box all = renderers.front()->Bounds();
    for (const auto& renderer : renderers) {
        all.Grow(renderer->Bounds().min);
        all.Grow(renderer->Bounds().max);
    }
    const Vector3 center = Owner().PointToLocal(all.Center());
    const float distance = glm::length(all.max - all.min) / 2 / std::sin(currentcamera->fieldOfView * kDegrees / 2);
    currentcamera->Owner().SetLocalPosition({center.x, center.y, std::min(orginPos.z, center.z - distance)});
}

void DisplayRenderTexture::ResetModelCamera(Vector3 position, float fieldOfView) {
    currentcamera->Owner().SetLocalPosition(position);
    currentcamera->fieldOfView = fieldOfView;
}

void DisplayRenderTexture::DestroyModel() {
    if (std::exchange(hadFog_, false)) Environment::Current().hasFog = true;
    if (modelGo) modelGo->DestroyNow();
    if (bgGo) bgGo->SetActive(false);
    currentcamera->SetEnabled(false);  // without a model, the camera has nothing to draw
    currentcamera->Owner().SetLocalPosition(orginPos);
}
