/*
 * Copies the two bound lightmap values to the renderer of the same object once, when the object
 * starts.
 */
#include "content/PrefabLightmapData.h"

#include "engine/content/DataAsset.h"
#include "engine/render/Renderer.h"

BIND(PrefabLightmapData, lightmapIndex, lightmapOffsetScale)
BIND(LightmapAssetData::LightmapData, ObjectName, LightmapIndex, LightmapOffset)
BIND(LightmapAssetData, datas)

static const bool known = TeachData<LightmapAssetData>("list of lightmaps");

void PrefabLightmapData::OnStart() {
    const auto renderer = GetComponent<Renderer>();
    // Without a Renderer there is nothing to light, so the values stay unused.
    if (!renderer) return;
    renderer->lightmap = lightmapIndex;
    renderer->lightmapPlace = lightmapOffsetScale;
}
