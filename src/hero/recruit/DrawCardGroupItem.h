#pragma once
#include "ui/widgets/BaseItemData.h"

// The panel of a pool from which the player recruits heroes, with the possible heroes, the price, and the time of the
// next free recruitment. Between a tap and the server's response, it accepts no other tap.
class DrawCardGroupItem : public BaseItemData {
public:
    // Shows the pool with this number. `item`: Handle<Button> of the button that opens the shop, which is disabled
    // during a recruitment. If `item` is empty, the previous button is kept.
    void ChangeData(int pool, const Value& item) override;
    // Updates a panel that shows neither a free recruitment nor a countdown to one, because the server may have granted
    // new ones. Does nothing while a recruitment from this pool is running.
    void Refresh();
    void GachaNow();
    void GachaTimes();
    void ShowCardInfo();  // opens the list of everything that the pool contains
    void OnDestroy() override;

    // Called when the request for a recruitment is sent. `resultCount`: DrawCardResultEffect::kPlaces for a single
    // recruitment, -1 for several at once.
    Delegate<void(int resultCount)> ActionStart;
    // Called with the server's response to a recruitment, even if the server has refused it.
    Delegate<void(const Ref<Msg::UpdateItemData>& answer, int pool)> Action;

private:
    BOUND(DrawCardGroupItem)
    bool IsGolden() const;
    int StoredCalls() const;
    void ShowWhoComes();  // the title, and the heroes who still answer; if there are none, the items that come instead
    void ShowGoldenPrices();
    void ShowCommonPrices();
    void ShowFree();
    void ShowCd();
    void HideParent(bool isShow);  // false locks the panel during a recruitment, true unlocks it

    void Pay(int count, Delegate<void()> paid);
    void Gacha();
    void Recruit(int count);
    void AfterRescue(Delegate<void()> send);
    void EndRescue();
    void SendGacha(bool free);
    void SendRecruit(int count);
    void CopyButtons(bool isSingle);
    void SetAgainOnceButton() { ShowAgainPrice(*OneCostImage, *OneCostText, /*isSingle=*/true); }
    void SetAgainMoreButton() { ShowAgainPrice(*MoreCostImage, *MoreCostText, /*isSingle=*/false); }
    void ShowAgainPrice(const Image& picture, const Text& price, bool isSingle);
    void Send(const Msg::RecruitHero& request, bool isSingle);

    Handle<Text> title, hint;  // only in the panels that show the heroes
    std::vector<Handle<Image>> faces;
    Handle<Text> CdText;
    Handle<Button> OneButton;
    Handle<SceneObject> MoreButton;  // button for several recruitments at once, with its price
    Handle<Image> OneCostImage, MoreCostImage;
    Handle<Text> OneCostText, MoreCostText, OneDesc, MoreDescText;
    Handle<Text> LastTimes;  // unused text in the panel's XML template, which is always hidden

    Handle<Image> AgainMore;  // currency icon of the price for repeating the last recruitment
    Handle<Text> AgainMoney, AgainDesc;
    Handle<Graphic> AgainOneBg, AgainMoreBg;
    Handle<Button> ShopButton;
    int costId = 0, countRerouse = 0;  // item id of the recruitment ticket, and how many the player has
    int moreNum = 0;
    bool isFree = false, IsStartNow = false;
    bool hasHeroes_ = true;  // whether the pool can still bring this player a hero; if not, diamonds can't pay for it
    // Charges the price of the recruitment or, if called with false, refunds it. The price is only charged when the
    // request is sent, because until then the player can cancel the search for a star.
    Delegate<void(bool isPaid)> charge_;
    Handle<SceneObject> rescueMap_, rescueUi_;
};
