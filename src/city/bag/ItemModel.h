#pragma once
#include "city/bag/BagModel.h"
#include "core/OvrenUtils.h"
#include "gds/Tower.h"

// An item or a tower with the data that screens show.
class ItemData {
public:
    explicit ItemData(const std::vector<int>& paramsObjects);  // `paramsObjects`: {id of the item, count}

    std::string GetName() const { return Name; }  // the language key of the name
    std::string GetItemTypeLanguage() const;

    int itemId = 0, count = 0;
    int showRank = 0;  // the item's place in lists
    bool IsShow = false;
    std::string Name, Desc, _icon;
    GameDataType GetGameDataType = GameDataType::Item;
    Ref<Ovren::GDS::ItemNew> mItem;
    Ref<Ovren::GDS::Tower> mTower;
};

// Texts for items and towers, and the backgrounds behind their icons. BagModel knows how many items the player has.
class ItemModel : public BaseModel {
public:
    std::map<int, int> itemInfo;  // counts by item id, all above 0; nothing fills this list at present
    int GetOwnCountById(int itemId) const;
    // Subtracts `count` from the item's count in itemInfo. Returns the remaining count, which may be negative, or 0 if
    // itemInfo lacks the item.
    int ReduceOwnItem(int itemId, int count);

    // Returns the text of this language key with the numbers of `list` filled in, and a line break. `list` may contain
    // numbers and lists of numbers. If their sum is 0 or less, the result is empty.
    static std::string GetStringBuilder(std::string_view key, const Values& list);
    static std::string GetTowerDes(const Ovren::GDS::Tower& mArmy);

    static std::string GetQualityIcon(int quality) { return "EQ_bg_Q" + std::to_string(quality); }
    static std::string GetQualityIcon(ItemQuality quality) { return GetQualityIcon(static_cast<int>(quality)); }
    static Ref<Sprite> ItemBackSprite() { return CommonSprite("UI_bg_Item"); }
    static Ref<Sprite> TowerBackSprite() { return CommonSprite("Slot_bg_Build"); }
    static Ref<Sprite> TowerDemageSprite() { return CommonSprite("Slot_bg_Damaged"); }
    static Ref<Sprite> TowerLockedSprite() { return CommonSprite("Slot_bg_Unlock"); }
    static Ref<Sprite> TowerSelectSprite() { return CommonSprite("Slot_bg_Select"); }
    static Ref<Sprite> TowerUnlockedSprite() { return CommonSprite("Slot_bg_CanBuild"); }

private:
    static Ref<Sprite> CommonSprite(const char* name);
};
