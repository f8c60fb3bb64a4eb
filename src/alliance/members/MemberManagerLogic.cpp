#include "alliance/members/MemberManagerLogic.h"

#include "alliance/members/AllianceManagerButtonCell.h"
#include "engine/canvas/UIRect.h"
#include "gds/LeagueAuthority.h"
#include "net/ModelManager.h"
#include "ui/widgets/CellName.h"

BIND(MemberManagerLogic, ButtonsTransform, HideHud)

static constexpr int kProfileRight = 24;  // the only right over members of other alliances

void MemberManagerLogic::ShowHud(const AllianceModel::Member& member, const UIRect& row) {
    member_ = member;
    const auto model = Model<AllianceModel>();
    auto rights = AllianceModel::GetLeagueAuthorityByPosition(AllianceModel::RightList::OverMember,
                                                              model->GetAllianceInfo()->position, member->position);
    if (!model->IsInMyAlliance)
        std::erase_if(rights, [](const auto& right) { return right->GetID() != kProfileRight; });
    Owner().SetActive(true);
    OvrenUtils::AddItems(rights, ButtonsTransform, ItemManagers, CellName::AllianceMemberManagerLogic_Cell);
    for (const auto& [index, cell] : ItemManagers) cell->handlerItemData = {this, &MemberManagerLogic::OnChosen};
    SetPos(row);
}

// As high as the row, but never over the edge.
void MemberManagerLogic::SetPos(const UIRect& row) {
    UIRect& panel = *ButtonsTransform->Rect();
    const Rect room = Owner().Rect()->LocalRect();
    const float middle = Owner().PointToLocal(row.Owner().Position()).y, half = panel.Height() / 2;
    const float y = std::clamp(middle, room.y + half, std::max(room.Top() - half, room.y + half));
    const Vector3 place = panel.Owner().LocalPosition();
    panel.Owner().SetLocalPosition({place.x, y, place.z});
}

void MemberManagerLogic::OnChosen(Handle<BaseItemData> button) {
    const auto right = Cast<AllianceManagerButtonCell>(button)->GetRight();
    Model<AllianceModel>()->ManagerAlliance(*right, {this, &MemberManagerLogic::HideHud}, member_);
}

void MemberManagerLogic::HideHud() { Owner().SetActive(false); }
