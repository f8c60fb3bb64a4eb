#include "content/AssetManager.h"
#include "engine/canvas/Image.h"
#include "engine/controls/Button.h"
#include "engine/render/ParticleGraphic.h"
#include "ui/windows/UIManager.h"

namespace {

void SetLook(Graphic& graphic, const char* material, bool isOn) {
    graphic.SetMaterial(isOn ? AssetManager::Instance()->LoadMaterial(material, AssetManager::Material_Path) : nullptr);
}

}  // namespace

void UIManager::SetImageGray(const Handle<Image>& image, bool isGray) { SetLook(*image, "ImageGray", isGray); }
void UIManager::SetImageRed(const Handle<Image>& image, bool isRed) { SetLook(*image, "ImageRed", isRed); }

void UIManager::SetButtonInteractableWithGray(const Handle<Button>& button, bool isGray) {
    if (button->IsInteractable() != isGray) return;
    button->SetInteractable(!isGray);
    if (const auto face = button->GetComponent<Graphic>()) SetLook(*face, "ImageGray", isGray);
}

void UIManager::SetButtonInteractable(const Handle<Button>& button, bool isUsable) {
    SetButtonInteractable(Handle(&button->Owner()), isUsable);
}

void UIManager::SetButtonInteractable(const Handle<SceneObject>& object, bool isUsable) {
    for (const auto& graphic : object->GetComponentsInChildren<Graphic>())
        if (!Cast<ParticleGraphic>(graphic)) SetLook(*graphic, "ImageGray", !isUsable);
}
