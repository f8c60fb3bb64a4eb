#pragma once
#include "city/bag/ItemInfoEntity.h"
#include "core/OvrenUtils.h"
#include "ui/widgets/CellName.h"
#include "ui/windows/UIMaskManager.h"

// Functions with which activities read, show and claim rewards.
namespace ActivityRewards {

using Items = std::vector<Ref<ItemInfoEntity>>;

// Converts rewards that the server has sent into items, sorted by their `index`.
Items Of(const std::vector<Ref<Msg::RewardInfo>>& rewards);

// Fills `parent` with a cell for each item. A tap on a cell opens the item's tip. While a tip is open, a tap on another
// cell only closes it; with `mask`, the same tap also opens the tip of that other cell. `cell` is a template with an
// ItemInfoDataCell.
void Show(const Items& items, const Handle<SceneObject>& parent, OvrenUtils::Cells& cells,
          const Handle<UIMaskManager>& mask = {}, std::string_view cell = CellName::NoItemName_cell);
void PopUp(const Items& items);  // shows items that the player has just received

// Claims the reward of an activity's task. When the server has agreed, calls `taken` and shows the items. If the
// activity is an event with tasks, also claims the rewards of all such events, as far as one popup has room for them.
// `earlier`: items that the popup shows, too.
void Claim(int activityId, const Ref<Msg::TaskInfo>& task, const Items& items, const std::function<void()>& taken,
           const Items& earlier = {});

}  // namespace ActivityRewards
