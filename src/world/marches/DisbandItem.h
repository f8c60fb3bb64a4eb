#pragma once
#include "gds/ItemNew.h"

// What the leader of a rally pays for calling it off.
class DisbandItem {
public:
    static std::optional<DisbandItem> Find();  // nothing when the tables lack it

    bool IsHeld() const;
    std::optional<int> Price() const;  // nothing when the shop does not sell it
    void AskToUse(Delegate<void()> confirmed) const;
    std::string BuyQuestion() const;

private:
    explicit DisbandItem(Ref<Ovren::GDS::ItemNew> row) : row_(std::move(row)) {}
    Ref<Ovren::GDS::ItemNew> row_;
};
