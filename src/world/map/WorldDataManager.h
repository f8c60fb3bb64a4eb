#pragma once
#include "core/Singleton.h"
#include "world/marches/MarchSpeedUpData.h"

namespace Ovren::GDS {
class CastleDefense;
class MapArea;
class MapBuildingType;
}  // namespace Ovren::GDS

// The kinds of targets that the player can search the map for.
enum QuickFindType : int32_t {
    QuickFindType_Monster = 0,
    QuickFindType_Boss = 1,
    QuickFindType_R1 = 2,
    QuickFindType_R2 = 3,
    QuickFindType_R3 = 4,
    QuickFindType_R4 = 5,
    QuickFindType_Money = 6,
    QuickFindType_Max = 7,
};

// Looks up table rows for the world map. Holds the state of the map's search, and the march that the speed-up window
// shows.
class WorldDataManager : public Single<WorldDataManager> {
public:
    void Init() override;

    // ---- Rows of the tables; -1 or nothing if there is none
    int GetMapBuildTypeId(int type);  // returns the id of the first row of MapBuildingType for this type of node
    Ref<Ovren::GDS::MapBuildingType> GetMapBuildingTypeByType(int type);
    // Each map size has its own hundred ids in the tables of castles and areas. The next three functions accept an id
    // of any map size, and return the id or the row for the current size.
    int GetMapCastleDefenseID(int id) const;
    Ref<Ovren::GDS::CastleDefense> GetCastleDefense(int id) const;
    Ref<Ovren::GDS::MapArea> GetMapArea(int id) const;
    // Returns the id of the row of MarchingState that describes marches of this type and state.
    int GetMapMarchTypeId(Msg::MarchType marchType, Msg::MarchState marchState, bool isRally);
    // Returns the highest level among the bosses that a single march can attack, for a player who has beaten monsters
    // of level `monsterLev`; at least 1.
    int GetMaxBossSelect(int monsterLev) const;
    Color HexToColor(const std::string& hex);  // returns white for an empty text

    // ---- The search
    QuickFindType LastSelectType = QuickFindType_Monster;
    int MonsterServerLev = 0, BossServerLev = 0;  // highest levels of monsters and bosses on this server
    // Returns the level that the player chose last for this kind of target. If there is none, stores and returns the
    // default.
    int GetQuickFindValue(QuickFindType type, int defaultIndex);
    bool IsQuickFindTypeDefault(QuickFindType type) const;
    void SetQuickFindValue(QuickFindType type, int index);  // does nothing until GetQuickFindValue has been called once
    void InitQuickFind();

    // ---- The march whose speed-up window is open
    MarchSpeedUpData MarchSpeed;
    // Open the window that uses `item` on a march: to speed it up, recall it or disband it. They do nothing if the
    // march is unknown, has arrived or is about to arrive.
    void InitMarchSpeedUp(const std::string& marchId, MarchSpeed_Item item);
    void InitMarchSpeedUp(const std::string& marchId, const Ref<Msg::MarchRecord>& record, MarchSpeed_Item item);
    void InitMarchSpeedUp(const std::string& marchId, MarchSpeed_Item item, int64_t start, int64_t end,
                          Msg::MarchType marchType, Msg::MarchState marchState);
    // UPdateTime, UpdateState and RemoveMarch pass changes of a march to the speed-up window. They do nothing unless
    // the window shows the march `marchId`.
    void UPdateTime(const std::string& marchId, int64_t start, int64_t end, int64_t originEnd);
    void UpdateState(const std::string& marchId, Msg::MarchState marchState);
    void RemoveMarch(const std::string& marchId);
    bool EnableShow() const;
    bool IsMarchSpeedEnable() const { return !MarchSpeed.marchId.empty(); }

private:
    std::unordered_map<int, int> mapBuildingTypeIds, mapMarchTypeIds;
    using QuickFindSerialize = std::array<int, QuickFindType_Max>;  // chosen level of each QuickFindType; 0 means none
    std::optional<QuickFindSerialize> quickFindSerialize;
    std::unordered_map<std::string, Color> HexColorDic;
};
