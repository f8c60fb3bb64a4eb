/*
 * Connects each main-screen button, by its type, with a window and a source for its number.
 * OnCreate subscribes to the event or the model's notifications that the table names, and both end
 * in UpdateRedTips. A tap runs the action stored for the type, or else opens the window. Actions
 * and counters are shared by all buttons of a type and are looked up at each use, so they may also
 * be stored after the button was created.
 */
#include "ui/windows/MainUiButton.h"

#include "core/AudioManager.h"
#include "core/OvrenEventManager.h"
#include "net/ModelManager.h"
#include "ui/widgets/RedTipShow.h"
#include "ui/windows/UIManager.h"

BIND(MainUiButton, mButtonType, PrefabName, RedTip, Onclick)

namespace {

struct Kind {
    std::string_view window;
    // The event that updates the number on the button, or else the name of the model whose tip notifications do.
    std::optional<EventName> event;
    const char* model = nullptr;
};

// Types without an entry, such as MiniMap, get an empty Kind: no window, no event and no model.
// Without a stored action, a tap on them only plays the sound.
const Kind& KindOf(MainButtonType type) {
    static const std::map<MainButtonType, Kind> kinds = {
        {MainButtonType::Hero, {UIName::UI_HeroList, EventName::Refresh_ItemAwardSum}},
        {MainButtonType::Bag, {UIName::UI_BagView, EventName::Refresh_ItemAwardSum}},
        {MainButtonType::Alliance, {UIName::UI_Alliance, {}, "AllianceModel"}},
        {MainButtonType::Mail, {UIName::UI_Mail, {}, "MailModel"}},
        {MainButtonType::Head, {UIName::UI_Option}},
        {MainButtonType::Task, {UIName::UI_Task, EventName::Refresh_UnGetRewards}},
        {MainButtonType::Gacha, {UIName::UI_Gacha}},
        {MainButtonType::Resource, {UIName::UI_ResourceView}},
        {MainButtonType::Expedition, {UIName::UI_Expedition}},
        {MainButtonType::ActiveSkill, {UIName::UI_ActiveStrategy}},
        {MainButtonType::FirstGift, {UIName::UI_Chargepackage_win}},
        {MainButtonType::WarDamage, {UIName::UI_Damagepackage_win}},
    };
    // Static, because the function returns a reference to it.
    static const Kind none;
    const auto found = kinds.find(type);
    return found == kinds.end() ? none : found->second;
}

}  // namespace

void MainUiButton::OnCreate() {
    // Shows the counter's number from the start, or 0 for a type without a counter.
    UpdateRedTips(0);
    const Kind& kind = KindOf(mButtonType);
    if (kind.event) OvrenEventManager::RegisterMessage(*kind.event, this, &MainUiButton::UpdateRedTipsEvent);
    const auto model = kind.model ? ModelManager::GetInstance().GetModelForName(kind.model) : nullptr;
    if (model) model->RegisterTipNotify({this, &MainUiButton::UpdateRedTips});
}

// PrefabName counts only for OnlyUsePrefabName; the other types ignore it, even if the table has
// no window for them.
std::string_view MainUiButton::Window() const {
    return mButtonType == MainButtonType::OnlyUsePrefabName ? PrefabName : KindOf(mButtonType).window;
}

void MainUiButton::Onclick() {
    AudioManager::PlaySfx(AudioManager::BtnNormalSound);
    if (const auto action = actions_.find(mButtonType); action != actions_.end() && action->second)
        return action->second();
    if (const std::string_view window = Window(); !window.empty()) UIManager::OpenMenuUI(window);
}

// With a counter, `count` merely triggers an update: if 3 is passed and the counter returns 5, the
// button shows 5. RedTip may be unset for buttons without a number.
void MainUiButton::UpdateRedTips(int count) {
    if (const auto counter = counters_.find(mButtonType); counter != counters_.end() && counter->second)
        count = counter->second();
    if (RedTip) RedTip->ShowTips(count);
}

// An event that doesn't carry an int32 counts as 0, which still makes a stored counter count
// again.
void MainUiButton::UpdateRedTipsEvent(const Value& count) {
    UpdateRedTips(count.Is<int32_t>() ? count.As<int32_t>() : 0);
}
