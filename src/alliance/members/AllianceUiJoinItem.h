#pragma once
#include "alliance/members/AllianceModel.h"
#include "ui/widgets/BaseItemData.h"

class AllianceLogoImageGroup;
namespace engine {
class Text;
}

// An alliance in a list.
class AllianceRow : public BaseItemData {
public:
    void ChangeData(int index, const Value& item) override;  // a Ref<Msg::AllianceInfo>

protected:
    Handle<Text> LanguageText;
    AllianceModel::Alliance info;

private:
    BOUND(AllianceRow)
    Handle<AllianceLogoImageGroup> Logo;
    Handle<Text> nameText, LeaderNameText, CountText, CombateText;
};

// With the button by which a player without one gets into it.
class AllianceUiJoinItem : public AllianceRow {
public:
    void ChangeData(int index, const Value& item) override;
    void OpenInfoUi();
    void JoinInAlliance();
    void ApplyJoinAlliance();
    void CanceApplying();
    static void JoinNow(int64_t allianceId);  // then its window takes the list's place

private:
    BOUND(AllianceUiJoinItem)
    void SetButtonState();

    Handle<SceneObject> ApplyNow, Apply, Applying;  // one of these buttons is shown
};

// As members of another one see it.
class AllianceCheckOtherAllianceItem : public AllianceRow {
public:
    void OpenInfoUi();  // as it is now

private:
    BOUND(AllianceCheckOtherAllianceItem)
};
