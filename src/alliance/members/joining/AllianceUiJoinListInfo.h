#pragma once
#include "alliance/members/AllianceModel.h"
#include "ui/windows/BaseUI.h"

class AllianceRow;
class AllianceUiRequestListInfo;
class BaseItemData;
class LoopScrollRect;
namespace engine {
class InputField;
}  // namespace engine

// The window for a player without an alliance: alliances to join, and alliances that have invited the player.
class AllianceUiJoinListInfo : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;
    void OnResume() override;
    void ShowAll(bool on);
    void ShowInvitations(bool on);
    void Search();
    void ResetSearch();
    void OneKekJoinAlliance();  // joins any alliance that has room
    void CreatAlliance();

private:
    BOUND(AllianceUiJoinListInfo)
    void ShowWhetherFree();
    void ShowWait();
    void SearchAlliance();
    // Called each second: repeats the search for alliances every ten seconds until a response has arrived.
    void CheckForNoData();
    void Refresh(const AllianceModel::Alliances& alliances);
    void OnSelect(Handle<BaseItemData> row);

    Handle<Toggle> allTab;
    Handle<SceneObject> searchPart, ResetBtnObj;
    Handle<InputField> SearchField;
    Handle<LoopScrollRect> LoopScroll;
    Handle<SceneObject> NoListObj;
    Handle<SceneObject> entries;  // the buttons to found an alliance, and to join any that has room
    Handle<Text> wait;            // says when a player who has just left an alliance can use these buttons again
    Handle<AllianceUiRequestListInfo> Invitations;
    Handle<AllianceRow> item;  // the row that was tapped last
    int checkTime = 0;         // seconds since the last search for alliances, while no response has arrived
    bool isSuccess = false;
};
