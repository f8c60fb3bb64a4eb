/*
 * Helps screens with rewards that fly to their counters, with blocking touches and with positions
 * on the screen. For a reward, the item's first effect selects a row of kHomes, which gives the
 * target and the weight. The weighted amount then gives the number of icons.
 */
#include "app/App.h"
#include "city/screen/DooberManager.h"
#include "city/screen/ResourceModel.h"
#include "content/AssetManager.h"
#include "core/OvrenDebug.h"
#include "core/OvrenEventManager.h"
#include "core/OvrenUtils.h"
#include "core/ZNGameState.h"
#include "engine/device/Screen.h"
#include "engine/input/Input.h"
#include "gds/ItemNew.h"
#include "platform/PluginManager.h"
#include "rules/EffectId.h"
#include "ui/windows/UIManager.h"

namespace {

// For items whose first effect is `effect`: the number of the target to which they fly (`flyType`), and how much one
// item counts when the number of flying icons is chosen (`weight`).
struct Home {
    int effect, flyType, weight;
    // Set only for items that count as a resource; ShowIconTween announces just these.
    std::optional<ResourcesType::Id> resource;
};
// With a weight of 250, each item for the bag gets its own icon, up to 10.
constexpr Home kBag{0, 1, 250, {}};
constexpr Home kHomes[] = {
    {ItemEffectId::Energy, 2, 1, ResourcesType::Energy},         {ItemEffectId::Metal, 3, 1, ResourcesType::Metal},
    {ItemEffectId::Adamantium, 4, 1, ResourcesType::Adamantium}, {ItemEffectId::Psychic, 5, 1, ResourcesType::Psychic},
    {ItemEffectId::Diamonds, 6, 1, ResourcesType::Coin},         {ItemEffectId::PlayerExp, 7, 200, {}},
};

Home HomeOf(const Ovren::GDS::ItemNew& item) {
    // Only the first number of the first effect matters. An item without effects gets 0 and so
    // goes to the bag.
    const int effect = item.GetEffect().empty() || item.GetEffect()[0].empty() ? 0 : item.GetEffect()[0][0];
    const auto found = std::ranges::find(kHomes, effect, &Home::effect);
    return found == std::end(kHomes) ? kBag : *found;
}

// Rounds up within each range, and the added numbers let the ranges join without a jump: 600 gives
// 3 icons, 1000 gives 4, 1001 gives 5, 12000 gives 7, 12001 gives 8, and 72000 or more gives 10.
int IconsFor(int64_t amount) {
    const auto parts = [amount](int size) { return static_cast<int>((amount + size - 1) / size); };
    if (amount <= 1000) return parts(250);
    if (amount <= 12000) return parts(4000) + 4;
    return amount <= 72000 ? parts(24000) + 7 : 10;
}

}  // namespace

void OvrenUtils::SetTouchAnything(bool isCcan, float times) {
    SetTouchUi(isCcan, times);
    App::EnableInputSystem(isCcan);
    // There may be no game state yet, and then only the windows and the input system are switched.
    if (const auto& state = App::GameState) state->SetTouchEnable(isCcan);
}

void OvrenUtils::SetTouchUi(bool isCcan, float) { UIManager::IgnoreRaycaster(isCcan); }

void OvrenUtils::SetTouchMulti(bool isOn) { Input::Current().isMultiTouch = isOn; }

Vector3 OvrenUtils::GetTipRewardTargetPosition(int flyType) {
    const UIManager& manager = *UIManager::Instance();
    // The order must match the flyType numbers in kHomes, which start at 1.
    const Vector3 places[] = {manager.BagPosition,        manager.EnergyPosition,  manager.MetalPosition,
                              manager.AdamantiumPosition, manager.PsychicPosition, manager.MoneyPosition,
                              manager.PlayerPosition,     manager.VipPosition,     manager.BoxPosition};
    // A flyType of 0 wraps to a huge number, so the one check below covers both ends and returns
    // the zero vector.
    const auto place = static_cast<size_t>(flyType - 1);
    return place < std::size(places) ? places[place] : Vector3(0);
}

void OvrenUtils::ShowIconTween(int id, int count, Vector3 startPos) {
    const auto item = ItemNewManager::Instance()->GetDataByID(id);
    if (!item) return;
    const Home home = HomeOf(*item);
    // Multiplies in 64 bits, because a large count times 250 could overflow an int.
    const int icons = IconsFor(int64_t{count} * home.weight);
    DooberManager::CreaterDoober({.startPos = startPos,
                                  .targetPos = GetTipRewardTargetPosition(home.flyType),
                                  .iconName = item->GetIcon(),
                                  .iconPath = AssetManager::Atlas_Item,
                                  .count = icons});
    if (!home.resource) return;
    const auto resource = static_cast<int>(*home.resource);
    // Sends the number of icons along with the true count, which the weight doesn't change.
    OvrenEventManager::SendMessage(EventName::Play_ResIconTween, Values{resource, icons, count});
}

Vector3 OvrenUtils::GetCenterPosition(const UIRect& rect) {
    // These two corners lie opposite each other, so their mean is the centre.
    const auto corners = rect.WorldCorners();
    return (corners[0] + corners[2]) / 2.0f;
}

Rect OvrenUtils::ScreenSafeArea() {
    const int height = PluginManager::GetDeviceSafeHeight();
    // Stores the new height and logs it only when it has changed.
    if (std::exchange(AppState::safeHeight, height) != height) OvrenDebug::Log(fmt::format("安全区Height: {}", height));
    const auto notch = static_cast<float>(height);
    // Leaves the same margin on both sides, so the area stays centred: a width of 2400 with a
    // height of 80 gives x 80 and width 2240.
    return {notch, 0, Screen::Size().x - 2 * notch, Screen::Size().y};
}
