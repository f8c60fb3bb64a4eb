#pragma once
#include "core/OvrenUtils.h"
#include "gds/ItemNew.h"

// The item that the leader of a rally pays to disband it.
class DisbandItem {
public:
    static std::optional<DisbandItem> Find();  // nothing when the tables lack it

    void AskToUse(OvrenUtils::Action disband) const;  // asks the player to use the item, and to buy one if needed

private:
    explicit DisbandItem(Ref<Ovren::GDS::ItemNew> row) : row_(std::move(row)) {}
    Ref<Ovren::GDS::ItemNew> row_;
};
