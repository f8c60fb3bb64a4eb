#include "ui/effects/MaterialAdaptation.h"

#include "content/AssetManager.h"
#include "content/QualityManager.h"
#include "core/OvrenDebug.h"
#include "engine/data/Regex.h"
#include "engine/render/Renderer.h"

BIND(MaterialAdaptation, DefaultMaterialPath)

// Hides the renderer, and returns the names of the materials to try, the best first.
std::vector<std::string> MaterialAdaptation::BeginLoading() {
    if (DefaultMaterialPath.empty()) {
        OvrenDebug::LogError(Name() + "  MaterialPath is Null!");
        return {};
    }
    if (const auto renderer = GetComponent<Renderer>()) renderer->SetEnabled(false);
    static const Regex ofProject(R"(Assets/OriginAssetsBundle/|\.mat)");
    const std::string base = ofProject.Replace(DefaultMaterialPath, "");
    return {QualityManager::GetMaterialName(base), base + "_low", base};
}

void MaterialAdaptation::Show(const Ref<Material>& material) {
    const auto renderer = GetComponent<Renderer>();
    if (!renderer) return;
    renderer->SetMaterial(material);
    renderer->SetEnabled(true);
}

void MaterialAdaptation::LoadMaterial() {
    const std::vector<std::string> names = BeginLoading();
    for (const std::string& name : names)
        if (const auto material = AssetManager::Instance()->LoadMaterial(name)) return Show(material);
    if (!names.empty()) OvrenDebug::LogError("there is no material " + names.back());
}

void MaterialAdaptation::LoadMaterialAsync() { AskFor(BeginLoading()); }

void MaterialAdaptation::AskFor(std::vector<std::string> names) {
    if (names.empty()) return;
    const auto take = [this, names](Ref<Material> material) {
        material ? Show(material) : AskFor({names.begin() + 1, names.end()});
    };
    AssetManager::Instance()->LoadMaterialAsync({this, take}, names.front());
}

Routine MaterialAdaptation::checkMatNull() {
    co_await Seconds(0.02);
    const auto renderer = GetComponent<Renderer>();
    if (!renderer || renderer->GetMaterial()) co_return;
    OvrenDebug::LogError(Name() + " has no material");
    LoadMaterial();
}
