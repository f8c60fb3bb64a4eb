#pragma once

// Describes what the player is placing on the map: the player's city, or a building of the alliance.
struct CityEditorHelper {
    static constexpr int kOwnCity = -1;

    void SetBaseType(Ref<Msg::WPoint> startPoint, int typeSize, int typeId) {
        StartPoint = std::move(startPoint);
        TypeSize = typeSize;
        TypeId = typeId;
    }
    void SetCallBack(Delegate<bool(int key)> createEnable, Delegate<void(int x, int y)> create) {
        AbleCreate = std::move(createEnable);
        OnCreate = std::move(create);
    }
    void SetCostType(int type, int count) {
        CostType = type;
        CostCount = count;
    }

    Ref<Msg::WPoint> StartPoint;
    int TypeId = 0;    // id in the table LeagueBuilding, or kOwnCity
    int TypeSize = 0;  // width of the city or building in tiles
    int CostType = 0, CostCount = 0;
    Delegate<bool(int key)> AbleCreate;     // returns whether the city or building may stand on that tile
    Delegate<void(int x, int y)> OnCreate;  // called when the player has confirmed the place
};
