#pragma once
#include "city/troops/TroopModel.h"
#include "ui/windows/BaseUI.h"

class AmountChooser;
class TroopUnit;

enum class DissolveType : int32_t { DissolveWoundedSoldier = 0, DissolveTroop = 1 };

// The window in which the player dismisses soldiers for good, either at home or wounded ones.
class DismissTroopUI : public BaseUI {
public:
    // `parameters`: [id of the kind of soldiers at home, or Ref<TreatmentSoldier> for wounded ones; DissolveType]
    void InitUIData(const Values& parameters) override;
    void ClickDismiss();

private:
    BOUND(DismissTroopUI)
    void DismissSoldiers();  // dismisses the chosen number of wounded soldiers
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
