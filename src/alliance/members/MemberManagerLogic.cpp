#include "alliance/members/MemberManagerLogic.h"

#include "alliance/members/AllianceManagerButtonCell.h"
#include "gds/LeagueAuthority.h"
#include "net/ModelManager.h"
#include "rules/AllianceRules.h"
#include "ui/widgets/CellName.h"

BIND(MemberManagerLogic, ButtonsTransform, HideHud)

void MemberManagerLogic::ShowHud(const AllianceModel::Member& member) {
    member_ = member;
    const auto model = Model<AllianceModel>();
    const int own = model->GetAllianceInfo()->position;
    model->InitLeagueAuthoritys(AllianceModel::RightList::OverMember, own);
    AllianceModel::Rights rights = model->GetLeagueAuthorityByPosition(own, member->position);
    if (!model->IsInMyAlliance) rights = {LeagueAuthorityManager::Instance()->GetDataByID(AllianceRightId::Profile)};
    Owner().SetActive(true);
    OvrenUtils::AddItems(rights, ButtonsTransform, ItemManagers, CellName::AllianceMemberManagerLogic_Cell);
    for (const auto& [index, cell] : ItemManagers) cell->handlerItemData = {this, &MemberManagerLogic::OnChosen};
}

void MemberManagerLogic::SetPos(float x, float y, float z, const UIRect& bounds) {
    static constexpr float kGap = 70;
    Layout::Rebuild(*ButtonsTransform);
    const float room = bounds.Height() / 2, half = ButtonsTransform->Rect()->Height() / 2;
    if (half - y >= room)
        y += half + kGap;
    else if (y + half >= room)
        y -= half + kGap;
    ButtonsTransform->SetLocalPosition({x, y, z});
}

void MemberManagerLogic::OnChosen(Handle<BaseItemData> button) {
    const auto right = Cast<AllianceManagerButtonCell>(button)->GetRight();
    HideHud();
    Model<AllianceModel>()->ManagerAlliance(*right, {}, {member_});
}

void MemberManagerLogic::HideHud() { Owner().SetActive(false); }
