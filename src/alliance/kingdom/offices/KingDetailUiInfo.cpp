/*
 * Fills the window from the office row that was tapped. The row's index finds the static record
 * with the title and the effects, and its OfficeData gives the holder. SetKingDetail keeps the
 * holder's uid, which ShowPlayerDetail needs later to open the profile.
 */
#include "alliance/kingdom/offices/KingDetailUiInfo.h"

#include "alliance/kingdom/CastleLooks.h"
#include "alliance/members/AllianceLogoImageGroup.h"
#include "gds/CastleOfficial.h"
#include "net/ModelManager.h"
#include "player/PlayerInfoModel.h"
#include "player/RoleModel.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/tips/Tiptip.h"
#include "ui/windows/UIManager.h"

BIND(KingDetailUiInfo, titleText, nameText, playerNameText, allianceText, icoImage, logo, bufEffect, playerGo,
     playerDetailGo, appointGo, ShowPlayerDetail)

void KingDetailUiInfo::InitUIData(const Values& parameters) {
    // The type is checked before As, so a call without an office row leaves the window unfilled.
    if (parameters.empty() || !parameters[0].Is<Handle<OfficeItem>>()) return;
    const auto cell = parameters[0].As<Handle<OfficeItem>>();
    SetEffectAttribute(cell->GetMyIndex());
    SetKingDetail(*cell);
}

void KingDetailUiInfo::SetEffectAttribute(int id) {
    const auto office = CastleOfficialManager::Instance()->GetDataByID(id);
    if (!office) return;
    CastleLooks::ShowEffects(bufEffect, office->GetOfficalEffect(), /*showColor=*/false);
    titleText->SetText(Word(office->GetCastleOfficalNameId()));
}

void KingDetailUiInfo::SetKingDetail(const OfficeItem& cell) {
    const auto& king = cell.OfficeData;
    playerGo->Owner().SetActive(bool(king));
    playerDetailGo->SetActive(bool(king));
    appointGo->SetActive(!king);
    // Must return before the lines below, which read the king's record. By now the player's parts
    // are hidden and appointGo is shown.
    if (!king) return nameText->SetText(Word("UI.NotProduced"));
    uid = king->uid;
    // The flag is true if the viewer is the king.
    UIManager::SetButtonInteractableWithGray(playerGo, Model<PlayerInfoModel>()->IsMe(uid));
    nameText->SetText(CastleLooks::NameOfHolder(king->allianceShortName, king->name));
    playerNameText->SetText(king->name);
    OfficeItem::ShowAllianceOf(*king, *allianceText);
    RoleModel::SetHeadImage(icoImage, king->headId);
    if (logo) logo->InitLogo(king->allianceFlag);
}

void KingDetailUiInfo::ShowPlayerDetail() { PlayerInfoModel::CheckOtherInfo(uid); }
