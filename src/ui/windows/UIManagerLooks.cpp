/*
 * Shows images and buttons as unusable by swapping the material of their graphics; a null material
 * brings back the usual look. The button functions all end in the SceneObject overload, which
 * works on a whole subtree and leaves the interactable flag alone.
 */
#include "content/AssetManager.h"
#include "engine/render/ParticleGraphic.h"
#include "ui/windows/UIManager.h"

void UIManager::SetImageGray(const Handle<Image>& image, bool isGray) {
    image->SetMaterial(isGray ? AssetManager::Instance()->LoadGrayMat() : nullptr);
}

void UIManager::SetImageRed(const Handle<Image>& image, bool isRed) {
    const auto assets = AssetManager::Instance();
    image->SetMaterial(isRed ? assets->LoadMaterial("ImageRed", AssetManager::Material_Path) : nullptr);
}

void UIManager::SetButtonInteractableWithGray(const Handle<Button>& button, bool isGray) {
    // The flag also tells whether the button is gray already: with isGray true and the flag false,
    // the work is skipped.
    if (button->IsInteractable() != isGray) return;
    SetButtonInteractable(button, !isGray);
    button->SetInteractable(!isGray);
}

void UIManager::SetButtonInteractable(const Handle<Button>& button, bool isUsable) {
    SetButtonInteractable(Handle(&button->Owner()), isUsable);
}

void UIManager::SetButtonInteractable(const Handle<SceneObject>& object, bool isUsable) {
    const auto assets = AssetManager::Instance();
    const auto pictures = isUsable ? nullptr : assets->LoadGrayMat();
    const auto letters = isUsable ? nullptr : assets->LoadMaterial("TextGray", AssetManager::Material_Path);
    // Inactive children are included, so that they look right when they appear later. Particle
    // graphics keep their own material.
    for (const auto& graphic : object->GetComponentsInChildren<Graphic>(/*inactiveToo=*/true))
        if (!Cast<ParticleGraphic>(graphic)) graphic->SetMaterial(Cast<Text>(graphic) ? letters : pictures);
}
