#include "alliance/members/ShowAlliancNotice.h"

#include "alliance/members/AllianceModel.h"
#include "net/ModelManager.h"
#include "ui/text/PlainText.h"
#include "ui/windows/UIManager.h"

BIND(ShowAlliancNotice, Notice, NoticButton, EditorNotice)

void ShowAlliancNotice::InitUIData(const Values& parameters) {
    InfoUiBase::InitUIData(parameters);
    const auto model = Model<AllianceModel>();
    Notice->SetText(AsPlainLetter(model->GetAllianceInfo()->announcement));
    UIManager::SetButtonInteractable(NoticButton, model->IsLeader());
}

void ShowAlliancNotice::EditorNotice() {
    if (!Model<AllianceModel>()->IsLeader()) return UIManager::ShowNoticeByLangueKey("Tips.OnlyLeaderCanEditorNotice");
    UIManager::OpenPopupByName(UIName::UI_AllianceNoticeEdit);
}
