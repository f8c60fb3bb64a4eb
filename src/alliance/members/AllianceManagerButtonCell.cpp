/*
 * Shows a row of the rights table as a button with a name, an icon and a red dot, and works with
 * layouts that lack the icon or the dot.
 */
#include "alliance/members/AllianceManagerButtonCell.h"

#include "content/AssetManager.h"
#include "gds/LeagueAuthority.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"

BIND(AllianceManagerButtonCell, Icon, NameText, RetTips)

void AllianceManagerButtonCell::ChangeData(int, const Value& item) {
    info = item.As<AllianceModel::Right>();
    NameText->SetText(LocalizationMgr::GetTextForKey(info->GetName()));
    // The name "na" stands for no icon; the picture then stays as it is.
    if (Icon && info->GetIcon() != "na")
        Icon->SetSprite(
            AssetManager::Instance()->LoadSpriteFromAtlas(info->GetIcon(), AssetManager::Atlas_Alliance_Setting));
    if (RetTips)
        RetTips->SetActive(
            Model<AllianceModel>()->IsContainsPoint(static_cast<AllianceRedPointType::Id>(info->GetRedPointId())));
}
