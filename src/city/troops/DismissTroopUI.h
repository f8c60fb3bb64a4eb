#pragma once
#include "city/troops/TroopModel.h"
#include "ui/windows/BaseUI.h"

class AmountChooser;
class TroopUnit;

enum class DissolveType : int32_t { DissolveWoundedSoldier = 0, DissolveTroop = 1 };

// Dismisses soldiers for good: some of those at home, or some of the wounded.
class DismissTroopUI : public BaseUI {
public:
    // [Ref<TreatmentSoldier> for the wounded, or the kind of soldiers; DissolveType]
    void InitUIData(const Values& parameters) override;
    void ClickDismiss();

private:
    BOUND(DismissTroopUI)
    void DismissSoldiers();  // wounded ones
    void DissolveSolider();
    void close();
    void FollowCount();
    int GetCount() const;
    void ShowCount();

    Handle<TroopUnit> unit;
    Handle<AmountChooser> amount;

    DissolveType type = DissolveType::DissolveTroop;
    int armyId = 0;
};
