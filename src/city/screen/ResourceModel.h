#pragma once
#include "core/OvrenTimeManager.h"
#include "net/BaseModel.h"
#include "rules/QuickUseId.h"
#include "rules/ResourcesType.h"

enum class BuildTipsStatus : int32_t;
namespace Ovren::GDS {
class BuildingLevel;
}

// Ids of the rows of ItemQuickUse that offer the items of a resource, one row for each resource. UseResItemInfoUI uses
// them as the numbers of its pages, too.
namespace ResourceDetailsType {
enum : int32_t {
    Fule = QuickUseId::Energy,
    Metal = QuickUseId::Metal,
    Gold = QuickUseId::Adamantium,
    Plasma = QuickUseId::Psychic,
};
}

// A cost as screens show it.
struct CostDesc {
    std::string desc;  // the cost as a text, in red if the player has less
    std::string iconName;
    bool isEnough = true;
    float sliderValue = 0;  // cost divided by the player's amount; 1 if the player has none
};

// The player's resources, and what the mines have produced since they were last emptied. Between two pushes, the model
// calculates the changes by the server's clock.
class ResourceModel : public BaseModel, public IOvrenTimeListener {
public:
    static constexpr int CheckTime = 40;  // seconds between two updates of the bubbles over the mines

    void InitAddServerMsgHandler() override;
    void OvrenUpdate(float delta) override;
    // Returns the player's diamonds if `name` is "Money". Otherwise `name` is the id of a resource type, and the result
    // is the player's amount of it.
    Value GetValueForName(const std::string& name) const override;

    int64_t GetResourceForType(int resourceType) const;
    bool IsEnoughResource(int resourceType, int64_t need) const { return GetResourceForType(resourceType) >= need; }
    int64_t GameResourcesDifferByType(int resourceType, int64_t need) const {
        return GetResourceForType(resourceType) - need;
    }
    // Returns the needed amount divided by the player's amount, which is above 1 if the player has too little. Returns
    // 1 if the player has none.
    float GameResourcesSliderValueByType(int resourceType, float needNumber) const;
    // Returns the player's amount of the resource that the building produces.
    int64_t GetCurResourceTypeNum(const Ovren::GDS::BuildingLevel& buildingLevel) const;
    static int64_t GetMaxResourceForType(int /*type*/) { return 0; }  // always returns 0, because no limit is known
    bool IsMaxResourceForType(int type) const {
        return type >= 0 && GetResourceForType(type) >= GetMaxResourceForType(type);
    }
    bool HasResources() const { return !gameResources.empty(); }
    void AddResource(int resourceType, int value);
    void ReduceResourceForType(int resourceType, int64_t value);
    void ReduceResourceForCost(const std::vector<int64_t>& costs);
    void RefundResource(const std::vector<int64_t>& costs, int refundRatio);

    int GameMoney = -1;  // diamonds of the player; -1: not known yet
    void AddGameMoney(int value);
    void ReduceGameMoney(int value) { AddGameMoney(-value); }
    bool IsEnoughMoney(double cost) const { return cost <= GameMoney; }
    int GameComponents = -1;
    void ChangeGameComponent(int value);
    int GetFule() const { return consumeSpeed; }  // energy that the army consumes in an hour

    // ---- Production (ResourceModelProduction.cpp)

    float GetProductionByBlockId(int blockId) const;  // amount that can be collected from the mine
    float GetResBuildProductByBlockId(int blockId) const { return GetProductionByBlockId(blockId); }
    void ReduceResBuildProductByBlockId(int blockId, int resVal);
    const OrderedMap<int, float>& GetResProducts() const { return resProducts; }
    int GetBuildTotalResource(int blockId) const;  // hourly output of the building
    int GetMaxProduction(int blockId) const;
    // Returns `production` in per cent of the mine's capacity, at least 1.
    int GetPercentProduction(int blockId, int production) const;
    // Returns CollectResource if the mine's content is worth collecting and the city is open, otherwise None. If
    // `totalProduction` is 0, the mine's own hourly output is used.
    BuildTipsStatus GetResourceBuildTipsStatus(int blockId, int totalProduction = 0) const;
    std::map<int, int> GetResMaxLeftTime() const;  // seconds until each mine is full, by block; full mines are left out
    std::array<float, 5> GeResTotalProduct() const;
    int GetMaxResProductionBlockId(const std::vector<int>& resourceTypes) const;
    int GetBlockIdByProductType(int buildType) const;
    void ClickCollect(int blockId);
    void ClickCollectAll();

    // ---- Prices and looks (ResourceModelTexts.cpp)

    static int TransforMoneyForResource(int64_t missing);  // price of the missing amount in diamonds
    static int TransforQuickUseIdForResource(int resourceType);
    // Returns the id of the resource's lowest deposit on the map, a row of CollectPoint; 0 if there is none.
    static int TransforResourceId(int resourceType);
    // Id of the item that stands for a reward: diamonds for money, otherwise `id` itself.
    static int ChangeItemId(int id);
    static std::string GetMoneyTxt(double cost);
    static bool GetResourceOpenByLev(int resourceType, int playerLevel);
    static std::string GetMainUIResourceIconName(int resourceType);
    static Ref<Sprite> GetResourceSprite(int resourceType);
    static Ref<Sprite> GetResourceSprite(int dropType, int resourceType);
    static std::string GetResourceName(int dropType, int resourceType);
    CostDesc GetCostDescForResources(int64_t cost, int resourceType) const;
    std::vector<CostDesc> GetCostDescForResources(const std::vector<int64_t>& costs) const;
    // Returns how full a store is, from 1 to 10. Returns 0 if there is neither capacity nor content.
    static int GetCreatResourceValue(int maxValue, int curValue);

private:
    void ReceiveResources(const Msg::ResourceInfo& info);
    void ReceiveProduction(const Msg::ResourceBuildingInfoList& list);
    void CatchUp();
    void CalConsumeEnergy(int64_t seconds);
    void CalResBuildProduct(int64_t seconds);

    OrderedMap<int, int64_t> gameResources;
    int consumeSpeed = 0;
    double energyConsumeVal = 0;  // consumed energy below one unit, not yet subtracted
    OrderedMap<int, float> resProducts;
    int64_t timesCount = 0;    // seconds since the bubbles over the mines were last updated
    int64_t countedUntil = 0;  // server time up to which the production is calculated
};
