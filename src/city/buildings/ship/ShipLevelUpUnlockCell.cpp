#include "city/buildings/ship/ShipLevelUpUnlockCell.h"

#include "city/buildings/BuildingInfoModel.h"
#include "city/buildings/BuildingPicture.h"
#include "city/buildings/ship/ShiplevelUpUnlockUI.h"
#include "content/AssetManager.h"
#include "gds/HeroNew.h"
#include "gds/ServerConfig.h"
#include "gds/UnlockTable.h"
#include "ui/text/LocalizationMgr.h"

BIND(ShipLevelUpUnlockCell, Icon, Title, Desc)

void ShipLevelUpUnlockCell::ChangeData(int, const Value& item) {
    const auto opened = item.As<UnclockType>();
    // A card has a title, such as "New mines", and below it a name, such as "Aether Well". For new land both would be
    // the same text, so its title is hidden.
    Title->Owner().SetActive(opened.Type != UnclockType::Land);
    if (opened.Type == UnclockType::Building || opened.Type == UnclockType::Mine) {
        const auto type = BuildingInfoModel::GetBuildingTypeForId(opened.BuildID);
        Icon->SetSprite(BuildingPicture(*type, 1));
        Title->SetText(Word(opened.Type == UnclockType::Mine     ? "Tips.UnlockResBuilding"
                            : type->GetUnlockLV() < opened.level ? "Tips.OneMoreBuilding"
                                                                 : "Tips.NewBuilding"));
        Desc->SetText(LocalizationMgr::GetTextForKey(type->GetName()));
    } else if (opened.Type == UnclockType::Land) {
        Icon->SetSprite(AssetManager::Instance()->LoadSpriteFromAtlas(ServerConfigManager::Instance()->GetBlankIcon(),
                                                                      AssetManager::Atlas_Building));
        const auto area = UnlockTableManager::Instance()->GetDataByID(opened.ShipID);
        for (const auto& text : {Title, Desc})
            text->SetText(Word("Tips.UnlockNewBlock", {area->GetIncludeLand().size()}));
    } else if (opened.Type == UnclockType::Look) {
        Icon->SetSprite(ShipPicture(opened.level));
        Title->SetText(Word("Tips.NewLook"));
        Desc->SetText(Word(fmt::format("CityLook.{}", opened.level)));
    } else if (opened.Type == UnclockType::Hero) {
        const auto hero = HeroNewManager::Instance()->GetDataByID(opened.heroId);
        Icon->SetSprite(AssetManager::Instance()->LoadSpriteFromAtlas(hero->GetIcon(), AssetManager::Atlas_Hero));
        Title->SetText(Word("Tips.NewHeroAnswers"));
        Desc->SetText(Word(hero->GetHeroName()));
    }
}
