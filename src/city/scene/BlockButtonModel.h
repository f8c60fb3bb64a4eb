#pragma once
#include "city/buildings/BuildingInfoModel.h"
#include "gds/BuildingStatus.h"
#include "gds/ItemSource.h"
#include "gds/UnlockTable.h"

// Knows which buttons the ring around a building has, and what each of them does.
class BlockButtonModel : public BaseModel {
public:
    using Action = std::function<void()>;
    using Button = Ref<Ovren::GDS::BuildingStatus>;
    // Returns the ring's buttons for this type of building in this state, in display order.
    std::vector<Button> GetBuildButtonForType(int buildType, BuildStatusType status, int blockId) const;
    // Returns the button's action for the block, or nothing if the button is unknown.
    Action GetClickBuildButtonList(int buttonId, int blockId) const;

    // Each of these functions returns the action of a button (BlockButtonModelActions.cpp).
    static Action OpenDetailUI(int blockId);
    static Action OpenUpgradeUI(int blockId);
    static Action ItemSpeedup(int blockId);
    static Action MoneySpeedup(int blockId);
    static Action OpenBaseInfo(int blockId);
    static Action OpenBuffInfoUI(int blockId);
    static Action OpenDefenseUI(int blockId);
    static Action OpenGuardHeroUI(int blockId);
    static Action OpenResearchUI(int blockId);
    static Action OpenAlertUI(int blockId);
    static Action GuardTroop();
    static Action AllianceWar();
    static Action OpenTreatmentUI(int blockId);
    static Action OpenRecruitUI(int blockId);
    static Action OpenPromotionUI();
    static Action OpenSignInUI(int blockId);
    static Action OpenMonthlyCardUI();
    static Action OpenNoticeUI();
    static Action OpenHeroRecruitUI();
    static Action OpenHeroAppointUI();
    static Action OpenHeroExploreUI();
    static Action OpenTroopAllUI();
    static Action OpenActivityUI_Weal();
    static Action OpenPaintingUI();
    static Action OpenTitan();
    static Action OpenTitanEquipment();
    static Action OpenShipGrowthtUI();
    static Action OpenServerMilestone();

    // Returns the building that stands on the block or is being built there.
    static Ref<Ovren::GDS::BuildingLevel> GetBuildingOn(int blockId);

    // ---- Where items come from

    static void OpenOrigionUi(const Values& parameters);  // opens the list of an item's sources; takes [id of the item]
    // Sets the action that leads to the source of an item. If the player can't use the source yet, returns false and
    // sets an action that gives the reason.
    static bool OpenItemSource(const Ovren::GDS::ItemSource& source, Action& action);
    static Action OpenQuickFindUi();
    static Action OpenExpeditionUi(int source, bool isUsable);
    static Action OpenTaskUi(int source);
    static Action OpenGacha(int source);
    static Action OpenShop(int source);
    static Action OpenAllianceShop(int source, bool isUsable);

    // ---- Areas of the plain that the player opens one by one

    using Area = Ref<Ovren::GDS::UnlockTable>;
    static Area GetUnlockTableDataForBlockId(int blockId);
    // Returns the last area in UnlockTable that a main ship of this level unlocks.
    static Area GetLandBlockCondition(int shipLevel);
    // Returns a block of the next area that the player may open; -1 if there is none.
    int GetLockedLandBlockIdBy(int shipLevel) const;
    static int GetLevelOfNextLand(int shipLevel);  // the ship level that unlocks the next area; 0 if there are no more
};
