#pragma once
#include "engine/OrderedMap.h"
#include "gds/ItemNew.h"
#include "msg/bag.h"
#include "net/BaseModel.h"

struct ItemCellEntity;
struct ItemInfoEntity;
namespace engine {
class Image;
}

// The tabs of the bag; each but the first lists the items of the type with its number.
enum class BagType : int32_t { ALL = 0, SpeedUp = 1, War = 2, Resource = 3, Other = 4, Hero = 6 };

// The items that the player holds, and what they are good for.
class BagModel : public BaseModel {
public:
    using Item = Ref<Msg::BagInfo>;
    using Items = std::vector<Item>;
    using ItemRow = Ref<Ovren::GDS::ItemNew>;

    // The record of an item, with a count of 0 when he has none; never nothing.
    Item GetBagInfoForId(int id) const;
    Items GetBagList(BagType tab) const;                            // in the order in which the bag shows them
    Value GetValueForName(const std::string& name) const override;  // how many there are of the item of that number

    // ---- Items that have come in since the player last looked

    bool IsShowNewItemTips(BagType tab, int id = 0) const;  // one item, or any of the tab
    int GetItemSum() const;
    void RemoveEachitemAddCount() { bagRedTipsDic.clear(); }  // he has seen them
    void RemoveEachitemAddCount(int id);

    // ---- Using them (BagModelUse.cpp). The action follows when the server has agreed.

    using Action = std::function<void()>;
    void UseBagItem(int id, int count, std::function<void(const Msg::DropItems&)> action);
    void SendUseItemData(const Msg::QuickUseItems& useItems, Action action = {});
    void SendUseItemData(const ItemCellEntity& entity, int count, bool isBuy, Action action = {});

    // The held items that make up for so much of a need, as few as possible: of the first list and, where that is not
    // enough, of the second.
    Items GetOneClickUse(int64_t need, const std::vector<int>& itemIds, const std::vector<int>& itemBuyIds) const;
    static int64_t AllTimeForItemUse(const Items& items);  // what they give together

    // ---- Giving them back (BagModelSale.cpp), for some at any time, for others while an offer lasts

    struct Sale {
        int priceType = 0, price = 0;  // of one
        std::string GetRecoveryTypeName() const;
    };
    std::optional<Sale> FindSale(int itemId) const;

    // ---- How items look and read (BagModelTexts.cpp)

    static int GetItemEffectValue(const Ovren::GDS::ItemNew& item);    // seconds, or an amount
    static std::string GetItemLabel(const Ovren::GDS::ItemNew& item);  // stands on its picture; may be empty
    static std::string GetItemDesc(int itemId, int count);             // what using so many of it gives
    static std::string GetItemTipsDesc(int itemId);
    static std::vector<Ref<ItemInfoEntity>> GetContents(int itemId);  // of a chest
    static std::string GetQualityIcon(int quality) { return "Item_bg_Q" + std::to_string(quality); }
    static void SetItemIcon(const Handle<Image>& icon, const Ovren::GDS::ItemNew& item);
    static void SetItemFrame(const Handle<Image>& frame, const Ovren::GDS::ItemNew& item);

    void InitAddServerMsgHandler() override;

private:
    void ReceiveBagData(const Ref<Msg::BagList>& list);
    void ReceiveUpdateBagInfo(const Item& info);
    void ReceiveGMTRecoveryData(const Msg::ItemSellingList& list) { GMTRecoveryItem = list.items; }
    void AddNewItemTips(const Msg::BagInfo& info);
    Items AutoUseItem(std::vector<int> itemIds, int64_t need) const;
    Items SelectMethod(const std::vector<int>& itemIds, int64_t need) const;

    OrderedMap<int, Item> BagInfos;
    std::map<int, std::map<int, int>> bagRedTipsDic;  // type of item, item, how many are new
    std::vector<Ref<Msg::ItemSellingInfo>> GMTRecoveryItem;
};
