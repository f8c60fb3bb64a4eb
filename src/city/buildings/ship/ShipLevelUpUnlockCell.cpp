/*
 * Shows one thing that a new ship level has opened, choosing the picture by its kind and taking
 * the texts from the entry itself. The kind also decides which id field is read, so an entry must
 * have the field for its kind filled.
 */
#include "city/buildings/ship/ShipLevelUpUnlockCell.h"

#include "city/buildings/BuildingInfoModel.h"
#include "city/buildings/BuildingPicture.h"
#include "city/buildings/ship/ShiplevelUpUnlockUI.h"
#include "content/AssetManager.h"
#include "gds/HeroNew.h"
#include "gds/ServerConfig.h"

BIND(ShipLevelUpUnlockCell, Icon, Title, Desc)

void ShipLevelUpUnlockCell::ChangeData(int, const Value& item) {
    const auto opened = item.As<UnclockType>();
    const auto load = [](const std::string& icon, std::string_view atlas) {
        return AssetManager::Instance()->LoadSpriteFromAtlas(icon, atlas);
    };
    switch (opened.Type) {
        // Mines are building types too, so both use BuildID.
        case UnclockType::Building:
        case UnclockType::Mine:
            Icon->SetSprite(BuildingPicture(*BuildingInfoModel::GetBuildingTypeForId(opened.BuildID), 1));
            break;
        // Land has no picture of its own; every area shares the blank icon from the server
        // configuration.
        case UnclockType::Land:
            Icon->SetSprite(load(ServerConfigManager::Instance()->GetBlankIcon(), AssetManager::Atlas_Building));
            break;
        case UnclockType::Look: Icon->SetSprite(ShipPicture(opened.level)); break;
        case UnclockType::Hero:
            Icon->SetSprite(
                load(HeroNewManager::Instance()->GetDataByID(opened.heroId)->GetIcon(), AssetManager::Atlas_Hero));
    }
    // A card has a title, such as "New mines", and below it a name, such as "Aether Well". New land has no name.
    const std::string name = opened.GetName();
    // Without a name, the title moves into the description and its own label is hidden, so the
    // text does not appear twice.
    Title->Owner().SetActive(!name.empty());
    Title->SetText(opened.GetTitle());
    Desc->SetText(name.empty() ? opened.GetTitle() : name);
}
