#pragma once
#include "alliance/members/AllianceModel.h"
#include "ui/windows/BaseUI.h"

class AllianceRow;
class BaseItemData;
class LoopScrollRect;
namespace engine {
class InputField;
}

// The window that lists the kingdom's other alliances, for a player who is already in an alliance.
class AllianceCheckOtherAllianceList : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;
    void Search();
    void CreatAlliance();

private:
    BOUND(AllianceCheckOtherAllianceList)
    void Refresh(const AllianceModel::Alliances& alliances);
    void OnSelect(Handle<BaseItemData> row);

    Handle<InputField> SearchField;
    Handle<LoopScrollRect> LoopScroll;
    Handle<SceneObject> NoListObj;
    Handle<AllianceRow> item;  // row of the alliance that was tapped last
};
