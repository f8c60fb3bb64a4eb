#pragma once
#include "gds/BuildingLevel.h"

// What the models of the city ask of the scene that shows it. There is none while the player is elsewhere.
class CityScene {
public:
    static CityScene* Current() { return current_; }

    using BuildingRow = Ref<Ovren::GDS::BuildingLevel>;
    enum class Look { Standing, JustFinished };

    virtual void CreateBuilding(int blockId, const BuildingRow& row, Look look = Look::Standing) = 0;
    virtual bool HasLand(int blockId) const = 0;      // the scene has a place for the block
    virtual bool HasBuilding(int blockId) const = 0;  // and a building stands there
    virtual bool IsLandLocked(int blockId) const = 0;
    virtual bool IsCanUpgradeNow(int blockId) const = 0;
    virtual void RefreshUpgradeMark(int blockId) = 0;
    virtual bool IsCollectByBlockId(int blockId) const = 0;
    virtual void PlayResourceCollectAnimation(int blockId, int amount) = 0;
    virtual void UpdateLockBlockStatus() = 0;    // the main ship's level has changed what is open
    virtual void ShowLockIcon(int blockId) = 0;  // asks the building whether its type is still locked
    virtual void RemoveLockIcon(int blockId) = 0;
    virtual void RefreshPopHint() = 0;

protected:
    virtual ~CityScene() {
        if (current_ == this) current_ = nullptr;
    }
    void BecomeCurrent() { current_ = this; }

private:
    static inline CityScene* current_ = nullptr;
};
