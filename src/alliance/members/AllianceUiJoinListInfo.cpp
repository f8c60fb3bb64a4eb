#include "alliance/members/AllianceUiJoinListInfo.h"

#include "engine/controls/InputField.h"
#include "engine/controls/Toggle.h"
#include "net/ModelManager.h"
#include "ui/widgets/LoopScrollRect.h"
#include "ui/windows/UIManager.h"

BIND(AllianceUiJoinListInfo, allTab, searchPart, ResetBtnObj, SearchField, LoopScroll, Invitations, NoListObj, ShowAll,
     ShowInvitations, Search, ResetSearch, OneKekJoinAlliance, CreatAlliance, OpenHelpDetail)
TEMPLATES(AllianceUiJoinListInfo, "AllianceList")

static constexpr int kJoinHelp = 42;

void AllianceUiJoinListInfo::InitUIData(const Values&) {
    NoListObj->SetActive(false);
    Invitations->Owner().SetActive(false);
    allTab->SetOn(true);
}

// An application may have been sent or taken back meanwhile.
void AllianceUiJoinListInfo::OnResume() {
    BaseUI::OnResume();
    LoopScroll->RefreshCellsInPlaying();
}

void AllianceUiJoinListInfo::ShowAll(bool on) {
    searchPart->SetActive(on);
    LoopScroll->Owner().SetActive(on);
    if (on) Search();
}

void AllianceUiJoinListInfo::Search() {
    const std::string& text = SearchField->GetText();
    ResetBtnObj->SetActive(!text.empty());
    Model<AllianceModel>()->SearchAllianceForJoin(text, {this, &AllianceUiJoinListInfo::Refresh},
                                                  /*isForJoining=*/true);
}

void AllianceUiJoinListInfo::ResetSearch() {
    SearchField->SetText("");
    Search();
}

void AllianceUiJoinListInfo::Refresh(const AllianceModel::Alliances& alliances) {
    NoListObj->SetActive(alliances.empty());
    FillCells(LoopScroll, alliances);
}

void AllianceUiJoinListInfo::ShowInvitations(bool on) {
    Invitations->Owner().SetActive(on);
    if (on) AllianceModel::AskInvitations({this, &AllianceUiJoinListInfo::RefreshInvitations});
}

void AllianceUiJoinListInfo::RefreshInvitations(const AllianceModel::Alliances& alliances) {
    NoListObj->SetActive(alliances.empty());
    Invitations->RegisterHandler([self = Handle(this)](const Handle<BaseItemData>&) {
        if (self) self->ShowInvitations(true);
    });
    FillCells(Invitations, alliances);
}

void AllianceUiJoinListInfo::OneKekJoinAlliance() { AllianceModel::JoinAlliance(0); }
void AllianceUiJoinListInfo::CreatAlliance() { UIManager::OpenPopupByName(UIName::UI_CreateAlliance); }
void AllianceUiJoinListInfo::OpenHelpDetail() { OpenHelp(kJoinHelp); }
