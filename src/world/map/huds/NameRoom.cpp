#include "world/map/huds/NameRoom.h"

#include "city/screen/City.h"
#include "city/screen/TopBar.h"
#include "engine/canvas/Graphic.h"
#include "engine/device/Screen.h"
#include "world/map/WorldMapManager.h"

namespace {

constexpr int kFramesBetweenLooks = 15;  // the controls of the main screen rarely change
constexpr float kLargestControl = 0.5f;  // as a share of the screen's height; larger graphics only hold controls
constexpr float kNameAndIcon = 4;        // height of a name with the city's icon above it, in heights of the name

int64_t frame, lastLook = -kFramesBetweenLooks;
std::vector<Rect> controls, icons, taken;
Rect first;

Rect OnScreen(const UIRect& rect) {
    const auto corners = rect.WorldCorners();
    return {corners[0].x, corners[0].y, corners[2].x - corners[0].x, corners[2].y - corners[0].y};
}

bool Overlap(const Rect& one, const Rect& other) {
    return one.x < other.Right() && other.x < one.Right() && one.y < other.Top() && other.y < one.Top();
}

// Returns whether a part of the area lies outside the screen.
bool IsOverEdge(const Rect& area) {
    const Vector2 screen = Screen::Size();
    return area.x < 0 || area.y < 0 || area.Right() > screen.x || area.Top() > screen.y;
}

void FindControls() {
    if (std::abs(Clock::FrameCount() - lastLook) < kFramesBetweenLooks) return;
    lastLook = Clock::FrameCount();
    controls.clear();
    const auto& world = *WorldMapManager::Instance();
    const auto add = [](const SceneObject& window) {
        for (const auto& graphic : window.GetComponentsInChildren<Graphic>()) {
            if (!graphic->CatchesTouches()) continue;
            const Rect area = OnScreen(graphic->GetRect());
            if (area.height < kLargestControl * static_cast<float>(Screen::Height())) controls.push_back(area);
        }
    };
    if (world.CityUI) add(world.CityUI->Owner());
    if (world.GetTopBarObject()) add(world.GetTopBarObject()->Owner());
}

// Makes room for the names of a new frame. The icons and the first name are those of the previous frame.
void BeginFrame() {
    if (std::exchange(frame, Clock::FrameCount()) == Clock::FrameCount()) return;
    FindControls();
    taken = controls;
    taken.insert(taken.end(), icons.begin(), icons.end());
    icons.clear();
    taken.push_back(std::exchange(first, {}));
}

}  // namespace

void NameRoom::KeepFree(const UIRect& icon) {
    BeginFrame();                    // even if no name is on the screen, the icons of earlier frames must go
    constexpr float kMiddle = 0.6f;  // part of the icon that counts; a name may touch its edge
    const Rect all = OnScreen(icon);
    const float width = all.width * kMiddle, height = all.height * kMiddle;
    icons.push_back({all.x + (all.width - width) / 2, all.y + (all.height - height) / 2, width, height});
}

bool NameRoom::Take(const UIRect& name, bool isFirst) {
    BeginFrame();
    const Rect place = OnScreen(name);
    if (!isFirst && IsOverEdge(place)) return false;
    if (isFirst)
        first = {place.x, place.y, place.width, place.height * kNameAndIcon};
    else if (std::ranges::any_of(taken, [&](const Rect& other) { return Overlap(place, other); }))
        return false;
    taken.push_back(place);
    return true;
}

bool NameRoom::HasControl(const Rect& area) {
    FindControls();
    return std::ranges::any_of(controls, [&](const Rect& control) { return Overlap(area, control); });
}

bool NameRoom::IsCovered(const UIRect& element) {
    const Rect area = OnScreen(element);
    return IsOverEdge(area) || HasControl(area);
}
