/*
 * Changes the look of a figure's skinned parts in three ways. FigureLook adds a material to the
 * list of each part, and Hologram uses this with a copy of its own, whose `_Alpha` it counts down.
 * Shade scales the colours of the parts, while Disguise swaps their materials. The last two
 * remember parts between calls, so they check each handle before they use it.
 */
#include "battle/field/looks/FigureLook.h"

#include "content/AssetManager.h"
#include "engine/render/MeshRenderer.h"

void FigureLook::PutOn(const SceneObject& figure, const Ref<Material>& material) {
    for (const auto& part : figure.GetComponentsInChildren<SkinnedMeshRenderer>(true)) {
        if (!part->castsShadow) continue;  // nobody would see the material on details such as eyes
        // A part without materials first gets an empty one, so that its usual look stays visible below `material`.
        if (part->Materials().empty()) part->AddMaterial(nullptr);
        part->AddMaterial(material);
    }
}

void FigureLook::TakeOff(const SceneObject& figure, const Ref<Material>& material) {
    for (const auto& part : figure.GetComponentsInChildren<SkinnedMeshRenderer>(true)) {
        auto materials = part->Materials();
        // The caller must pass the same material that it gave to PutOn. An empty one that PutOn
        // put below it stays, so the next PutOn adds no second one.
        std::erase(materials, material);
        part->SetMaterials(std::move(materials));
    }
}

Ref<Material> FigureLook::Load(std::string_view name) {
    const auto material = AssetManager::Instance()->LoadMaterial(name, AssetManager::Art_EffectMaterial_Path);
    // Hologram changes `_Alpha` on its copy, so each figure fades on its own.
    return material ? material->Copy() : nullptr;
}

void Hologram::Show(const SceneObject& figure) {
    // A hologram that has faded to 0 still counts as shown: End must come before the next Show.
    if (holoMat || !(holoMat = FigureLook::Load("ef_Mat_Hologram"))) return;
    holoMat->values.Set("_Alpha", 1.f);
    FigureLook::PutOn(figure, holoMat);
}

bool Hologram::Fade() {
    const float alpha = holoMat ? holoMat->values.Get<float>("_Alpha") : 0;
    if (alpha > 0) holoMat->values.Set("_Alpha", std::max(alpha - Clock::DeltaTime(), 0.f));
    // This is the value from before the step, so the frame that reaches 0 still returns true, and
    // the next one returns false.
    return alpha > 0;
}

void Hologram::End(const SceneObject& figure) {
    if (holoMat) FigureLook::TakeOff(figure, std::exchange(holoMat, nullptr));
}

void Shade::Set(const SceneObject& figure, float brightness) {
    // The colours are recorded once, before the first change, so calls don't add up: a brightness
    // of 0.5 set twice stays 0.5 and doesn't become 0.25.
    if (parts_.empty())
        for (const auto& part : figure.GetComponentsInChildren<SkinnedMeshRenderer>(true))
            parts_.emplace_back(part, part->color);
    for (const auto& [part, color] : parts_)
        if (part) part->color = Color(color.r * brightness, color.g * brightness, color.b * brightness, color.a);
}

void Disguise::PutOn(const SceneObject& figure, std::string_view material) {
    // All figures share `other`. If a part already has it, another Disguise has hidden this part, and will restore the
    // original material.
    const auto other = AssetManager::Instance()->LoadMaterial(material, AssetManager::Art_EffectMaterial_Path);
    if (!other) return;
    for (const auto& part : figure.GetComponentsInChildren<SkinnedMeshRenderer>(true)) {
        if (part->GetMaterial() == other) continue;
        originMat.emplace_back(part, part->GetMaterial());
        part->SetMaterial(other);
    }
}

void Disguise::TakeOff() {
    // The exchange empties the list, so a second TakeOff restores nothing.
    for (const auto& [part, material] : std::exchange(originMat, {}))
        if (part) Cast<Renderer>(part)->SetMaterial(material);
}
