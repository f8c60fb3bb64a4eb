#pragma once
#include <string>

namespace engine {
class Template;
}

// Shows a model inside a window.
class IModelViewer {
public:
    virtual ~IModelViewer() = default;
    virtual Handle<SceneObject> GetModelObject() const = 0;  // nothing while it shows none

    // What a finger on the model does; see RotationModel.
    virtual void Turn(const Quaternion& /*rotation*/) {}  // and it no longer turns by itself
    virtual void StartRatotion() {}                       // until now
    virtual void PlayAnimation() {}                       // a tap

    virtual void PlayEffectOnModel(const Ref<Template>& /*effect*/, bool /*fit*/ = true) {}  // `fit`: to its size
    virtual Handle<SceneObject> GetSingleModelObject() const { return nullptr; }  // the stage of a call for heroes
};

// The same, drawn into a texture that windows use like a picture. Its template is Model/ModelViewRenderTexture.
class ITextureModelViewer : public IModelViewer {
public:
    virtual void DisplayModel(const std::string& modelName, const std::string& modelPath, int size) = 0;
    virtual void ResetModelCamera(Vector3 position, float fieldOfView) = 0;
    virtual void DestroyModel() = 0;
};

// What a window stands on the stage behind the windows. When it leaves, it takes nothing away that another window has
// put there meanwhile: the one below wakes before it is gone.
class StagedModel {
public:
    void Show(const Value& row);  // of a hero or a kind of soldiers
    void Remove();

private:
    Handle<SceneObject> model_;
};
