#pragma once
#include "core/OvrenTimeManager.h"
#include "engine/OrderedMap.h"
#include "msg/building.h"
#include "msg/dataModel.h"
#include "net/BaseModel.h"
#include "rules/QuickUseId.h"
#include "rules/ResourcesType.h"

enum class BuildTipsStatus : int32_t;
namespace Ovren::GDS {
class BuildingLevel;
}
namespace engine {
class Sprite;
}

// The lists that offer the items of a resource, and the pages of the window that shows them.
namespace ResourceDetailsType {
enum : int32_t {
    Fule = QuickUseId::Energy,
    Metal = QuickUseId::Metal,
    Gold = QuickUseId::Adamantium,
    Plasma = QuickUseId::Psychic,
};
}

// One cost as a screen shows it.
struct CostDesc {
    std::string desc;  // red when it is more than the player has
    std::string iconName;
    bool isEnough = true;
    float sliderValue = 0;  // the needed part of what the player has
};

// What the player owns, and what the resource buildings have produced since they were last emptied. Between two
// pushes it goes on by itself, by the server's clock.
class ResourceModel : public BaseModel, public IOvrenTimeListener {
public:
    static constexpr int CheckTime = 40;  // seconds between two looks at the collect bubbles

    void InitAddServerMsgHandler() override;
    void OvrenUpdate(float delta) override;
    Value GetValueForName(const std::string& name) const override;  // "Money", or the number of a resource

    int64_t GetResourceForType(int resourceType) const;
    bool IsEnoughResource(int resourceType, int64_t need) const { return GetResourceForType(resourceType) >= need; }
    int64_t GameResourcesDifferByType(int resourceType, int64_t need) const {
        return GetResourceForType(resourceType) - need;
    }
    float GameResourcesSliderValueByType(int resourceType, float needNumber) const;  // the needed part of what he has
    int64_t GetCurResourceTypeNum(const Ovren::GDS::BuildingLevel& buildingLevel) const;  // of what that produces
    static int64_t GetMaxResourceForType(int /*type*/) { return 0; }                      // no limit is known
    bool IsMaxResourceForType(int type) const {
        return type >= 0 && GetResourceForType(type) >= GetMaxResourceForType(type);
    }
    bool HasResources() const { return !gameResources.empty(); }
    void AddResource(int resourceType, int value);
    void ReduceResourceForType(int resourceType, int64_t value);
    void ReduceResourceForCost(const std::vector<int64_t>& costs);
    void RefundResource(const std::vector<int64_t>& costs, int refundRatio);

    int GameMoney = -1;  // -1: not known yet
    void AddGameMoney(int value);
    void ReduceGameMoney(int value) { AddGameMoney(-value); }
    bool IsEnoughMoney(double cost) const { return cost <= GameMoney; }
    int GameComponents = -1;
    void ChangeGameComponent(int value);
    int GetFule() const { return consumeSpeed; }  // energy that is consumed in an hour

    // ---- Production (ResourceModelProduction.cpp)

    float GetProductionByBlockId(int blockId) const;  // what waits to be collected
    float GetResBuildProductByBlockId(int blockId) const { return GetProductionByBlockId(blockId); }
    void ReduceResBuildProductByBlockId(int blockId, int resVal);
    const OrderedMap<int, float>& GetResProducts() const { return resProducts; }
    int GetBuildTotalResource(int blockId) const;  // in an hour
    int GetMaxProduction(int blockId) const;
    int GetPercentProduction(int blockId, int production) const;  // of what it can hold, at least 1
    // Whether it is worth collecting, in the city. An hourly output of 0 stands for the building's own.
    BuildTipsStatus GetResourceBuildTipsStatus(int blockId, int totalProduction = 0) const;
    std::map<int, int> GetResMaxLeftTime() const;  // seconds until each building is full
    std::array<float, 5> GeResTotalProduct() const;
    int GetMaxResProductionBlockId(const std::vector<int>& resourceTypes) const;
    int GetBlockIdByProductType(int buildType) const;
    void ClickCollect(int blockId);
    void ClickCollectAll();

    // ---- Prices and looks (ResourceModelTexts.cpp)

    static int TransforMoneyForResource(int64_t missing);  // diamonds
    static int TransforQuickUseIdForResource(int resourceType);
    static int TransforResourceId(int resourceType);  // its first row of CollectPoint; 0: it has none
    static int ChangeItemId(int id);                  // the item that stands for a kind of rewards
    static std::string GetMoneyTxt(double cost);
    static bool GetResourceOpenByLev(int resourceType, int playerLevel);
    static std::string GetMainUIResourceIconName(int resourceType);
    static Ref<Sprite> GetResourceSprite(int resourceType);
    static Ref<Sprite> GetResourceSprite(int dropType, int resourceType);
    static std::string GetResourceName(int dropType, int resourceType);
    CostDesc GetCostDescForResources(int64_t cost, int resourceType) const;
    std::vector<CostDesc> GetCostDescForResources(const std::vector<int64_t>& costs) const;
    static int GetCreatResourceValue(int maxValue, int curValue);  // a fill level from 1 to 10

private:
    void ReceiveResources(const Msg::ResourceInfo& info);
    void ReceiveProduction(const Msg::ResourceBuildingInfoList& list);
    void CatchUp();
    void CalConsumeEnergy(int64_t seconds);
    void CalResBuildProduct(int64_t seconds);

    OrderedMap<int, int64_t> gameResources;
    int consumeSpeed = 0;
    double energyConsumeVal = 0;  // less than one unit that is consumed but not yet taken
    OrderedMap<int, float> resProducts;
    int64_t timesCount = 0;    // seconds since the collect bubbles were last looked at
    int64_t countedUntil = 0;  // on the server's clock
};
