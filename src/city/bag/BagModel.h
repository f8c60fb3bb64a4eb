#pragma once
#include "gds/HeroColourItem.h"
#include "gds/ItemNew.h"
#include "gds/Shop.h"
#include "hero/roster/growth/ExpsItem.h"
#include "net/BaseModel.h"

struct ItemCellEntity;
struct ItemInfoEntity;

// The tabs of the bag. ALL lists every item. The numbers of the others are item types of the tables.
enum class BagType : int32_t { ALL = 0, SpeedUp = 1, War = 2, Resource = 3, Other = 4, Hero = 6 };

enum class ItemQuality : int32_t { White = 1, Green = 2, Blue = 3, Purple = 4, Orange = 5 };

// The player's items: how many there are, how they are used and sold, and their texts and pictures.
class BagModel : public BaseModel {
public:
    using Item = Ref<Msg::BagInfo>;
    using Items = std::vector<Item>;
    using ItemRow = Ref<Ovren::GDS::ItemNew>;

    enum : int { RESOURCE = 3, VIP = 4, BUFF = 5, TIME = 7 };  // ItemNew's column MultiUseType: what an item gives

    // Returns the record of an item. If the player has none, the record's count is 0.
    Item GetBagInfoForId(int id) const;
    // Returns how many of an item the player has. `name` is the item's id, or the name of the getter in
    // ServerConfigManager that returns this id.
    Value GetValueForName(const std::string& name) const override;
    // Returns the item's row in the table Shop; nothing if the item isn't for sale.
    static Ref<Ovren::GDS::Shop> GetShopByItemId(int itemId);
    // Returns the current price in diamonds of using one item. It is 0 if the player has one or the shop doesn't sell
    // it.
    int PriceToUse(int itemId) const;

    // ---- The tabs, in the order in which the bag shows them

    const Items& GetBagList(BagType bagType) const;  // the player's items on this tab; empty if bagType is no tab
    const Items& GetAllBagCount() const { return GetBagList(BagType::ALL); }
    const Items& GetSpeedUpItemCount() const { return GetBagList(BagType::SpeedUp); }
    const Items& GetWarItemCount() const { return GetBagList(BagType::War); }
    const Items& GetResourceItemCount() const { return GetBagList(BagType::Resource); }
    const Items& GetOtherItemCount() const { return GetBagList(BagType::Other); }
    const Items& GetHeroItemCount() const { return GetBagList(BagType::Hero); }
    static int BagDataSort(const Item& x, const Item& y);  // below 0 if `x` stands before `y` in the bag

    // ---- Changes

    // Stores an item's count that the server has sent. `notInit`: whether to check at once if a hero can join or gain a
    // star by this item; false while the whole bag is received.
    void UpdateBagInfo(const Item& bagInfo, bool notInit);
    // Adds a chest's contents to the bag; the server sends no push about them.
    void UpdateDropItems(const Items& infos);
    // These two functions change an item's count before the server's push arrives, and return the new count. AddOwnItem
    // returns 0 for an item that the bag doesn't list.
    int AddOwnItem(int itemId, int count);
    int ReduceOwnItem(int itemId, int count);

    // ---- Items that have come in since the player last looked

    void AddNewItemTips(const Msg::BagInfo& bagList) { AddNewItemTips(bagList.id, bagList.addCount); }
    void AddNewItemTips(int Id, int AddCount);
    // Returns whether the item is new; without an id, whether any item of the tab is new.
    bool IsShowNewItemTips(BagType bagType, int id = 0);
    int GetItemSum() const;
    void RemoveEachitemAddCount() { bagRedTipsDic.clear(); }  // marks all items as seen, which removes their red points
    // Marks `count` pieces of the item with the id `key` as seen, or all pieces if `count` is 0.
    void RemoveEachitemAddCount(int itemType, int key, int count);

    // ---- Items for heroes (BagModelHeroes.cpp)

    // Finds the player's items whose first effect is one of these, and orders them by id for GetEffectItemListByIndex.
    void InitBagItemsByEffect(const std::vector<int>& effect);
    // Returns the item at this index of the list that InitBagItemsByEffect has made; nothing beyond its end.
    Item GetEffectItemListByIndex(int index) const;
    int GetEffectItemsCount() const { return static_cast<int>(EffectItemIds.size()); }
    // Returns an item from the tables whose first effect is `effect[0]`, or nothing. A window offers it to a player who
    // has no item with these effects.
    static ItemRow InitEmtyEffectItems(const std::vector<int>& effect);
    // Remembers which experience items the player has selected for a hero.
    void InitUseItems(const std::vector<ExpsItem>& items);
    Ref<ExpsItem> GetUseItemsById(int id) const;

    bool CanComposeEquipmentById(int id) const;  // whether the player has all parts of this piece of equipment
    static bool CanComposeThisId(int id);        // whether the tables have a recipe for this piece of equipment
    // Remembers the piece of equipment that the player is looking at.
    void SetHeroColourEffectByIndex(Ref<Ovren::GDS::HeroColourItem> heroCData);
    Ref<Ovren::GDS::HeroColourItem> GetHeroColourEffectByIndex() const { return heroColourItemTableData; }

    // ---- Using items (BagModelUse.cpp). The action runs after the server has agreed. Until then, another tap doesn't
    // use the same item again.

    using Action = std::function<void()>;
    void UseBagItem(int id, int count, std::function<void(const Msg::DropItems&)> action);
    // Orders the server to use the items; shows no notice, unlike SendUseItemData. `isBlockNow`: the player can't tap
    // anything else until the response.
    void AskToUse(const Msg::QuickUseItems& useItems, Action action, bool isBlockNow = false);
    void SendUseItemData(const Msg::QuickUseItems& useItems, Action action = {}, bool isBlockNow = false);
    void SendUseItemData(int quickUseItemId, const std::string& blockId, const OrderedMap<int32_t, int32_t>& items,
                         bool isBuy, Action action = {});
    void SendUseItemData(const ItemCellEntity& entity, int count, bool isBuy, Action action = {});
    static void TellUsed(int itemId, int count);

    // Returns the items that a row of ItemQuickUse offers: first those that the player has, then the others that can be
    // bought.
    std::vector<int> GetQuickUseOffers(int quickUseId) const;

    // Chooses items in the bag that cover `need` with few pieces and little waste. Items of the second list are added
    // only if the first isn't enough.
    Items GetOneClickUse(int64_t need, const std::vector<int>& itemIds, const std::vector<int>& itemBuyIds) const;
    // Chooses items of one list in the bag that cover `need` with few pieces and little waste. If they aren't enough,
    // the result covers less.
    Items SelectMethod(const std::vector<int>& itemIds, int64_t need) const;
    static Items LeaveOutNeedless(Items picks, int64_t need);  // returns `picks` without superfluous items
    // Chooses items in the order of `itemIds`: of each item, as many pieces as fit into `need` without waste.
    Items AutoUseItem(const std::vector<int>& itemIds, int64_t need) const;
    static int64_t AllTimeForItemUse(const Items& items);  // total value of the items, for example in seconds
    static int CountOf(const Items& items);
    static std::vector<int> SortQuickUseItem(std::span<const int> quickUseArray);  // returns the ids, the lowest first
    static std::vector<int> SortQuickUseItem(std::vector<int> quickUseArray);      // returns the ids, the highest first

    // ---- Selling items back (BagModelSale.cpp): some at any time, others only while the server's offer lasts

    bool CheckGMTRecovery(int id) const { return bool(FindOffer(id)); }
    int GetGMTRecoveryPrice(int id) const;
    std::string GetGMTRecoveryTypeName(int id) const;
    // Returns whether the player can sell the item without an offer from the server, because the player's level or VIP
    // level has made it useless.
    static bool CheckGdsRecovery(int id);
    // Returns the name of the currency in which an item is sold. `type` is the currency's number in RecoveryPrice.
    static std::string GetRecoveryTypeName(int type);

    // ---- How items look and read (BagModelTexts.cpp)

    // Returns the value of the first effect: seconds or an amount. Returns 0 if there is none.
    static int GetItemEffectValue(const std::vector<std::vector<int32_t>>& effects);
    static int GetItemEffectValue(const Ovren::GDS::ItemNew& item) { return GetItemEffectValue(item.GetEffect()); }
    static int GetItemEffectId(const Ovren::GDS::ItemNew& item);  // id of the item's first effect; 0 if it has none
    // Returns the short text on the item's picture; may be empty.
    static std::string GetItemLabel(const Ovren::GDS::ItemNew& item);
    // Describes what the player gets for using `count` of the item.
    static std::string GetItemDesc(int itemId, int count);
    static std::string GetItemTipsDesc(int itemId);
    static std::vector<Ref<ItemInfoEntity>> GetContents(int itemId);  // possible contents of the chest with this id

    // Returns the price, in red if it exceeds `count`, the number that the player has.
    static std::string GetNeddItemTxt_thou(double cost, int64_t count);
    static std::string GetNeddItemTxt(double cost, int64_t count) { return GetNeddItemTxt_thou(cost, count); }
    // Returns both numbers as "AllCount/cost". The first one, which the player has, is red if it is too small,
    // otherwise green.
    static std::string GetNeddItemTxt(int cost, const std::string& AllCount);
    static std::string GetUseItemTxt(const Value& cost, const Value& AllCount);  // returns "cost/AllCount"

    // Returns the name of the background in the colour of this quality, and shows the background in `im`. The variant
    // that takes an int hides `im` if the number is no quality.
    static std::string GetQualityIcon(int quality, const Handle<Image>& im = {});
    static std::string GetQualityIcon(ItemQuality quality, const Handle<Image>& im = {});
    static void SetItemFrame(const Handle<Image>& frame, const Ovren::GDS::ItemNew& item);
    static void SetItemIcon(const Handle<Image>& icon, const Ovren::GDS::ItemNew& itemNew);
    static void SetItemIcon(const Handle<Image>& icon, int id);
    static ItemRow FindRow(int id);  // returns the item's row; logs an error if the tables don't know the item

    void InitAddServerMsgHandler() override;

private:
    void ReceiveBagData(const Ref<Msg::BagList>& list);
    void ReceiveUpdateBagInfo(const Item& info);
    void ReceiveGMTRecoveryData(const Msg::ItemSellingList& list) { GMTRecoveryItem = list.items; }
    // Returns the server's running offer to buy this item from the player, or nothing.
    Ref<Msg::ItemSellingInfo> FindOffer(int id) const;

    void UpdateLists(const Item& info);
    static void UpdateBagData(Items& list, const Item& info);
    void SortListData();
    bool IsListed(int itemId) const;
    static void AddNewItemAction(const Item& add);

    OrderedMap<int, Item> BagInfos;
    std::map<BagType, Items> tabs_;
    // Number of pieces that the player hasn't seen yet, by the item's type and id.
    std::map<int, std::map<int, int>> bagRedTipsDic;
    Items EffectItemIds;
    std::map<int, Ref<ExpsItem>> UseItems;
    Ref<Ovren::GDS::HeroColourItem> heroColourItemTableData;
    std::vector<Ref<Msg::ItemSellingInfo>> GMTRecoveryItem;
    bool isFilled_ = false;  // whether the server has sent the bag
};
