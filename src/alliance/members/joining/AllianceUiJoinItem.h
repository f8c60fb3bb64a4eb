#pragma once
#include "alliance/members/AllianceCard.h"
#include "alliance/members/AllianceModel.h"
#include "ui/widgets/BaseItemDataCanSelect.h"

// An alliance in a list. A tap opens its window, and marks it until the player is back.
class AllianceRow : public BaseItemDataCanSelect, public AllianceCard {
public:
    void ChangeData(int index, const Value& item) override;  // a Ref<Msg::AllianceInfo>
    void OnClick() override;
    virtual void OpenInfoUi();

protected:
    AllianceModel::Alliance info;

private:
    BOUND(AllianceRow)
};

// With the button by which a player without one gets into it.
class AllianceUiJoinItem : public AllianceRow {
public:
    void ChangeData(int index, const Value& item) override;
    void JoinInAlliance();
    void ApplyJoinAlliance();
    void CanceApplying();
    static void EnterAlliance();  // its window takes the list's place

private:
    BOUND(AllianceUiJoinItem)
    void SetButtonState();

    Handle<SceneObject> ApplyNow, Apply, Applying;  // one of these buttons is shown
};

// As members of another one see it.
class AllianceCheckOtherAllianceItem : public AllianceRow {
public:
    void OpenInfoUi() override;  // as it is now

private:
    BOUND(AllianceCheckOtherAllianceItem)
};
