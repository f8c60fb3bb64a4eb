#pragma once
#include "ui/windows/ModelViewer.h"

namespace engine {
class Camera;
}

// Shows a model in front of its own camera, far from the scene. Windows show the camera's picture: the texture
// Model/ModelView.
class DisplayRenderTexture : public Component, public ITextureModelViewer {
public:
    Handle<SceneObject> GetModelObject() const override { return modelGo; }
    void DisplayModel(const std::string& modelName, const std::string& modelPath, int modelSize) override;
    void ResetModelCamera(Vector3 position, float fieldOfView) override;
    void DestroyModel() override;
    void ChangeLayerForObject(int layerIndex);

    void OnCreate() override;

private:
    BOUND(DisplayRenderTexture)
    void FrameModel();

    float baseFov = 15;  // degrees; the camera's field of view for models up to size 2, wider for larger ones
    Handle<SceneObject> bgGo, modelParent, modelGo;
    Handle<Camera> currentcamera;
    bool hadFog_ = false;
    Vector3 orginPos{0};  // position of the camera in the scene's XML, to which it returns after each model
};
