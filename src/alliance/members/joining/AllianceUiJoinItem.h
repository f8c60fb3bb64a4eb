#pragma once
#include "alliance/members/AllianceCard.h"
#include "alliance/members/AllianceModel.h"
#include "ui/widgets/BaseItemDataCanSelect.h"

// A list row that shows an alliance. A tap opens the alliance's window, and marks the row until the player returns to
// the list.
class AllianceRow : public BaseItemDataCanSelect, public AllianceCard {
public:
    void ChangeData(int index, const Value& item) override;  // shows `item`, a Ref<Msg::AllianceInfo>
    void OnClick() override;
    virtual void OpenInfoUi();

protected:
    AllianceModel::Alliance info;

private:
    BOUND(AllianceRow)
};

// A row that shows an alliance to players without one, with the button to join or to apply.
class AllianceUiJoinItem : public AllianceRow {
public:
    void ChangeData(int index, const Value& item) override;
    void JoinInAlliance();
    void ApplyJoinAlliance();
    void CanceApplying();
    static void EnterAlliance();  // replaces the list of alliances by the window of the player's new alliance

private:
    BOUND(AllianceUiJoinItem)
    void SetButtonState();

    // Buttons to join at once, to apply, and to cancel the application; at most one is shown.
    Handle<SceneObject> ApplyNow, Apply, Applying;
};

// A row that shows an alliance to a player who is already a member of one. It has no button to join.
class AllianceCheckOtherAllianceItem : public AllianceRow {
public:
    void OpenInfoUi() override;  // fetches the alliance's current record before its window opens

private:
    BOUND(AllianceCheckOtherAllianceItem)
};
