/*
 * Finds the place that belongs to an event and puts its picture on the panels of this object.
 */
#include "events/activities/centre/EventScene.h"

#include "content/AssetManager.h"
#include "core/OvrenDebug.h"
#include "engine/canvas/RoundedPanel.h"

BIND(EventScene::Place, picture, events)
BIND(EventScene, place)

void EventScene::Show(const Ovren::GDS::ActivityCenter& activity) {
    const auto texture = AssetManager::Instance()->LoadTexture2D("Page" + PlaceOf(activity), ".jpg", "Places/");
    for (const auto& panel : Owner().GetComponentsInChildren<RoundedPanel>()) panel->SetTexture(texture);
}

// An event with the picture of another one, for example "Event.Talents" with "event_Rehearsal", can have a place of its
// own.
const std::string& EventScene::PlaceOf(const Ovren::GDS::ActivityCenter& activity) const {
    const std::string title = activity.GetActivityTitle(), icon = activity.GetActivityIcon();
    const auto placeOf = [&](const std::string& event) {
        return std::ranges::find_if(place, [&](const Place& one) { return std::ranges::count(one.events, event) > 0; });
    };
    // Drops the part up to the first dot, so "Event.Talents" is looked up as "Talents". Without a
    // dot, npos + 1 is 0 and the whole title is used.
    auto there = placeOf(title.substr(title.find('.') + 1));
    if (there == place.end()) there = placeOf(icon.substr(icon.find('_') + 1));
    if (there == place.end()) {
        OvrenDebug::LogError(fmt::format("the event {} has no place", title));
        // The first place serves as the default, so the list must not be empty.
        there = place.begin();
    }
    return there->picture;
}
