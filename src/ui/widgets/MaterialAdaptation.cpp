#include "ui/widgets/MaterialAdaptation.h"

#include "content/AssetManager.h"
#include "content/QualityManager.h"
#include "core/OvrenDebug.h"
#include "engine/render/Renderer.h"

BIND(MaterialAdaptation, DefaultMaterialPath)

void MaterialAdaptation::LoadMaterial() {
    const auto renderer = GetComponent<Renderer>();
    if (DefaultMaterialPath.empty()) return OvrenDebug::LogError(Name() + "  MaterialPath is Null!");
    renderer->SetEnabled(false);
    for (const std::string& name :
         {QualityManager::GetMaterialName(DefaultMaterialPath), DefaultMaterialPath + "_low", DefaultMaterialPath})
        if (const auto material = AssetManager::Instance()->LoadMaterial(name)) {
            renderer->SetMaterial(material);
            return renderer->SetEnabled(true);
        }
    OvrenDebug::LogError("there is no material " + DefaultMaterialPath);
}
