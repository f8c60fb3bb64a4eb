#pragma once
#include "gds/BuildingLevel.h"
#include "ui/widgets/BaseItemData.h"

struct JobOperation;

// A resource or an item that an upgrade costs.
struct UpgradeCost {
    int resType = 0;  // type of the resource, or id of the item
    int64_t needResCount = 0;
    bool isPaid = false;  // whether the cost is already paid, so that nothing can be missing

    bool IsItem() const;
    int64_t GetHeld() const;
    bool IsEnough() const { return isPaid || GetHeld() >= needResCount; }
    int GetPriceOfRest() const;  // price in diamonds of the missing amount
    Ref<Sprite> GetSprite() const;

    static int PriceOfItem(int id);
    static int PriceOfRest(const std::vector<UpgradeCost>& costs);
    static std::string AsMissing(const std::string& text);  // returns the text in red
    static std::vector<UpgradeCost> Of(const std::vector<int64_t>& resources);
    static std::vector<UpgradeCost> Of(const Ovren::GDS::BuildingLevel& row);
};

// Shows an UpgradeCost, in red if the player has too little. A tap on a missing resource (not on a missing item) then
// leads to ways to get more. The cell can also show a running job, and notifies its list when the job ends. Some XML
// files only have the elements for one of the two.
class BuildingUpgradeRssCell : public BaseItemData {
public:
    void ChangeData(int index, const Value& item) override;  // shows `item`, an UpgradeCost or a Ref<JobOperation>
    void ClickNotEnough();
    void ClickSpeedUp();
    void OnDisable() override { CancelAllCalls(); }

protected:
    virtual void ShowJobName();
    virtual std::string TimeLeftText(int seconds) const;

    Handle<Image> icon;
    Handle<Text> jobBuildingName;
    Ref<JobOperation> job;

private:
    BOUND(BuildingUpgradeRssCell)
    void ShowCost();
    void CalTime();

    Handle<SceneObject> resourceNode, jobListNode, enoughNode;
    Handle<Text> jobTimeTxt, needCount;
    Handle<SceneObject> notEnoughGo;
    Handle<Button> notEnoughBtn;
    UpgradeCost cost_;
};
