/*
 * Shows one model at a time before a camera of its own. DisplayModel clears the stage first, so
 * after a failed load it is empty and the camera is off. DestroyModel puts the camera back where
 * OnCreate found it, so ResetModelCamera has to follow DisplayModel to have an effect.
 */
#include "ui/DisplayRenderTexture.h"

#include "content/AssetManager.h"
#include "engine/content/Template.h"
#include "engine/render/Camera.h"

BIND(DisplayRenderTexture, baseFov, bgGo, modelParent, currentcamera)

void DisplayRenderTexture::OnCreate() { orginPos = currentcamera->Owner().LocalPosition(); }

void DisplayRenderTexture::DisplayModel(const std::string& modelName, const std::string& modelPath, int modelSize) {
    DestroyModel();
    const auto model = AssetManager::Instance()->LoadPrefab(modelName, modelPath);
    if (!model) return;
    modelGo = model->Instantiate(modelParent);
    // Sizes up to 2 keep baseFov; size 4 doubles it.
    currentcamera->fieldOfView = baseFov * static_cast<float>(std::max(modelSize, 2)) / 2;
    currentcamera->SetEnabled(true);
    if (bgGo) bgGo->SetActive(true);
}

void DisplayRenderTexture::ResetModelCamera(Vector3 position, float fieldOfView) {
    currentcamera->Owner().SetLocalPosition(position);
    currentcamera->fieldOfView = fieldOfView;
}

void DisplayRenderTexture::DestroyModel() {
    if (modelGo) modelGo->DestroyNow();
    if (bgGo) bgGo->SetActive(false);
    currentcamera->SetEnabled(false);  // nothing to draw
    currentcamera->Owner().SetLocalPosition(orginPos);
}
