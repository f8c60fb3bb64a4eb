#include "tests/support/AutoPlayer.h"

#include <chrono>
#include <fstream>
#include <thread>

#include "engine/Dice.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/Mask.h"
#include "engine/controls/InputField.h"
#include "engine/controls/ScrollView.h"
#include "engine/device/Screen.h"
#include "engine/input/Input.h"
#include "engine/input/TouchRouter.h"
#include "engine/physics/Collider.h"
#include "engine/render/Camera.h"
#include "engine/render/Window.h"

namespace {

constexpr size_t kMaxDescribed = 80;
constexpr float kFaintest = 0.05f;  // anything with a lower opacity counts as invisible

// ---- Places of elements ----

Vector2 CenterOf(const SceneObject& object) {
    if (const UIRect* rect = object.Rect()) return rect->LocalToScreen(rect->LocalRect().Center());
    const auto camera = Camera::Main();
    if (!camera) throw PlayError(object.Path() + " stands in space, and no camera shows it");
    const auto body = object.GetComponentInChildren<Collider>();
    const Vector3 point = camera->WorldToScreen(body ? body->Owner().PointToWorld(body->center) : object.Position());
    return point.z > 0 ? Vector2(point) : Vector2(-1);
}

bool IsOnScreen(const SceneObject& object) {
    const Vector2 center = CenterOf(object);
    if (!Rect{0, 0, Screen::Size().x, Screen::Size().y}.Contains(center)) return false;
    float alpha = 1;
    for (Handle<SceneObject> parent = object.Parent(); parent; parent = parent->Parent()) {
        if (const auto group = parent->GetComponent<CanvasGroup>()) alpha *= group->Alpha();
        if (parent->GetComponent<RectMask>() && !parent->Rect()->ContainsScreenPoint(center)) return false;
    }
    return alpha > kFaintest;
}

// Whether one object is drawn over another.
bool IsOver(const SceneObject& upper, const SceneObject& lower) {
    const auto orderOf = [](const SceneObject& object) {
        const auto canvas = object.Rect() ? object.Rect()->GetCanvas() : nullptr;
        return canvas ? canvas->Order() : 0;
    };
    if (orderOf(upper) != orderOf(lower)) return orderOf(upper) > orderOf(lower);
    const auto placeOf = [](const SceneObject& object) {
        std::vector<int> place{object.SiblingIndex()};
        for (auto parent = object.Parent(); parent; parent = parent->Parent()) place.push_back(parent->SiblingIndex());
        return std::vector<int>(place.rbegin(), place.rend());
    };
    return placeOf(upper) > placeOf(lower);
}

bool IsSeen(const SceneObject& object) {
    if (!IsOnScreen(object)) return false;
    const auto top = Canvas::GraphicAt(CenterOf(object));
    return !top || top->Owner().IsInside(object) || !IsOver(top->Owner(), object);
}

// Returns what a touch on the object's middle would reach if that is the object or the control that it belongs to.
const SceneObject* TouchedOf(const SceneObject& object) {
    const auto top = Canvas::GraphicAt(CenterOf(object));
    if (!top) return nullptr;
    const SceneObject& touched = top->Owner();
    const auto control = touched.GetComponentInParents<Control>();
    const bool isIts =
        touched.IsInside(object) || object.IsInside(touched) || (control && object.IsInside(control->Owner()));
    return isIts ? &touched : nullptr;
}

bool IsReachable(const SceneObject& object) {
    if (!TouchRouter::IsOn() || !IsOnScreen(object)) return false;
    return object.Rect() ? TouchedOf(object) != nullptr : !Canvas::GraphicAt(CenterOf(object));
}

// Returns whether a tap on the object would have an effect now. Taps that come too soon after a change have none.
bool IsTouchable(const SceneObject& object) {
    if (!IsReachable(object)) return false;
    return !object.Rect() || TouchRouter::CanPress(TouchedOf(object), CenterOf(object));
}

// ---- Names of elements ----

std::string WithoutTags(const std::string& text) {
    std::string plain;
    bool isInside = false;
    for (const char letter : text) {
        if (letter == '<') isInside = true;
        if (!isInside) plain += letter;
        if (letter == '>') isInside = false;
    }
    return plain;
}

std::string TextOf(const SceneObject& object) {
    const auto text = object.GetComponent<Text>();
    return text && text->IsActive() ? WithoutTags(text->GetText()) : "";
}

std::string_view NameOf(const SceneObject& object) {
    const std::string_view name = object.Name();
    return name.substr(0, name.find("(Clone)"));
}

bool IsCalled(const SceneObject& object, std::string_view name) {
    if (NameOf(object) == name || object.Name() == name) return true;
    const std::string text = TextOf(object);
    return text == name || (AutoPlayer::means && AutoPlayer::means(text, name));
}

// Compares an object with a path such as "Sword/Buy": the last part is its own name, the others are names of its
// parents.
bool Matches(const SceneObject& object, std::string_view path) {
    const size_t slash = path.rfind('/');
    if (IsCalled(object, path)) return true;  // the slash is part of a text, such as "3/10"
    if (slash == std::string_view::npos || !IsCalled(object, path.substr(slash + 1))) return false;
    for (auto parent = object.Parent(); parent; parent = parent->Parent())
        if (Matches(*parent, path.substr(0, slash))) return true;
    return false;
}

// ---- Search ----

template <class Visit>
void ForEachActive(const SceneObject& object, const Visit& visit) {
    if (!object.IsActive()) return;
    if (object.Parent() || !object.Name().empty()) visit(object);
    for (const SceneObject* child : object.Children()) ForEachActive(*child, visit);
}

Handle<SceneObject> FindWhere(std::string_view element, bool (*test)(const SceneObject&)) {
    int wanted = 1;
    if (const size_t mark = element.rfind('#'); mark != std::string_view::npos && mark + 1 < element.size()) {
        wanted = std::atoi(std::string(element.substr(mark + 1)).c_str());
        if (wanted > 0) element = element.substr(0, mark);
    }
    Handle<SceneObject> found;
    for (const SceneObject* root : SceneRoots())
        ForEachActive(*root, [&](const SceneObject& object) {
            if (!found && Matches(object, element) && test(object) && --wanted <= 0)
                found = const_cast<SceneObject*>(&object);
        });
    return found;
}

// ---- Hands ----

AutoPlayer::Hands ChooseHands() {
    const char* const name = std::getenv("HANDS");
    const std::string_view wish = name ? name : "usual";
    if (wish == "usual") return {0.05f, 0.25f, 0, 15};
    if (wish == "slow") return {0.6f, 0.6f, 0, 15};
    if (wish == "mouse") return {0.05f, 0.15f, 3, 6};  // moves a little when it is clicked
    if (wish == "still") return {0, 0, 0, 0};          // like a machine's finger
    if (wish == "hasty") return {0.04f, 0.08f, 0, 15, 3};
    throw PlayError(fmt::format("HANDS={} are nobody's: they are usual, slow, mouse, still or hasty", wish));
}

float Tremble(float least, float most) { return std::uniform_real_distribution(least, most)(Dice::HandSource()); }

}  // namespace

AutoPlayer::Hands AutoPlayer::hands = ChooseHands();

// ---- Looking at the screen ----

bool AutoPlayer::Sees(std::string_view element) const { return bool(FindWhere(element, IsSeen)); }

Handle<SceneObject> AutoPlayer::Find(std::string_view element) {
    Handle<SceneObject> found;
    WaitUntil([&] { return bool(found = FindWhere(element, IsSeen)); }, fmt::format("\"{}\" to appear", element));
    return found;
}

void AutoPlayer::WaitUntilGone(std::string_view element) {
    WaitUntil([&] { return !Sees(element); }, fmt::format("\"{}\" to go", element));
}

void AutoPlayer::WaitUntil(const std::function<bool()>& condition, std::string_view what) {
    for (double waited = 0; !condition(); waited += frameTime) {
        if (waited > patience)
            throw PlayError(fmt::format("waited {} s in vain for {}. On the screen: {}", patience, what, Describe()));
        Step();
        // A server or a loading thread needs a moment of real time.
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
}

std::string AutoPlayer::Describe() const {
    std::vector<std::string> seen;
    for (const SceneObject* root : SceneRoots())
        ForEachActive(*root, [&](const SceneObject& object) {
            const std::string text = TextOf(object);
            const auto control = object.GetComponent<Control>();
            if ((text.empty() && !control) || !object.Rect() || !IsSeen(object)) return;
            if (!text.empty()) seen.push_back(fmt::format("\"{}\"", text));
            if (control) seen.push_back(fmt::format("{} ({})", NameOf(object), control->GetClass().Name()));
        });
    if (seen.empty()) return "nothing with a text or to touch";
    const size_t rest = seen.size() - std::min(seen.size(), kMaxDescribed);
    seen.resize(seen.size() - rest);
    return fmt::format("{}{}", fmt::join(seen, ", "), rest > 0 ? fmt::format(" and {} more", rest) : "");
}

void AutoPlayer::TakePicture(const std::string& file) const {
    const auto picture = Window::Current().TakePicture();
    if (!picture) return LogWarning("there is no picture for {}", file);
    const std::vector<uint8_t> png = picture->EncodePng();
    std::ofstream output(file, std::ios::binary);
    output.write(reinterpret_cast<const char*>(png.data()), static_cast<std::streamsize>(png.size()));
    if (!output) throw PlayError("the picture cannot be written to " + file);
}

// ---- Time ----

void AutoPlayer::Step(int frames) {
    for (int i = 0; i < frames; ++i) Engine::Current().Frame(frameTime);
}

void AutoPlayer::Wait(double seconds) {
    for (; seconds > 0; seconds -= frameTime) Step();
}

// ---- Touching ----

Vector2 AutoPlayer::PointFor(const Place& place) {
    if (!place.object_ && place.element_.empty()) return place.point_;
    Handle<SceneObject> object = place.object_;
    const std::string name = object ? object->Path() : place.element_;
    WaitUntil(
        [&] {
            if (!place.element_.empty()) object = FindWhere(place.element_, IsReachable);
            return object && IsTouchable(*object);
        },
        fmt::format("\"{}\" to be touchable", name));
    return CenterOf(*object);
}

void AutoPlayer::Tap(const Place& place) {
    const Vector2 point = PointFor(place);
    const float way = Tremble(hands.leastRoll, hands.farthestRoll) * FingerPixel(), angle = Tremble(0, 360) * kDegrees;
    const Vector2 end = point + way * Vector2(std::cos(angle), std::sin(angle));
    for (int tap = 0; tap < hands.taps; ++tap) {
        if (tap > 0) Wait(0.07);
        Input::Current().PutTouch(0, TouchPhase::Began, point);
        Step();
        MoveFinger(0, point, end, Tremble(hands.shortest, hands.longest) - frameTime);
        Input::Current().PutTouch(0, TouchPhase::Ended, end);
        Step();
    }
}

void AutoPlayer::TapTwice(const Place& place) {
    const Vector2 point = PointFor(place);
    Tap(point);
    Tap(point);
}

void AutoPlayer::Hold(const Place& place, double seconds) {
    const Vector2 point = PointFor(place);
    Input::Current().PutTouch(0, TouchPhase::Began, point);
    Wait(seconds);
    Input::Current().PutTouch(0, TouchPhase::Ended, point);
    Step();
}

void AutoPlayer::MoveFinger(int finger, Vector2 from, Vector2 to, double seconds) {
    const int steps = std::max(static_cast<int>(std::lround(seconds / frameTime)), 1);
    for (int i = 1; i <= steps; ++i) {
        const float part = static_cast<float>(i) / static_cast<float>(steps);
        Input::Current().PutTouch(finger, TouchPhase::Moved, from + (to - from) * part);
        Step();
    }
}

void AutoPlayer::Drag(const Place& from, const Place& to, double seconds) {
    const Vector2 start = PointFor(from), end = PointFor(to);
    Input::Current().PutTouch(0, TouchPhase::Began, start);
    Step();
    MoveFinger(0, start, end, seconds);
    Wait(0.2);
    Input::Current().PutTouch(0, TouchPhase::Ended, end);
    Step();
}

void AutoPlayer::Swipe(const Place& from, Vector2 way, double seconds) {
    const Vector2 start = PointFor(from);
    Input::Current().PutTouch(0, TouchPhase::Began, start);
    Step();
    MoveFinger(0, start, start + way, seconds);
    Input::Current().PutTouch(0, TouchPhase::Ended, start + way);
    Step();
}

void AutoPlayer::Pinch(const Place& center, float fromGap, float toGap, double seconds) {
    const Vector2 middle = PointFor(center);
    const auto put = [&](TouchPhase phase, float gap) {
        Input::Current().PutTouch(0, phase, middle - Vector2(gap / 2, 0));
        Input::Current().PutTouch(1, phase, middle + Vector2(gap / 2, 0));
        Step();
    };
    put(TouchPhase::Began, fromGap);
    const int steps = std::max(static_cast<int>(std::lround(seconds / frameTime)), 1);
    for (int i = 1; i <= steps; ++i)
        put(TouchPhase::Moved, Lerp(fromGap, toGap, static_cast<float>(i) / static_cast<float>(steps)));
    put(TouchPhase::Ended, toGap);
}

void AutoPlayer::ScrollTo(std::string_view element, std::string_view list) {
    const auto view = Find(list)->GetComponentInChildren<ScrollView>();
    if (!view) throw PlayError(fmt::format("\"{}\" is no list that scrolls", list));
    const UIRect& viewport = view->Viewport();
    if (!FindWhere(element, IsTouchable)) Wait(0.5);  // lists in a window that is still opening don't scroll
    for (const float way : {0.4f, -0.4f}) {           // to the end, then back to the beginning
        const Vector2 half = view->vertical ? Vector2(0, viewport.Height() * way) : Vector2(-viewport.Width() * way, 0);
        const Vector2 middle = viewport.LocalRect().Center();
        for (Vector2 before(-9); glm::distance(before, view->Position()) > 0.001f;) {
            if (FindWhere(element, IsTouchable)) return;
            before = view->Position();
            Drag(viewport.LocalToScreen(middle - half), viewport.LocalToScreen(middle + half));
            Wait(0.3);
        }
    }
    throw PlayError(fmt::format("\"{}\" is nowhere in the list \"{}\". On the screen: {}", element, list, Describe()));
}

void AutoPlayer::Type(const Place& field, std::string_view text) {
    Tap(field);
    const auto selected = TouchRouter::Current().Selected();
    const auto input = selected ? selected->GetComponent<InputField>() : nullptr;
    if (!input) throw PlayError("there is no text field to type into. On the screen: " + Describe());
    input->Focus();
    if (text.empty()) return Press("Backspace");
    const size_t end = text.find_last_not_of('\n') + 1;
    Input::Current().PutText(std::string(text.substr(0, end)));
    Step();
    for (size_t i = end; i < text.size(); ++i) Press("Return");
}

void AutoPlayer::Press(const std::string& key) {
    Input::Current().PutKey(key, true);
    Step();
    Input::Current().PutKey(key, false);
    Step();
}
