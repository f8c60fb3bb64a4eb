#pragma once

// Shows a model inside a window.
class IModelViewer {
public:
    virtual ~IModelViewer() = default;
    virtual Handle<SceneObject> GetModelObject() const = 0;  // returns the shown model; nothing if there is none

    // ---- Reactions to a finger on the model; see RotationModel
    virtual void Turn(const Quaternion& /*rotation*/) {}  // turns the model, and ends the automatic rotation
    virtual void StartRatotion() {}                       // starts the automatic rotation again
    virtual void PlayAnimation() {}                       // lets the model play an animation; called after a tap on it

    // Plays an effect on the model. `fit`: scales the effect to the model's size.
    virtual void PlayEffectOnModel(const Ref<Template>& /*effect*/, bool /*fit*/ = true) {}
    // Shows another picture of Places/ behind the model. If `place` is empty, shows the model's own again.
    virtual void ShowBehind(const std::string& /*place*/) {}
    // Returns the stage on which recruited heroes appear; nothing while it isn't shown.
    virtual Handle<SceneObject> GetSingleModelObject() const { return nullptr; }
};

// Draws a model into a texture that windows use like a picture. Its template is Model/ModelViewRenderTexture.
class ITextureModelViewer : public IModelViewer {
public:
    virtual void DisplayModel(const std::string& modelName, const std::string& modelPath, int size) = 0;
    virtual void ResetModelCamera(Vector3 position, float fieldOfView) = 0;
    virtual void DestroyModel() = 0;
};

// A model that a window places on the stage behind the windows. When the window closes, it removes only its own model:
// the window below may already have placed another one.
class StagedModel {
public:
    void Show(const Value& row);  // shows the model of a hero or a kind of soldiers; `row`: its row in the tables
    void Remove();

private:
    Handle<SceneObject> model_;
};
