/*
 * Keeps two model viewers, both created from templates on first use and held in the manager's
 * handles. Models for the first one are requested by messages, and StagedModel remembers which
 * object it got, so that it can later tell its own model from a newer one. The second one is
 * called directly through DisplayWorldModel.
 */
#include "content/AssetManager.h"
#include "core/OvrenEventManager.h"
#include "ui/windows/ModelViewer.h"
#include "ui/windows/UIManager.h"

namespace {

// Creates a viewer. It belongs to the scene and is destroyed with it.
template <class Viewer>
Handle<Viewer> Make(const char* templateName) {
    const auto prefab = AssetManager::Instance()->LoadPrefab(templateName, AssetManager::Model_Path);
    return prefab ? prefab->Instantiate()->GetComponent<Viewer>() : nullptr;
}

}  // namespace

void UIManager::SetDisplayModelObject(Handle<IModelViewer> viewer) { Instance()->mDisplayModel = std::move(viewer); }
Handle<IModelViewer> UIManager::GetDisplayModel() { return Instance()->mDisplayModel; }

Handle<SceneObject> UIManager::GetModelObject() {
    // A reference, so that the new viewer is stored in the manager and the next call finds it.
    auto& viewer = Instance()->mDisplayModel;
    if (!viewer) viewer = Make<IModelViewer>("ModelView");
    return viewer->GetModelObject();
}

void StagedModel::Show(const Value& row) {
    UIManager::GetModelObject();  // creates the viewer if the scene has none
    OvrenEventManager::SendMessage(EventName::Display_Model, row);
    model_ = UIManager::GetModelObject();
}

void StagedModel::Remove() {
    const auto viewer = UIManager::Instance() ? UIManager::GetDisplayModel() : nullptr;
    // If the viewer has switched to another model since Show, the message isn't sent, and that
    // model stays.
    if (viewer && viewer->GetModelObject() == model_) OvrenEventManager::SendMessage(EventName::Destory_Model);
}

bool UIManager::InitRenderTexture() {
    Instance()->DisplayWorldModel = Make<ITextureModelViewer>("ModelViewRenderTexture");
    return bool(Instance()->DisplayWorldModel);
}

void UIManager::ShowWorldModel(const std::string& modelName, const std::string& modelPath, int size) {
    // InitRenderTexture assigns the field that this reference names, so viewer is the new one
    // after it succeeds. A copy of the handle would still be null here.
    const auto& viewer = Instance()->DisplayWorldModel;
    if (viewer || InitRenderTexture()) viewer->DisplayModel(modelName, modelPath, size);
}

void UIManager::ResetModelCamera(float x, float y, float z, float fov) {
    const auto& viewer = Instance()->DisplayWorldModel;
    // With a field of view of 1 or less, the position is ignored too.
    if (viewer && fov > 1) viewer->ResetModelCamera({x, y, z}, fov);
}

void UIManager::DestroyWorldModel() {
    if (!Instance()) return;  // at the end of the game, windows are destroyed after their manager
    if (const auto& viewer = Instance()->DisplayWorldModel) viewer->DestroyModel();
}

Handle<SceneObject> UIManager::GetWorldModelObject() {
    const auto& viewer = Instance()->DisplayWorldModel;
    return viewer ? viewer->GetModelObject() : nullptr;
}
