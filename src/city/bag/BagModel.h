#pragma once
#include "engine/OrderedMap.h"
#include "gds/HeroColourItem.h"
#include "gds/ItemNew.h"
#include "gds/Shop.h"
#include "hero/roster/growth/ExpsItem.h"
#include "msg/bag.h"
#include "net/BaseModel.h"

struct ItemCellEntity;
struct ItemInfoEntity;
namespace engine {
class Image;
}

// The tabs of the bag; each but the first lists the items of the type with its number.
enum class BagType : int32_t { ALL = 0, SpeedUp = 1, War = 2, Resource = 3, Other = 4, Hero = 6 };

enum class ItemQuality : int32_t { White = 1, Green = 2, Blue = 3, Purple = 4, Orange = 5 };

// The items that the player holds, and what they are good for.
class BagModel : public BaseModel {
public:
    using Item = Ref<Msg::BagInfo>;
    using Items = std::vector<Item>;
    using ItemRow = Ref<Ovren::GDS::ItemNew>;

    enum : int { RESOURCE = 3, VIP = 4, BUFF = 5, TIME = 7 };  // what the text of an item counts

    // The record of an item, with a count of 0 when he has none; never nothing.
    Item GetBagInfoForId(int id) const;
    // How many there are of an item: by its number, or by the getter of the server's configuration that names it.
    Value GetValueForName(const std::string& name) const override;
    static Ref<Ovren::GDS::Shop> GetShopByItemId(int itemId);  // nothing when it is not for sale
    int PriceToUse(int itemId) const;  // in diamonds, as of now: he uses his own first. 0 also when nobody sells it

    // ---- The tabs, in the order in which the bag shows them

    const Items& GetBagList(BagType bagType) const;  // empty for what is no tab
    const Items& GetAllBagCount() const { return GetBagList(BagType::ALL); }
    const Items& GetSpeedUpItemCount() const { return GetBagList(BagType::SpeedUp); }
    const Items& GetWarItemCount() const { return GetBagList(BagType::War); }
    const Items& GetResourceItemCount() const { return GetBagList(BagType::Resource); }
    const Items& GetOtherItemCount() const { return GetBagList(BagType::Other); }
    const Items& GetHeroItemCount() const { return GetBagList(BagType::Hero); }
    static int BagDataSort(const Item& x, const Item& y);  // below 0: x stands first

    // ---- Changes

    void UpdateBagInfo(const Item& bagInfo, bool notInit);  // the server tells how many there are
    void UpdateDropItems(const Items& infos);               // these were in a chest; no push tells of them
    // Ahead of the server's push. Both give the new count; the first one 0 for an item that the bag did not show.
    int AddOwnItem(int itemId, int count);
    int ReduceOwnItem(int itemId, int count);

    // ---- Items that have come in since the player last looked

    void AddNewItemTips(const Msg::BagInfo& bagList) { AddNewItemTips(bagList.id, bagList.addCount); }
    void AddNewItemTips(int Id, int AddCount);
    bool IsShowNewItemTips(BagType bagType, int id = 0);  // one item, or any of the tab
    int GetItemSum() const;
    void RemoveEachitemAddCount() { bagRedTipsDic.clear(); }        // he has seen them all
    void RemoveEachitemAddCount(int itemType, int key, int count);  // so many of one item; 0: all of it

    // ---- What heroes need (BagModelHeroes.cpp)

    void InitBagItemsByEffect(const std::vector<int>& effect);  // lists the held items with these effects, by id
    Item GetEffectItemListByIndex(int index) const;             // nothing beyond the list
    int GetEffectItemsCount() const { return static_cast<int>(EffectItemIds.size()); }
    static ItemRow InitEmtyEffectItems(const std::vector<int>& effect);  // the item to offer when he has none
    void InitUseItems(const std::vector<ExpsItem>& items);               // those that a hero is to read
    Ref<ExpsItem> GetUseItemsById(int id) const;

    bool CanComposeEquipmentById(int id) const;  // the player has all that the piece is made of
    static bool CanComposeThisId(int id);        // it is made of something
    void SetHeroColourEffectByIndex(Ref<Ovren::GDS::HeroColourItem> heroCData);  // the piece that he looks at
    Ref<Ovren::GDS::HeroColourItem> GetHeroColourEffectByIndex() const { return heroColourItemTableData; }

    // ---- Using them (BagModelUse.cpp). The action follows when the server has agreed; until then, another tap does
    // not use the same again.

    using Action = std::function<void()>;
    void UseBagItem(int id, int count, std::function<void(const Msg::DropItems&)> action);
    void AskToUse(const Msg::QuickUseItems& useItems, Action action);  // without a word to the player
    void SendUseItemData(const Msg::QuickUseItems& useItems, Action action = {});
    void SendUseItemData(int quickUseItemId, const std::string& blockId, const OrderedMap<int32_t, int32_t>& items,
                         bool isBuy, Action action = {});
    void SendUseItemData(const ItemCellEntity& entity, int count, bool isBuy, Action action = {});
    static void TellUsed(int itemId, int count);

    // What a row of ItemQuickUse offers: the items to use that the player holds, then all those to buy.
    std::vector<int> GetQuickUseOffers(int quickUseId) const;

    // The held items that make up for so much of a need, as few as possible: of the first list and, where that is not
    // enough, of the second.
    Items GetOneClickUse(int64_t need, const std::vector<int>& itemIds, const std::vector<int>& itemBuyIds) const;
    Items SelectMethod(const std::vector<int>& itemIds, int64_t need) const;  // the same of one list
    static Items LeaveOutNeedless(Items picks, int64_t need);                 // what the other picks make up for
    Items AutoUseItem(const std::vector<int>& itemIds, int64_t need) const;   // in this order, wasting nothing
    static int64_t AllTimeForItemUse(const Items& items);                     // what they give together
    static int CountOf(const Items& items);
    static std::vector<int> SortQuickUseItem(std::span<const int> quickUseArray);  // the lowest id first
    static std::vector<int> SortQuickUseItem(std::vector<int> quickUseArray);      // the highest first

    // ---- Giving them back (BagModelSale.cpp), for some at any time, for others while an offer lasts

    bool CheckGMTRecovery(int id) const { return bool(FindOffer(id)); }
    int GetGMTRecoveryPrice(int id) const;
    std::string GetGMTRecoveryTypeName(int id) const;
    static bool CheckGdsRecovery(int id);              // the player needs it no more
    static std::string GetRecoveryTypeName(int type);  // of what is paid for it

    // ---- How items look and read (BagModelTexts.cpp)

    static int GetItemEffectValue(const std::vector<std::vector<int32_t>>& effects);  // seconds, or an amount
    static int GetItemEffectValue(const Ovren::GDS::ItemNew& item) { return GetItemEffectValue(item.GetEffect()); }
    static int GetItemEffectId(const Ovren::GDS::ItemNew& item);       // 0: it has none
    static std::string GetItemLabel(const Ovren::GDS::ItemNew& item);  // stands on its picture; may be empty
    static std::string GetItemDesc(int itemId, int count);             // what using so many of it gives
    static std::string GetItemTipsDesc(int itemId);
    static std::vector<Ref<ItemInfoEntity>> GetContents(int itemId);  // of its drop group

    // What something costs, red when the player has less; and "held/needed".
    static std::string GetNeddItemTxt_thou(double cost, int64_t count);
    static std::string GetNeddItemTxt(double cost, int64_t count) { return GetNeddItemTxt_thou(cost, count); }
    static std::string GetNeddItemTxt(int cost, const std::string& AllCount);
    static std::string GetUseItemTxt(const Value& cost, const Value& AllCount);

    // The name of the frame for a quality, which the image shows. The first form hides an image that gets none.
    static std::string GetQualityIcon(int quality, const Handle<Image>& im = {});
    static std::string GetQualityIcon(ItemQuality quality, const Handle<Image>& im = {});
    static void SetItemFrame(const Handle<Image>& frame, const Ovren::GDS::ItemNew& item);
    static void SetItemIcon(const Handle<Image>& icon, const Ovren::GDS::ItemNew& itemNew);
    static void SetItemIcon(const Handle<Image>& icon, int id);
    static ItemRow FindRow(int id);  // logs an item that the tables do not know

    void InitAddServerMsgHandler() override;

private:
    void ReceiveBagData(const Ref<Msg::BagList>& list);
    void ReceiveUpdateBagInfo(const Item& info);
    void ReceiveGMTRecoveryData(const Msg::ItemSellingList& list) { GMTRecoveryItem = list.items; }
    Ref<Msg::ItemSellingInfo> FindOffer(int id) const;  // that has not ended

    void UpdateLists(const Item& info);
    static void UpdateBagData(Items& list, const Item& info);
    void SortListData();
    bool IsListed(int itemId) const;
    static void AddNewItemAction(const Item& add);

    OrderedMap<int, Item> BagInfos;
    std::map<BagType, Items> tabs_;
    std::map<int, std::map<int, int>> bagRedTipsDic;  // type of item, item, how many are new
    Items EffectItemIds;
    std::map<int, Ref<ExpsItem>> UseItems;
    Ref<Ovren::GDS::HeroColourItem> heroColourItemTableData;
    std::vector<Ref<Msg::ItemSellingInfo>> GMTRecoveryItem;
    bool isFilled_ = false;  // the server has sent the bag
};
