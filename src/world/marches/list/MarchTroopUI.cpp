#include "world/marches/list/MarchTroopUI.h"

#include "core/OvrenEventManager.h"
#include "net/ModelManager.h"
#include "world/marches/list/MarchTroopItem.h"
#include "world/model/WorldItemModel.h"

BIND(MarchTroopUI, marchTroop)

static void ShowMarch(MarchTroopItem& row, const Ref<Msg::MarchRecord>& record) {
    row.Owner().SetActive(record != nullptr);
    row.ChangeData(record);
}

void MarchTroopUI::OnCreate() {
    OvrenEventManager::RegisterMessage(EventName::MarchTroop_Update, this, &MarchTroopUI::MarchTroopUpdate);
    OvrenEventManager::RegisterMessage(EventName::MarchTroop_Init, this, &MarchTroopUI::InitMarchTroop);
    OvrenEventManager::RegisterMessage(EventName::Time_Redress, this, &MarchTroopUI::RedressTime);
    // The rows are prepared before the first frame, because the list of marches may arrive while the panel is still
    // hidden.
    for (const auto& row : marchTroop) {
        row->handlerItemData = {this, &MarchTroopUI::OnClickItem};
        row->Owner().SetActive(false);
    }
}

void MarchTroopUI::InitMarchTroop() {
    const auto& records = Model<WorldItemModel>()->GetRecords();
    for (size_t index = 0; index < marchTroop.size(); ++index)
        ShowMarch(*marchTroop[index], index < records.size() ? records[index] : nullptr);
}

void MarchTroopUI::MarchTroopUpdate(const Value& marchId) {
    const auto id = marchId.As<std::string>();
    const auto record = Model<WorldItemModel>()->GetSelfWorldMarchRecord(id);
    auto row = std::ranges::find_if(
        marchTroop, [&](const auto& shown) { return shown->SelfMarchRecord && shown->SelfMarchRecord->id == id; });
    if (row == marchTroop.end() && record)
        row = std::ranges::find_if(marchTroop, [](const auto& free) { return !free->SelfMarchRecord; });
    if (row != marchTroop.end()) ShowMarch(**row, record);
}

void MarchTroopUI::RedressTime() {
    for (const auto& row : marchTroop) row->Redress();
}

void MarchTroopUI::OnClickItem(Handle<BaseItemData> row) { row->Owner().GetComponent<MarchTroopItem>()->Follow(); }
