/*
 * Shows one recruitment pool and carries out recruitments from it. ChangeData rebuilds the whole
 * display, with the comers before the prices because these depend on hasHeroes_, and starts the
 * countdown to the next free recruitment. A tap locks the item and leads through Pay, unless the
 * recruitment is free, then through AfterRescue to Send. Pay only stores the charge in charge_;
 * Send carries it out, sends the request and takes the charge back if the server reports an error.
 * The lock, IsStartNow, ends with a refusal, a cancelled purchase or the answer.
 */
#include "hero/recruit/DrawCardGroupItem.h"

#include "city/bag/BagModel.h"
#include "city/screen/Purchase.h"
#include "city/screen/ResourceModel.h"
#include "content/AssetManager.h"
#include "core/OvrenEventManager.h"
#include "events/shop/ShopModel.h"
#include "gds/ServerConfig.h"
#include "hero/recruit/DrawCardResultEffect.h"
#include "hero/recruit/GachaModel.h"
#include "hero/recruit/rescue/RescueTouchMove.h"
#include "hero/recruit/rescue/RescueUI.h"
#include "hero/roster/HeroModel.h"
#include "net/ModelManager.h"
#include "net/ServerRequests.h"
#include "player/PlayerInfoModel.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/BaseUI.h"
#include "ui/windows/UIManager.h"

BIND(DrawCardGroupItem, title, hint, faces, CdText, OneButton, MoreButton, OneCostImage, MoreCostImage, OneCostText,
     MoreCostText, OneDesc, MoreDescText, LastTimes, AgainMore, AgainMoney, AgainDesc, AgainOneBg, AgainMoreBg,
     GachaNow, GachaTimes, ShowCardInfo)

namespace {

constexpr Vector3 kSkyPlace{50000, 50000, 50000};
constexpr Vector2 kWindowAway{100000, 100000};
constexpr int kLegendary = 5;  // rarity

auto CallRules() { return ServerConfigManager::Instance(); }

int StoredCallsOf(int pool) {
    return pool == GachaModel::Golden ? Model<HeroModel>()->StoredGold() : Model<HeroModel>()->StoredCommon();
}

// After a free recruitment, starts the waiting time for the pool's next one. Does nothing if the server's new record
// has arrived before the response.
void ExpectNextFree(int pool, int storedBefore) {
    const int wait = pool == GachaModel::Golden ? CallRules()->GetGashaponGoldCD() : CallRules()->GetGashaponNormalCD();
    // Equal counts mean that the new record is still missing: with 1 stored when the request was
    // sent and 1 now, the waiting time is set here; with 0 now, it is left alone.
    if (StoredCallsOf(pool) == storedBefore) Model<HeroModel>()->SetGaChaLastTime(pool, wait);
}

bool HasFamousHero(const Msg::UpdateItemData& answer) {
    return std::ranges::any_of(answer.items, [](const auto& thing) { return GachaResultInfo(thing).IsFamous(); });
}

}  // namespace

bool DrawCardGroupItem::IsGolden() const { return mIndex == GachaModel::Golden; }

int DrawCardGroupItem::StoredCalls() const { return StoredCallsOf(mIndex); }

void DrawCardGroupItem::ChangeData(int pool, const Value& item) {
    mIndex = pool;
    // Refresh passes no item, so the button from an earlier call stays.
    if (item) ShopButton = item.As<Handle<Button>>();
    HideParent(true);
    if (LastTimes) {
        LastTimes->SetText("");
        LastTimes->Owner().SetActive(false);
    }
    ShowWhoComes();
    const auto heroes = Model<HeroModel>();
    const bool isOver = !IsGolden() && heroes->GetGaChaNorCount() < 1;
    costId = IsGolden() ? CallRules()->GetGashaponGoldItemId() : CallRules()->GetGashaponNormalItemId();
    countRerouse = Model<BagModel>()->GetBagInfoForId(costId)->count;
    // Must be known before the prices are shown, because they hide MoreButton while a recruitment
    // is free.
    isFree = !isOver && StoredCalls() > 0;
    IsGolden() ? ShowGoldenPrices() : ShowCommonPrices();
    OneCostImage->Owner().SetActive(true);
    // The golden pool needs no ticket while it can bring heroes, as Pay then takes diamonds
    // instead.
    UIManager::SetButtonInteractable(OneButton, (IsGolden() && hasHeroes_) || countRerouse > 0);
    if (isFree) ShowFree();

    // Ends the countdown of the previous display, so that two never run side by side.
    CancelCall(&DrawCardGroupItem::ShowCd);
    if (isOver) return CdText->SetText(Word("UI.OutOfTimes"));
    CdText->SetText(IsGolden() ? "" : Word("UI.FreeGetHero", {heroes->GetGaChaNorCount()}));
    if (heroes->GetGaChaLastTime(pool) < 1) return;
    ShowCd();
    CallEvery(1, &DrawCardGroupItem::ShowCd, 1);
}

void DrawCardGroupItem::ShowWhoComes() {
    const auto model = Model<GachaModel>();
    const auto comers = model->GetHeroes(mIndex);
    // Set before the check of title, because items without a title also need it for their prices.
    hasHeroes_ = !comers.empty();
    if (!title) return;
    const auto things = hasHeroes_ ? std::vector<GachaModel::Card>{} : model->GetBestItems(mIndex);
    const bool hasLegend = hasHeroes_ && comers[0]->GetRarity() == kLegendary;
    const size_t shown = hasLegend ? 1 : std::max(comers.size(), things.size());  // a legend stands alone
    for (size_t i = 0; i < faces.size(); ++i) {
        // Filled from the back: with 3 pictures and 2 comers, comer 0 gets picture 2, comer 1 gets
        // picture 1, and picture 0 is hidden.
        const auto& face = faces[faces.size() - 1 - i];  // the last picture is the large one in the middle
        face->Owner().SetActive(i < shown);
        if (i < comers.size())
            face->SetSprite(AssetManager::Instance()->LoadSprite(comers[i]->gdsHero->GetIcon(),
                                                                 AssetManager::UISprite_Path_BustPath));
        else if (i < things.size())
            BagModel::SetItemIcon(face, *things[i]);
    }

    const std::string_view kind = IsGolden() ? "Golden" : "Common";
    // Gives UI.GoldenCall, UI.GoldenSupplyCall, UI.CommonCall or UI.CommonSupplyCall; a search for
    // a whole key won't lead here.
    title->SetText(Word(fmt::format("UI.{}{}", kind, hasHeroes_ ? "Call" : "SupplyCall")));
    if (!hasHeroes_) return hint->SetText(Word("UI.SupplyCallHint"));
    if (!model->HasCompleteHeroes(mIndex)) return hint->SetText(Word(fmt::format("UI.{}CallHint", kind)));
    std::string names = comers[0]->GetHeroName();
    // Names at most as many heroes as there are pictures: with 3 pictures and 5 comers, three
    // names and then the dots.
    for (size_t i = 1; i < comers.size() && i < faces.size(); ++i)
        names = Word("UI.ListAndNext", {names, comers[i]->GetHeroName()});
    if (comers.size() > faces.size()) names = Word("UI.ListAndNext", {names, "…"});
    hint->SetText(Word("UI.StillAnswering", {names}));
}

void DrawCardGroupItem::Refresh() {
    // ChangeData unlocks the item, so it must not run during a recruitment, where a second one
    // could then start. The display of a free recruitment or a running countdown is left as it is
    // too.
    if (!IsStartNow && !isFree && !IsCallPending(&DrawCardGroupItem::ShowCd)) ChangeData(mIndex, {});
}

void DrawCardGroupItem::ShowGoldenPrices() {
    // One ticket is enough for the prices to be shown in tickets. In diamonds, a price of 100 and
    // a moreNum of 10 give 1000 for the large recruitment.
    if (countRerouse < 1 && hasHeroes_) {
        const int price = CallRules()->GetGashaponCostDiamond();
        moreNum = CallRules()->GetGashaponGetNum();
        for (const auto& picture : {OneCostImage, MoreCostImage})
            picture->SetSprite(ResourceModel::GetResourceSprite(ResourcesType::Money));
        OneCostText->SetText(ResourceModel::GetMoneyTxt(price));
        MoreCostText->SetText(ResourceModel::GetMoneyTxt(price * moreNum));
        MoreButton->SetActive(!isFree && Model<ResourceModel>()->IsEnoughMoney(price * moreNum));
    } else {
        moreNum = std::min(countRerouse, CallRules()->GetRecruitmentCeiling());
        for (const auto& picture : {OneCostImage, MoreCostImage}) BagModel::SetItemIcon(picture, costId);
        OneCostText->SetText(BagModel::GetNeddItemTxt_thou(1, countRerouse));
        MoreCostText->SetText(BagModel::GetNeddItemTxt_thou(moreNum, countRerouse));
        MoreButton->SetActive(!isFree && countRerouse >= CallRules()->GetItemRecruitmentLimit());
    }
    MoreDescText->SetText(Word("Btn.DeepRescueMonyTime", {moreNum}));
}

void DrawCardGroupItem::ShowCommonPrices() {
    const int most = CallRules()->GetRecruitmentCeiling();
    // With a limit of 5 and a ceiling of 10, 3 tickets give a moreNum of 10 and so a hidden
    // button, 7 tickets give 7, and 12 give 10.
    moreNum = countRerouse < CallRules()->GetItemRecruitmentLimit() ? most : std::min(countRerouse, most);
    for (const auto& picture : {OneCostImage, MoreCostImage}) BagModel::SetItemIcon(picture, costId);
    OneCostText->SetText("1");
    MoreCostText->SetText(OvrenUtils::GetStrForNumber(int64_t{moreNum}));
    MoreButton->SetActive(!isFree && countRerouse >= moreNum);
    MoreDescText->SetText(Word("Btn.EasyRescueMonyTime", {moreNum}));
}

void DrawCardGroupItem::ShowFree() {
    // ShowCd comes here with isFree still false; from now on GachaNow skips Pay.
    isFree = true;
    const bool isCounted = Model<ShopModel>()->IsSubscribed();
    OneCostText->SetText(isCounted
                             ? Word("UI.TextAndRest", {Word("UI.Free"), Word("UI.BracketsBehind", {StoredCalls()})})
                             : Word("UI.Free"));
    OneCostImage->Owner().SetActive(false);
    UIManager::SetButtonInteractable(OneButton, true);
}

// Updates the time until the next free recruitment. After the countdown, a recruitment is only free once the server has
// confirmed it.
void DrawCardGroupItem::ShowCd() {
    const auto heroes = Model<HeroModel>();
    if (!heroes) return;  // the player has logged out
    const auto left = static_cast<int>(heroes->GetGaChaLastTime(mIndex));
    CdText->SetText(Word("UI.HeroFreeRescueTime", {std::max(0, left)}));
    if (left > 0) return;
    OneCostImage->Owner().SetActive(false);
    // The repeated call stays on, so that the next tick looks again.
    if (StoredCalls() < 1) return;
    CancelCall(&DrawCardGroupItem::ShowCd);
    ShowFree();
    CdText->SetText(IsGolden() ? "" : Word("UI.FreeGetHero", {heroes->GetGaChaNorCount()}));
}

void DrawCardGroupItem::ShowCardInfo() { UIManager::OpenMenuUI(UIName::UI_GachaPackage, {mIndex}); }

// ---- Calling

void DrawCardGroupItem::HideParent(bool isShow) {
    // Sets the lock that GachaNow and GachaTimes test: false locks, true unlocks.
    IsStartNow = !isShow;
    if (ShopButton) ShopButton->SetInteractable(isShow);
}

void DrawCardGroupItem::GachaNow() {
    if (IsStartNow) return;
    HideParent(false);
    isFree ? Gacha() : Pay(1, {this, &DrawCardGroupItem::Gacha});
}

void DrawCardGroupItem::GachaTimes() {
    if (IsStartNow) return;
    HideParent(false);
    // The count is copied, so that the number paid for is also the number requested, even if
    // moreNum changes in between.
    Pay(moreNum, {this, [this, count = moreNum] { Recruit(count); }});
}

// Pays with tickets if the player has enough. Otherwise, the golden pool costs diamonds while it can bring heroes, and
// the common pool refuses.
void DrawCardGroupItem::Pay(int count, Delegate<void()> paid) {
    // Looks into the bag at each call, since the number of tickets may change while the purchase
    // is being offered; countRerouse dates from the last ChangeData.
    const auto hasTickets = [ticket = costId, count] {
        return Model<BagModel>()->GetBagInfoForId(ticket)->count >= count;
    };
    if (!(IsGolden() && hasHeroes_) && !hasTickets()) {
        UIManager::ShowNoticeByLangueKey("UI.UnableRecruit");
        return HideParent(true);
    }
    // Tickets and diamonds are not mixed: for 10 recruitments at 100 each, a player with 9 tickets
    // pays 1000 diamonds, and one with 10 tickets pays none.
    const int price = count * CallRules()->GetGashaponCostDiamond();
    // Chooses the means of payment at the moment of buying and keeps it in charge_, so that a
    // refund gives back the same thing. Called with true, charge_ deducts; with false, it returns.
    const auto buy = [this, price, paid, hasTickets, ticket = costId, count] {
        if (hasTickets())
            charge_ = [ticket, count](bool isPaid) {
                const auto bag = Model<BagModel>();
                isPaid ? bag->ReduceOwnItem(ticket, count) : bag->AddOwnItem(ticket, count);
            };
        else
            charge_ = [price](bool isPaid) { Model<ResourceModel>()->AddGameMoney(isPaid ? -price : price); };
        paid();
    };
    Purchase{.price = [=] { return hasTickets() ? 0 : price; },
             .buy = {this, buy},
             .cancelled = {this, [this] { HideParent(true); }}}
        .Offer(countRerouse >= count ? 0 : price);
}

void DrawCardGroupItem::Gacha() {
    // isFree is copied now, because the display may change before the rescue ends.
    AfterRescue({this, [this, free = isFree] { SendGacha(free); }});
}

void DrawCardGroupItem::Recruit(int count) {
    AfterRescue({this, [this, count] { SendRecruit(count); }});
}

void DrawCardGroupItem::AfterRescue(Delegate<void()> send) {
    if (DrawCardResultEffect::IsRescueOff()) return send();
    const auto assets = AssetManager::Instance();
    rescueMap_ = assets->LoadPrefab("RescueMap")->Instantiate();
    rescueMap_->SetPosition(kSkyPlace);
    // The window is moved out of the way rather than closed, since this item must live on to send
    // the request.
    GetComponentInParents<BaseUI>()->Owner().Rect()->SetAnchoredPosition(kWindowAway);
    rescueUi_ = assets->LoadPrefab(UIName::UI_RescueUI)->Instantiate(UIManager::GetMenuRoot());

    const auto touch = rescueMap_->GetComponent<RescueTouchMove>();
    const auto overlay = rescueUi_->GetComponent<RescueUI>();
    touch->SetUIController(overlay);
    overlay->SetAction({this, [this, send] {
                            GetComponentInParents<BaseUI>()->Owner().Rect()->SetAnchoredPosition({0, 0});
                            EndRescue();
                            send();
                        }});
    overlay->SetTouchController(touch);
}

void DrawCardGroupItem::EndRescue() {
    for (const auto& part : {rescueMap_, rescueUi_})
        if (part) part->Destroy();
}

// The map and the overlay aren't created below this item, so they must be removed here if it goes
// during a rescue.
void DrawCardGroupItem::OnDestroy() { EndRescue(); }

void DrawCardGroupItem::SendGacha(bool free) { Send({.type = mIndex, .count = 1, .free = free}, /*isSingle=*/true); }
void DrawCardGroupItem::SendRecruit(int count) { Send({.type = mIndex, .count = count}, /*isSingle=*/false); }

void DrawCardGroupItem::Send(const Msg::RecruitHero& request, bool isSingle) {
    // Emptied at once, so that a later Send can't carry out the same charge again; the handler of
    // the answer keeps its own copy for the refund.
    const auto charge = std::exchange(charge_, {});
    charge(true);
    OvrenEventManager::SendMessage(EventName::Refresh_DrawCardResultEffect, DrawCardResultEffect::kClear);
    CopyButtons(isSingle);
    Model<GachaModel>()->SetHadHeroDatas();
    ActionStart(isSingle ? static_cast<int>(DrawCardResultEffect::kPlaces) : -1);
    // The item can be gone when the answer comes, so self is checked before its uses, while the
    // refund and the waiting time don't depend on it. The number of stored calls is taken before
    // sending, because ExpectNextFree compares it with the later one.
    const auto answered = [self = Handle(this), request, isSingle, charge,
                           stored = StoredCalls()](const Ref<Msg::UpdateItemData>& answer) {
        if (answer->errorCode != 0) {
            charge(false);
            OvrenUtils::ErrorCodeShow(answer->errorCode);
        } else {
            if (request.free) ExpectNextFree(request.type, stored);
            if (self) self->SetItem(request.type, {});
            if (self) isSingle ? self->SetAgainOnceButton() : self->SetAgainMoreButton();
            if (isSingle) Model<HeroModel>()->ShowTispOnBuild();
        }
        if (self) self->Action(answer, request.type);
        if (request.free && HasFamousHero(*answer)) Model<PlayerInfoModel>()->CheckRateNotice();
        // Unlocks the item after an error as well as after a success.
        if (self) self->HideParent(true);
    };
    SendUnlessPending<Ref<Msg::UpdateItemData>>(request, answered);
}

void DrawCardGroupItem::CopyButtons(bool isSingle) {
    const auto colorOf = [](const Button& button) { return button.GetComponent<Graphic>()->GetColor(); };
    AgainOneBg->SetColor(colorOf(*OneButton));
    AgainMoreBg->SetColor(colorOf(*MoreButton->GetComponentInChildren<Button>(true)));
    if (isSingle) AgainDesc->SetText(OneDesc->GetText());
}

// Copies what the given picture and text show at the moment, so the prices must have been set
// before the call.
void DrawCardGroupItem::ShowAgainPrice(const Image& picture, const Text& price, bool isSingle) {
    AgainMore->Owner().Parent()->SetActive(true);
    AgainOneBg->Owner().SetActive(isSingle);
    AgainMoreBg->Owner().SetActive(!isSingle);
    AgainMore->SetSprite(picture.GetSprite());
    AgainMoney->SetText(price.GetText());
}
