/*
 * Builds the list of buffs as a flat row of lines: for each group a title, then its buffs with the
 * running ones first. The order is settled when InitUIData calls BuffData. A later ChangeBuff
 * event refreshes the cells but doesn't sort the lines again, so a buff started meanwhile keeps
 * its place.
 */
#include "city/screen/CityBuffViewUI.h"

#include "app/AppConfig.h"
#include "city/bag/BuffModel.h"
#include "core/OvrenUtils.h"
#include "events/shop/ShopModel.h"
#include "net/ModelManager.h"
#include "rules/BuffId.h"
#include "rules/ItemId.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/LoopScrollRect.h"
#include "ui/windows/UIManager.h"

BIND(CityBuffViewUI, loop, OpenShopUI)

namespace {

constexpr std::pair<BuffStateType, const char*> kGroups[] = {{BuffStateType::CombatEffect, "UI.CombatEffect"},
                                                             {BuffStateType::MilitaryStrategy, "UI.MilitaryStrategy"},
                                                             {BuffStateType::ResourceBuff, "UI.EffectOfResources"}};

// A buff that ends at this very second no longer counts as running, just as CityBuffCell shows
// time only while more than 0 seconds are left.
bool IsBuffRunning(const BuffModel::Row& row) {
    const auto buff = Model<BuffModel>()->GetBuffForId(row->GetID());
    return buff && buff->endTime > OvrenUtils::GetCurrentSeverTime();
}

}  // namespace

void CityBuffViewUI::InitUIData(const Values&) {
    // Refreshes the list when the push about a buff arrives, which may be after the response to the order that started
    // the buff.
    AddEventHandler(EventName::ChangeBuff, {this, [this](const Value&) { loop->RefreshCellsInPlaying(); }});
    BuffData();
}

void CityBuffViewUI::BuffData() {
    const auto config = AppConfig::Instance();
    std::vector<BuffResultDate> lines;
    for (const auto& [type, title] : kGroups) {
        lines.push_back({.Title = Word(title)});
        auto buffs = Model<BuffModel>()->GetBuffListForBuffType(type);
        if (!config || !config->OpenSub)
            std::erase_if(buffs, [](const auto& buff) { return buff->GetID() == BuffId::Subscription; });
        // Stable, so both halves keep the model's order: A, B, C, D with B and D running becomes
        // B, D, A, C.
        std::ranges::stable_partition(buffs, IsBuffRunning);
        for (const auto& buff : buffs) lines.push_back({.buffstate = buff});
    }
    FillCells(loop, lines);
}

void CityBuffViewUI::OpenShopUI() { ShopModel::ShowInShop(ItemId::Shield8H); }
