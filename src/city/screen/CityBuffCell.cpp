/*
 * Shows one line of the buff list, either a group title or a buff with its remaining time.
 * ChangeData fills the cell, and a null buffstate marks a title. For a buff, ShowBuff runs
 * BuffTime at once and then every second while time is left. BuffTime looks the buff up in
 * BuffModel on each call, so a prolonged buff shows its new end time.
 */
#include "city/screen/CityBuffCell.h"

#include "city/bag/BagModel.h"
#include "city/bag/BuffModel.h"
#include "content/AssetManager.h"
#include "core/OvrenEventManager.h"
#include "core/OvrenUtils.h"
#include "events/activities/ActivityModel.h"
#include "net/ModelManager.h"
#include "rules/BuffId.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

BIND(CityBuffCell, TitleCity, content, icon, Quality, itemName, desc, OverTime, slider, SpecialEffect, OpenaBuffBtn,
     PropOpenButton)

namespace {

// Pages of the events window with the subscription and the week card.
constexpr int kSubscriptionOffer = 42, kWeekCardOffer = 40;

// Ids of 0 or below don't count as items, so a list of {0} is treated like an empty one.
bool CanBeUsed(int item) { return item > 0; }

// Qualities 4, 2 and 3 give 2. The start value 5 caps the result, ids without a table row are
// skipped, and a list without a positive id gives 1.
int LowestQuality(const Ovren::GDS::BuffState& buff) {
    int lowest = 5;
    for (const int id : buff.GetCanUseItem())
        if (const auto item = ItemNewManager::Instance()->GetDataByID(id))
            lowest = std::min(lowest, item->GetQuality());
    return std::ranges::any_of(buff.GetCanUseItem(), CanBeUsed) ? lowest : 1;
}

}  // namespace

void CityBuffCell::OnCreate() {
    OvrenEventManager::RegisterMessage(EventName::RefreshBuffInterface, this, &CityBuffCell::RefreshData);
}

void CityBuffCell::ChangeData(int, const Value& item) {
    const auto line = item.As<BuffResultDate>();
    buffstate = line.buffstate;
    TitleCity->SetText(line.Title);
    TitleCity->Owner().SetActive(!buffstate);
    content->SetActive(bool(buffstate));
    // The cell may have shown a running buff before. Its timer must stop here, because BuffTime
    // reads buffstate, which is now null.
    if (!buffstate) return CancelCall(&CityBuffCell::BuffTime);
    const auto sprite = [](const std::string& name) {
        return AssetManager::Instance()->LoadSpriteFromAtlas(name, AssetManager::Atlas_Item);
    };
    icon->SetSprite(sprite(buffstate->GetIcon()));
    Quality->SetSprite(sprite(BagModel::GetQualityIcon(LowestQuality(*buffstate))));
    itemName->SetText(LocalizationMgr::GetTextForKey(buffstate->GetName()));
    desc->SetText(BuffModel::TextOf(*buffstate, buffstate->GetDes()));
    OpenaBuffBtn->SetActive(buffstate->GetID() != BuffId::BeginnersPeace);
    ShowBuff();
}

void CityBuffCell::RefreshData(const Value& item) {
    if (!buffstate) return;
    const auto& items = buffstate->GetCanUseItem();
    if (std::ranges::find(items, item.As<int>()) != items.end()) ShowBuff();
}

void CityBuffCell::ShowBuff() {
    CancelCall(&CityBuffCell::BuffTime);
    BuffTime();
    // BuffTime has just activated the slider only if time is left, so a buff that isn't running
    // gets no timer.
    if (slider->Owner().IsActive()) CallEvery(1, &CityBuffCell::BuffTime, 1);
}

void CityBuffCell::BuffTime() {
    const auto buff = Model<BuffModel>()->GetBuffForId(buffstate->GetID());
    const int left = buff ? static_cast<int>(buff->endTime - OvrenUtils::GetCurrentSeverTime()) : 0;
    SpecialEffect->SetActive(left > 0);
    slider->Owner().SetActive(left > 0);
    OverTime->SetText(left > 0 ? LocalizationMgr::GetTextForKey("UI.BuffEndTime", {OvrenUtils::GetHoursString(left)})
                               : "");
    if (left <= 0) return CancelCall(&CityBuffCell::BuffTime);
    // With 900 of 3600 seconds left, the slider stands at 0.25. The minimum of 1 prevents a
    // division by zero if start and end are equal.
    slider->SetFraction(static_cast<double>(left) / std::max(1, buff->endTime - buff->startTime));
}

// Opens the items of the buff. For a buff without items, opens the offer that includes it; the beginner's protection
// has none.
void CityBuffCell::PropOpenButton() {
    const int id = buffstate->GetID();
    if (std::ranges::any_of(buffstate->GetCanUseItem(), CanBeUsed)) {
        UIManager::OpenMenuUI(UIName::UI_UseBuffItem, {id, buffstate->GetItemQuickUseId()});
    } else if (id != BuffId::BeginnersPeace) {
        UIManager::CloseAllUi();
        UIManager::OpenMenuUI(UIName::UI_Activity, {ActivityOpenType::weal,
                                                    id == BuffId::Subscription ? kSubscriptionOffer : kWeekCardOffer});
    }
}
