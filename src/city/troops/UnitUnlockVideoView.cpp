/*
 * Fills the window with name, icon and emblem of the troop that the entity's TypeId selects, hides
 * these three if there is no such troop, and starts the film in either case.
 */
#include "city/troops/UnitUnlockVideoView.h"

#include "city/troops/TroopModel.h"
#include "content/AssetManager.h"
#include "events/tutorial/films/DialogueVideoLogic.h"
#include "ui/text/LocalizationMgr.h"

BIND(UnitUnlockVideoView, UnitName, UnitIcon, UnitAttribute, SetCancas)

void UnitUnlockVideoView::Play() {
    const auto army = TroopModel::GetArmyByUnitType(entity->TypeId);
    UnitName->SetEnabled(bool(army));
    UnitIcon->SetEnabled(bool(army));
    UnitAttribute->SetEnabled(bool(army));
    if (army) {
        const auto assets = AssetManager::Instance();
        UnitName->SetText(Word(army->GetUnitName()));
        UnitIcon->SetSprite(assets->LoadSpriteFromAtlas(army->GetIcon(), AssetManager::Atlas_Unit));
        // UnitAttribute is this window's image here, not the class of that name. Type 2 shows the
        // sprite "Radar_UnitType2".
        UnitAttribute->SetSprite(
            assets->LoadSpriteFromAtlas(fmt::format("Radar_UnitType{}", army->GetUnitType()), "UnitUnlock"));
    }
    VideoLogic->Play(entity->Video, /*isLoop=*/true);
    VideoLogic->OpenClose();
}

void UnitUnlockVideoView::SetCancas() { UnitAttribute->Owner().SetActive(true); }
