/*
 * Drives two windows: one lists all offices with their seats, the other shows a proposal for
 * filling them at once. The first takes the offices from the tables, asks the server for the
 * seating, and redraws on RefreshHeroAppointmentUi, which HeroModel sends after storing the reply.
 * The second has HeroModel build the proposal, sends it on AutoAppoint, then closes and sends the
 * same event.
 */
#include "hero/offices/HeroAppointmentUi.h"

#include "core/EventName.h"
#include "core/OvrenEventManager.h"
#include "gds/HeroOfficial.h"
#include "hero/offices/AppointmentCellInfo.h"
#include "hero/roster/HeroModel.h"
#include "net/ModelManager.h"
#include "ui/widgets/BaseItemData.h"
#include "ui/widgets/FillCells.h"
#include "ui/widgets/LoopScrollRect.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UIName.h"

BIND(HeroAppointmentUi, LoopScroll, AppointAuto)
BIND(HeroAppointOneKeyUi, LoopScroll, AutoAppoint)

void HeroAppointmentUi::InitUIData(const Values&) {
    Values offices;
    for (const auto& [id, office] : HeroOfficialManager::Instance()->GetAllDataDict()) offices.push_back(office);
    FillCells(LoopScroll, offices);
    Model<HeroModel>()->AskHeroOfficialsList();
    AddEventHandler(EventName::RefreshHeroAppointmentUi, &HeroAppointmentUi::Refresh);
}

// The offices in the list stay the same and only their seats change, so the cells are redrawn
// without a new fill.
void HeroAppointmentUi::Refresh() { LoopScroll->RefreshCells(); }

void HeroAppointmentUi::AppointAuto() { UIManager::OpenPopupByName(UIName::UI_HeroAppointOneKey_win); }

Handle<BaseItemData> HeroAppointmentUi::GetCellObject(const Value& index) {
    const auto rows = LoopScroll->Content()->Owner().Children();
    if (rows.empty()) return nullptr;
    const auto wanted = static_cast<size_t>(index.As<int>());
    // An index past the existing rows gives the first row: with 4 rows, 7 gives row 0. A negative
    // index turns into a huge size_t and does the same.
    return rows[wanted < rows.size() ? wanted : 0]->GetComponent<AppointmentCellInfo>();
}

void HeroAppointmentUi::ScrollToCell(const Value&) {
    const Values& offices = LoopScroll->GetCurDataList();
    const auto found = std::ranges::find_if(offices, [](const Value& office) {
        return Model<HeroModel>()->HasFreeSeat(*office.As<Ref<Ovren::GDS::HeroOfficial>>());
    });
    if (found != offices.end()) LoopScroll->ScrollToShowIndex(static_cast<int>(found - offices.begin()));
}

void HeroAppointOneKeyUi::InitUIData(const Values&) {
    // Must come before the fill, because it rebuilds AllAttributeCellDatas.
    Model<HeroModel>()->InitAutoAppoint();
    FillCells(LoopScroll, Model<HeroModel>()->AllAttributeCellDatas);
}

void HeroAppointOneKeyUi::AutoAppoint() {
    Model<HeroModel>()->AutoAppointHeroC2S({this, &HeroAppointOneKeyUi::OnAppointed});
}

void HeroAppointOneKeyUi::OnAppointed() {
    CloseImmediate(false);
    OvrenEventManager::SendMessage(EventName::RefreshHeroAppointmentUi);
}
