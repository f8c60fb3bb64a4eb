#pragma once
#include "core/OvrenUtils.h"
#include "gds/ItemNew.h"

// The item that the leader of a rally pays to disband it.
class DisbandItem {
public:
    static std::optional<DisbandItem> Find();  // returns nothing if the tables lack the item

    // Asks the player to use the item, or to buy one if there is none, and then calls `disband`.
    void AskToUse(OvrenUtils::Action disband) const;

private:
    explicit DisbandItem(Ref<Ovren::GDS::ItemNew> row) : row_(std::move(row)) {}
    Ref<Ovren::GDS::ItemNew> row_;
};
