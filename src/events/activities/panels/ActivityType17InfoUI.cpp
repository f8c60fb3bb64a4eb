/*
 * Lists what an activity lets the player find, with a picture, a text and the items for each
 * source. ShowActivity requests the drops from the server and the answer fills the list. Each cell
 * picks its texts and picture by the kind of drop, and asks the panel above it for the condition,
 * which comes from the activity's task at the same index. Its button closes the window and passes
 * the drop on to ActivityModel.
 */
#include "events/activities/panels/ActivityType17InfoUI.h"

#include "city/bag/ItemInfoEntity.h"
#include "events/tasks/TaskModel.h"
#include "gds/ActTask.h"
#include "gds/ItemNew.h"
#include "net/ServerRequests.h"
#include "rules/ActivityType.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/FillCells.h"
#include "ui/widgets/LoopScrollRect.h"
#include "ui/windows/UIManager.h"

BIND(ActivityType17InfoUI, title, scroll)
BIND(ActivityType17InfoCell, icon, titleText, desText, items, OpenGoBtn)

namespace {

struct DropKeys {
    const char *title, *text;
    int task;  // kind of task that has the same picture
};

// Returns nothing for a drop without items, of another type, or for fighting that names neither
// monsters nor bosses; the cell then has blank texts.
std::optional<DropKeys> KeysOfDrop(const Msg::ActDropData& drop) {
    if (drop.dropItems.empty()) return {};
    if (drop.type == DropSource::Gathering) return DropKeys{"DropActivityGatherTitle", "DropActivityGather", 1001};
    if (drop.type == DropSource::Collecting)
        return DropKeys{"DropActivityCollectingTitle", "DropActivityCollecting", 1701};
    if (drop.type != DropSource::Fighting || (drop.monsterIds.empty() && drop.bossIds.empty())) return {};
    // Fighting has three texts: only monsters, only bosses, or both. A drop with both takes the
    // picture for monsters.
    if (drop.bossIds.empty()) return DropKeys{"DropActivityFightingTitle", "DropActivityFighting", 1491};
    if (drop.monsterIds.empty()) return DropKeys{"DropActivityBossTitle", "DropActivityBoss", 1492};
    return DropKeys{"DropActivityHostilityTitle", "DropActivityHostility", 1491};
}

std::vector<Ref<ItemInfoEntity>> ItemsOf(const Msg::ActDropData& drop) {
    std::vector<Ref<ItemInfoEntity>> items;
    for (const auto& item : drop.dropItems)
        if (ItemNewManager::Instance()->GetDataByID(item->id))
            items.push_back(ItemInfoEntity::Of(item->id, item->count));
    return items;
}

}  // namespace

void ActivityType17InfoUI::ShowActivity() {
    title->InitTitle(activityInfo);
    RequestDropList(activityInfo->id);
}

void ActivityType17InfoUI::RequestDropList(int id) {
    const auto show = [this, id](const Ref<Msg::ActDropInfo>& answer) {
        // The panel may show another activity by the time the answer arrives; an answer for the
        // earlier one is dropped.
        if (activityInfo->id == id) FillCells(scroll, answer->actDropList);
    };
    FetchFromServer<Msg::ActDropInfo>(Msg::LoadActDropInfo{.id = id}, {this, show});
}

// The server lists the drops in the order of the activity's tasks.
std::string ActivityType17InfoUI::ConditionOf(int drop) const {
    const auto tasks = ActivityModel::GetActTaskType(activityInfo->id);
    // There can be more drops than tasks; those past the end get an empty condition.
    if (drop >= std::ssize(tasks)) return "";
    return TaskModel::GetTaskDesc(TaskGoal(tasks[drop]->GetTaskType(), tasks[drop]->GetParameter()),
                                  tasks[drop]->GetDescribe());
}

void ActivityType17InfoCell::ChangeData(int index, const Value& item) {
    dropData = item.As<Ref<Msg::ActDropData>>();
    const auto keys = KeysOfDrop(*dropData);
    // The cell reaches the panel through its parents, so it only works inside an
    // ActivityType17InfoUI.
    const auto panel = GetComponentInParents<ActivityType17InfoUI>();
    icon->SetSprite(TaskModel::GetTaskIcon(keys ? keys->task : 0));
    titleText->SetText(keys ? Word(keys->title) : "");
    // The cell's index has to equal the drop's place in the server's list, as ConditionOf uses it
    // to find the task.
    desText->SetText(keys ? Word(keys->text, {panel->ConditionOf(index)}) : "");
    OvrenUtils::AddItems(ItemsOf(*dropData), items, itemCells_, "TaskReward_cell");
}

void ActivityType17InfoCell::OpenGoBtn() {
    UIManager::CloseWithOutTime(false);
    ActivityModel::OnGetDropItem(dropData);
}
