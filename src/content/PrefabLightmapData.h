#pragma once

// Sets which of the scene's lightmaps lights an object that was loaded into the scene, and which part of that map. No
// template contains this component so far.
class PrefabLightmapData : public Component {
public:
    void OnStart() override;

private:
    BOUND(PrefabLightmapData)
    int32_t lightmapIndex = -1;
    Vector4 lightmapOffsetScale{1, 1, 0, 0};
};

// A list of lightmaps for many objects, by the objects' names. The game can load such a list, but nothing uses it.
class LightmapAssetData : public Asset {
public:
    struct LightmapData {
        std::string ObjectName;
        int32_t LightmapIndex = -1;
        Vector4 LightmapOffset{1, 1, 0, 0};
        BOUND_RECORD(LightmapData)
    };
    std::vector<LightmapData> datas;
    BOUND_RECORD(LightmapAssetData)
};
