#include "alliance/members/joining/AllianceUiJoinListInfo.h"

#include "alliance/members/joining/AllianceUiJoinItem.h"
#include "alliance/members/joining/AllianceUiRequestListInfo.h"
#include "core/OvrenUtils.h"
#include "engine/controls/InputField.h"
#include "net/ModelManager.h"
#include "protocol/ErrorCode.h"
#include "ui/widgets/LoopScrollRect.h"
#include "ui/windows/UIManager.h"

BIND(AllianceUiJoinListInfo, allTab, searchPart, ResetBtnObj, SearchField, LoopScroll, Invitations, NoListObj, entries,
     wait, ShowAll, ShowInvitations, Search, ResetSearch, OneKekJoinAlliance, CreatAlliance)

static constexpr int kSearchAgainAfter = 10;

void AllianceUiJoinListInfo::InitUIData(const Values&) {
    NoListObj->SetActive(false);
    LoopScroll->RegisterHandler({this, &AllianceUiJoinListInfo::OnSelect});
    allTab->SetOn(true);
    Model<AllianceModel>()->Follow({this, &AllianceUiJoinListInfo::ShowWhetherFree});
    CallEvery(1, &AllianceUiJoinListInfo::CheckForNoData);
    CallEvery(1, &AllianceUiJoinListInfo::ShowWait);
    SearchAlliance();
}

// Updates the rows when the player returns from an alliance's window: removes the mark, and shows whether the player
// has applied there.
void AllianceUiJoinListInfo::OnResume() {
    BaseUI::OnResume();
    LoopScroll->RefreshCellsInPlaying();
}

void AllianceUiJoinListInfo::ShowAll(bool on) {
    searchPart->SetActive(on);
    if (on) ShowWhetherFree();
}

// Updates the buttons: an alliance may have accepted the player, or the player may have accepted an invitation.
void AllianceUiJoinListInfo::ShowWhetherFree() {
    const auto model = Model<AllianceModel>();
    const int64_t seconds = model->SecondsUntilJoining();
    entries->SetActive(!model->IsInAlliance() && seconds == 0);
    wait->Owner().SetActive(!model->IsInAlliance() && seconds > 0);
    if (seconds > 0) CallAfter(static_cast<double>(seconds), &AllianceUiJoinListInfo::ShowWhetherFree);
    ShowWait();
    LoopScroll->RefreshCellsInPlaying();
}

void AllianceUiJoinListInfo::ShowWait() { wait->SetText(OvrenUtils::GetErrorText(kJoinsLater)); }

void AllianceUiJoinListInfo::CheckForNoData() {
    if (isSuccess) return CancelCall(&AllianceUiJoinListInfo::CheckForNoData);
    if (checkTime >= kSearchAgainAfter) {
        checkTime = 0;
        SearchAlliance();
    }
    ++checkTime;
}

void AllianceUiJoinListInfo::Search() { SearchAlliance(); }

void AllianceUiJoinListInfo::SearchAlliance() {
    const std::string& text = SearchField->GetText();
    ResetBtnObj->SetActive(!text.empty());
    AllianceModel::SearchAllianceForJoin(text, {this, &AllianceUiJoinListInfo::Refresh},
                                         /*isForJoining=*/true);
}

void AllianceUiJoinListInfo::ResetSearch() {
    SearchField->SetText("");
    Search();
}

void AllianceUiJoinListInfo::Refresh(const AllianceModel::Alliances& alliances) {
    NoListObj->SetActive(alliances.empty());
    LoopScroll->ClearCells();
    FillCells(LoopScroll, alliances);
    isSuccess = true;
}

void AllianceUiJoinListInfo::OnSelect(Handle<BaseItemData> row) {
    if (item && item != row) item->CancleSelectItem();
    item = Cast<AllianceRow>(row);
}

void AllianceUiJoinListInfo::ShowInvitations(bool on) {
    Invitations->Owner().SetActive(on);
    if (on) Invitations->InitUIData({});
}

void AllianceUiJoinListInfo::OneKekJoinAlliance() {
    AllianceModel::JoinAlliance(0, &AllianceUiJoinItem::EnterAlliance);  // 0 means any alliance that has room
}
void AllianceUiJoinListInfo::CreatAlliance() { UIManager::OpenPopupByName(UIName::UI_CreateAlliance); }
