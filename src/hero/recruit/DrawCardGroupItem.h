#pragma once
#include "ui/widgets/BaseItemData.h"

namespace Msg {
struct RecruitHero;
struct UpdateItemData;
}  // namespace Msg
namespace engine {
class Button;
class Graphic;
class Image;
class Text;
}  // namespace engine

// One of the pools: who may come, what a call costs, and when the next one is free. From the tap to the answer it takes
// no other call.
class DrawCardGroupItem : public BaseItemData {
public:
    void ChangeData(int pool, const Value& item) override;  // the window's way to the shop, or nothing to keep it
    void Refresh();                                         // unless a call of this pool has begun
    void GachaNow();
    void GachaTimes();
    void ShowCardInfo();  // all that can come
    void OnDestroy() override;

    Delegate<void(int resultCount)> ActionStart;                              // a call is on its way
    Delegate<void(const Ref<Msg::UpdateItemData>& answer, int pool)> Action;  // also when it was refused

private:
    BOUND(DrawCardGroupItem)
    bool IsGolden() const;
    int StoredCalls() const;
    void ShowGoldenPrices();
    void ShowCommonPrices();
    void ShowFree();
    void ShowCd();
    void HideParent(bool isShow);  // false locks it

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

    std::vector<Handle<Image>> faces;
    Handle<Text> CdText;
    Handle<Button> OneButton;
    Handle<SceneObject> MoreButton;  // with its price
    Handle<Image> OneCostImage, MoreCostImage;
    Handle<Text> OneCostText, MoreCostText, OneDesc, MoreDescText;
    Handle<Text> LastTimes;  // stands there until the panel is filled

    Handle<Image> AgainMore;  // what the next call of the last kind costs, beside a plate that looks like its button
    Handle<Text> AgainMoney, AgainDesc;
    Handle<Graphic> AgainOneBg, AgainMoreBg;
    Handle<Button> ShopButton;
    int costId = 0, countRerouse = 0;  // the ticket, and how many of it the player has
    int moreNum = 0;
    bool isFree = false, IsStartNow = false;
    // Waits for the call to go out: he may still turn back while he searches the sky. False gives it back.
    Delegate<void(bool isPaid)> charge_;
    Handle<SceneObject> rescueMap_, rescueUi_;
};
