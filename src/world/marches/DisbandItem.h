#pragma once
#include "core/OvrenUtils.h"
#include "gds/ItemNew.h"

// What the leader of a rally pays for calling it off.
class DisbandItem {
public:
    static std::optional<DisbandItem> Find();  // nothing when the tables lack it

    void AskToUse(OvrenUtils::Action disband) const;  // and to buy one, if he lacks it

private:
    explicit DisbandItem(Ref<Ovren::GDS::ItemNew> row) : row_(std::move(row)) {}
    Ref<Ovren::GDS::ItemNew> row_;
};
