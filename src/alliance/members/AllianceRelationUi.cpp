#include "alliance/members/AllianceRelationUi.h"

#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/LoopScrollRect.h"

BIND(AllianceRelationUi, Toggles, MemberTexts, LoopScroll, NoObj, ChangeAllToggle, ChangeFriendlyToggle,
     ChangeEnemyToggle)

void AllianceRelationUi::InitUIData(const Values&) {
    NoObj->SetActive(false);
    Toggles[0]->SetOn(true);
    Ask();
    Model<AllianceModel>()->Follow({this, &AllianceRelationUi::Ask});
}

void AllianceRelationUi::Ask() { Model<AllianceModel>()->GeAllianceRelations({this, &AllianceRelationUi::Refresh}); }

void AllianceRelationUi::OnResume() {
    BaseUI::OnResume();
    Refresh();
}

void AllianceRelationUi::Refresh() {
    const auto model = Model<AllianceModel>();
    const size_t friends = model->GetInfosByRelation(AllianceRelationType::FriendlyCoord).size();
    const size_t enemies = model->GetInfosByRelation(AllianceRelationType::EnemyCoord).size();
    for (int tab = 0; const size_t count : {friends + enemies, friends, enemies})
        MemberTexts[tab++]->SetText(Word("UI.InBrackets", {static_cast<int>(count)}));
    for (const auto& tab : Toggles)
        if (tab->IsOn()) tab->RaiseChange(true);
}

void AllianceRelationUi::ShowScrollViewUi(AllianceRelationType::Id type, bool on) {
    if (!on) return;
    const AllianceModel::Alliances shown = Model<AllianceModel>()->GetAllianceListByType(type);
    NoObj->SetActive(shown.empty());
    if (std::exchange(shown_, type) != type) LoopScroll->ClearCells();
    FillCells(LoopScroll, shown);
}

void AllianceRelationUi::ChangeAllToggle(bool on) { ShowScrollViewUi(AllianceRelationType::Max, on); }
void AllianceRelationUi::ChangeFriendlyToggle(bool on) { ShowScrollViewUi(AllianceRelationType::FriendlyCoord, on); }
void AllianceRelationUi::ChangeEnemyToggle(bool on) { ShowScrollViewUi(AllianceRelationType::EnemyCoord, on); }
