#include "hero/recruit/DrawCardGroupItem.h"

#include "city/bag/BagModel.h"
#include "city/screen/ResourceModel.h"
#include "core/OvrenUtils.h"
#include "engine/canvas/Image.h"
#include "engine/controls/Button.h"
#include "engine/text/Text.h"
#include "gds/ItemNew.h"
#include "hero/roster/HeroData.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

BIND(DrawCardGroupItem, faces, CdText, promise, OneButton, MoreGroup, OneCostImage, MoreCostImage, OneCostText,
     MoreCostText, MoreDescText, GachaNow, GachaTimes, ShowCardInfo)

void DrawCardGroupItem::Show(GachaModel::Pool pool, Delegate<void(const GachaModel::Results&)> called) {
    pool_ = pool;
    called_ = std::move(called);
    const auto heroes = GachaModel::GetHeroes(pool);
    for (size_t i = 0; i < std::min(faces.size(), heroes.size()); ++i) faces[i]->SetSprite(heroes[i]->GetIcon());
    Refresh();
    if (!IsCallPending(&DrawCardGroupItem::ShowCd)) CallEvery(1, &DrawCardGroupItem::ShowCd);
}

void DrawCardGroupItem::Refresh() {
    const auto model = Model<GachaModel>();
    const GachaModel::Call one = model->GetCall(pool_);
    ShowPrice(one, OneCostImage, OneCostText);
    UIManager::SetButtonInteractable(OneButton, one.isFree || one.ticket == 0 || GachaModel::GetTicketCount(pool_) > 0);
    const auto more = model->GetCalls(pool_);
    MoreGroup->SetActive(more.has_value());
    if (more) {
        ShowPrice(*more, MoreCostImage, MoreCostText);
        MoreDescText->SetText(LocalizationMgr::GetTextForKey("Btn.DeepRescueMonyTime", {more->count}));
    }
    promise->Owner().SetActive(pool_ == GachaModel::Golden);
    promise->SetText(LocalizationMgr::GetTextForKey("UI.DrawHeroRemainderTimes", {model->GoldRecruitCount()}));
    ShowCd();
}

void DrawCardGroupItem::ShowPrice(const GachaModel::Call& call, const Handle<Image>& picture,
                                  const Handle<Text>& text) const {
    picture->Owner().SetActive(!call.isFree);
    if (call.isFree) return text->SetText(LocalizationMgr::GetTextForKey("UI.Free"));
    if (call.ticket == 0) {
        picture->SetSprite(ResourceModel::GetResourceSprite(static_cast<int>(ResourcesType::Money)));
        return text->SetText(OvrenUtils::GetStrForNumber(int64_t{call.price}));
    }
    BagModel::SetItemIcon(picture, *ItemNewManager::Instance()->GetDataByID(call.ticket));
    text->SetText(fmt::format("{}/{}", GachaModel::GetTicketCount(pool_), call.price));
}

void DrawCardGroupItem::ShowCd() {
    const auto model = Model<GachaModel>();
    if (!model) return;
    const auto left = static_cast<int>(model->GetGaChaLastTime(pool_));
    const bool isOver = pool_ == GachaModel::Common && model->GetGaChaNorCount() < 1;
    if (isOver)
        CdText->SetText(LocalizationMgr::GetTextForKey("UI.OutOfTimes"));
    else if (left > 0)
        CdText->SetText(LocalizationMgr::GetTextForKey("UI.HeroFreeRescueTime", {left}));
    else
        CdText->SetText(pool_ == GachaModel::Common
                            ? LocalizationMgr::GetTextForKey("UI.FreeGetHero", {model->GetGaChaNorCount()})
                            : "");
}

// ---- Calling

void DrawCardGroupItem::GachaNow() { Gacha(Model<GachaModel>()->GetCall(pool_)); }

void DrawCardGroupItem::GachaTimes() {
    if (const auto calls = Model<GachaModel>()->GetCalls(pool_)) Gacha(*calls);
}

void DrawCardGroupItem::Gacha(const GachaModel::Call& call) {
    if (!call.isFree && call.ticket == 0)
        return OvrenUtils::OpenPurchaseUi(call.price, {this, [this, call] { Send(call); }});
    if (!call.isFree && GachaModel::GetTicketCount(pool_) < call.price)
        return UIManager::ShowNoticeByLangueKey("UI.UnableRecruit");
    Send(call);
}

void DrawCardGroupItem::Send(const GachaModel::Call& call) {
    GachaModel::Recruit(pool_, call, {this, [this](const GachaModel::Results& results) {
                                          Refresh();
                                          called_(results);
                                      }});
}

void DrawCardGroupItem::ShowCardInfo() { UIManager::OpenMenuUI(UIName::UI_GachaPackage, {static_cast<int>(pool_)}); }
