#pragma once
#include "city/buildings/BuildingInfoModel.h"
#include "gds/BuildingStatus.h"
#include "gds/ItemSource.h"
#include "gds/UnlockTable.h"

// What can be done with a building of the city: which buttons the ring around it has, and what each of them does.
class BlockButtonModel : public BaseModel {
public:
    using Action = std::function<void()>;
    using Button = Ref<Ovren::GDS::BuildingStatus>;
    // Those that the type has in this state, in the order in which they are shown.
    std::vector<Button> GetBuildButtonForType(int buildType, BuildStatusType status, int blockId) const;
    // What the button does with the block; nothing for an unknown one.
    Action GetClickBuildButtonList(int buttonId, int blockId) const;

    // Each of these makes the action of a button. (BlockButtonModelActions.cpp)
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

    // What stands on the block, or is being built there.
    static Ref<Ovren::GDS::BuildingLevel> GetBuildingOn(int blockId);

    // ---- Where items come from

    static void OpenOrigionUi(const Values& parameters);  // [item]
    // The way there. When it is not open to this player yet, the result is false and the action tells him why.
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
    static Area GetLandBlockCondition(int shipLevel);  // the last one that this level opens
    int GetLockedLandBlockIdBy(int shipLevel) const;   // a block of the next one that may be opened; -1: none
    static int GetLevelOfNextLand(int shipLevel);      // the ship's, that brings one; 0: there is no more

    void InitAddServerMsgHandler() override {}
};
