#pragma once
#include "city/buildings/BuildingInfoModel.h"
#include "gds/BuildingStatus.h"
#include "gds/ItemSource.h"
#include "gds/UnlockTable.h"

// What can be done with a building of the city: which buttons the ring around it has, and what each of them does.
class BlockButtonModel : public BaseModel {
public:
    using Button = Ref<Ovren::GDS::BuildingStatus>;
    // Those that the type has in this state, in the order in which they are shown.
    std::vector<Button> GetBuildButtonForType(int buildType, BuildStatusType status, int blockId) const;
    // What the button does with the block; nothing when nobody has said it.
    std::function<void()> GetClickBuildButtonList(int buttonId, int blockId) const;

    // The parts of the game that a button or a kind of job belongs to say what happens.
    static void SetAction(int buttonId, std::function<void(int blockId)> action);
    static void SetInstantFinish(JobType type, std::function<void(int blockId)> finish);

    // What stands on the block, or is being built there.
    static Ref<Ovren::GDS::BuildingLevel> GetBuildingOn(int blockId);

    static void OpenOrigionUi(int itemId);  // tells where it comes from
    // The way to there. When it is not open to this player yet, `open` tells him why; it may be nothing.
    struct ItemLink {
        bool isUsable = true;
        std::function<void()> open;
    };
    static ItemLink OpenItemSource(const Ovren::GDS::ItemSource& source);

    // ---- Areas of the plain that the player opens one by one

    using Area = Ref<Ovren::GDS::UnlockTable>;
    static Area GetUnlockTableDataForBlockId(int blockId);
    int GetLockedLandBlockIdBy(int shipLevel) const;  // a block of the next one that may be opened; -1: none

    void InitAddServerMsgHandler() override {}
};
