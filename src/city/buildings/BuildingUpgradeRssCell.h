#pragma once
#include "gds/BuildingLevel.h"
#include "ui/widgets/BaseItemData.h"

struct JobOperation;
namespace engine {
class Sprite;
class Button;
class Image;
class Text;
}  // namespace engine

// A part of what a level of a building costs.
struct UpgradeCost {
    int resType = 0;  // a resource, or an item
    int64_t needResCount = 0;
    bool isPaid = false;  // nothing of it can be missing any more

    bool IsItem() const;
    int64_t GetHeld() const;
    bool IsEnough() const { return isPaid || GetHeld() >= needResCount; }
    int GetPriceOfRest() const;  // in diamonds, of what is missing
    Ref<Sprite> GetSprite() const;

    static int PriceOfItem(int id);
    static int PriceOfRest(const std::vector<UpgradeCost>& costs);
    // What the bag can make up for need not be bought: it is offered there. False: nothing missing can be.
    static bool OfferFromBag(const std::vector<UpgradeCost>& costs);
    static std::string AsMissing(const std::string& text);  // red
    static std::vector<UpgradeCost> Of(const std::vector<int64_t>& resources);
    static std::vector<UpgradeCost> Of(const Ovren::GDS::BuildingLevel& row);
};

// Shows such a part, red when the player has too little; a tap then leads to more of it. Or it shows the work of
// builders, and tells its list when that is over. A template may have only one of these two faces.
class BuildingUpgradeRssCell : public BaseItemData {
public:
    void ChangeData(int index, const Value& item) override;  // an UpgradeCost or a JobOperation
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
