/*
 * Shows the offices as a fixed set of rows, whose position gives the office id. InitUIData
 * prepares the rows as vacant, and ShowOffices puts in the holders from the model whenever one of
 * the two office events arrives. A tap opens the king's window or the general one and passes the
 * row itself, from which that window reads the index and OfficeData.
 */
#include "alliance/kingdom/offices/PublicOfficeUiInfo.h"

#include "alliance/kingdom/CastleLooks.h"
#include "alliance/members/AllianceLogoImageGroup.h"
#include "core/OvrenUtils.h"
#include "net/ModelManager.h"
#include "player/RoleModel.h"
#include "ui/windows/UIManager.h"

BIND(OfficeItem, nameText, playerNameText, allianceText, vacantGo, playerGo, icoImage, titleImage, logo)
BIND(PublicOfficeUiInfo, CastleOfficeItems)

void OfficeItem::ChangeData(int index, const Value&) {
    if (const std::string name = CastleLooks::OfficeName(index); !name.empty()) nameText->SetText(name);
    // A row starts as vacant; the holder comes later through ShowOffices.
    SetServerData(nullptr);
}

void OfficeItem::SetServerData(const Ref<Msg::CastleOffice>& record) {
    OfficeData = record;
    vacantGo->SetActive(!record);
    playerGo->SetActive(bool(record));
    // A holder whose headId is 0 gets the default picture too, just like a vacant office.
    RoleModel::SetHeadImage(icoImage, record && record->headId != 0 ? record->headId : RoleModel::DefaultHeadIcon);
    if (!record) return;
    playerNameText->SetText(record->name);
    ShowAllianceOf(*record, *allianceText);
    if (!logo) return;
    logo->Owner().SetActive(!record->allianceShortName.empty());
    // The logo is set only for a holder with an alliance; an empty short name counts as none and
    // hides it.
    if (!record->allianceShortName.empty()) logo->InitLogo(record->allianceFlag);
}

// Also used by the detail windows, so the same rule hides the alliance text there.
void OfficeItem::ShowAllianceOf(const Msg::CastleOffice& holder, Text& text) {
    text.Owner().SetActive(!holder.allianceShortName.empty());
    text.SetText(OvrenUtils::CovrtToALlName(holder.allianceShortName, holder.allianceName));
}

void PublicOfficeUiInfo::InitUIData(const Values&) {
    AddEventHandler(EventName::Update_OfficeState, &PublicOfficeUiInfo::ShowOffices);
    AddEventHandler(EventName::Update_OfficeInfo, &PublicOfficeUiInfo::ShowOffices);
    // Ids start at 1, so the first row is office 1 and the third is office 3. The order of
    // CastleOfficeItems must therefore match the ids of the offices.
    for (int id = 1; const auto& cell : CastleOfficeItems) {
        cell->handlerItemData = {this, id == CastleRules::kKingsOffice ? &PublicOfficeUiInfo::OnClickKing
                                                                       : &PublicOfficeUiInfo::OnClickNormalOffice};
        // The id goes up only here, after the handler was chosen, so both steps use the same
        // office.
        cell->SetItem(id++, nullptr);
    }
}

void PublicOfficeUiInfo::ShowOffices() {
    // Must count like InitUIData, or holders would appear under the wrong office. A free office
    // passes an empty record, which turns its row back to vacant.
    for (int id = 1; const auto& cell : CastleOfficeItems)
        cell->SetServerData(Model<PlanetBattleModel>()->GetCastleOffice(id++));
}

void PublicOfficeUiInfo::OnClickKing(Handle<BaseItemData> cell) {
    UIManager::OpenMenuUI(UIName::UI_KingDetail, {cell->GetComponent<OfficeItem>()});
}

void PublicOfficeUiInfo::OnClickNormalOffice(Handle<BaseItemData> cell) {
    UIManager::OpenMenuUI(UIName::UI_OfficeDetail, {cell->GetComponent<OfficeItem>()});
}
