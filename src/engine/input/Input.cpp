#include "engine/input/Input.h"

#include "engine/input/TouchRouter.h"

namespace engine {

namespace {

// Returns whether a finger only holds the device: it has been resting near the edge of the screen.
bool IsThumb(const Touch& touch) {
    constexpr double kRests = 0.5;
    const Vector2 room = Screen::Size(), edge(80 * FingerPixel()), at = touch.pressPosition;
    const bool isAtEdge = glm::any(glm::lessThan(glm::min(at, room - at), edge));
    return touch.IsDown() && isAtEdge && touch.IsStill() && Clock::RealTime() - touch.pressTime > kRests;
}

// Returns whether an input method goes on composing when this key goes down: it is a modifier, or no key but a text.
bool KeepsComposing(std::string_view key) {
    static constexpr std::string_view kEnds[] = {"Shift", "Ctrl", "Alt", "GUI", "AltGr", "lock", "Lock"};
    return key.empty() || std::ranges::any_of(kEnds, [&](std::string_view end) { return key.ends_with(end); });
}

bool HasKey(const std::vector<std::string>& keys, const std::string& key) {
    return std::find(keys.begin(), keys.end(), key) != keys.end();
}

}  // namespace

bool Input::IsKeyDown(const std::string& key) const { return HasKey(held_, key) && !HasKey(taken_, key); }
bool Input::IsKeyPressed(const std::string& key) const { return HasKey(pressed_, key); }
bool Input::IsKeyReleased(const std::string& key) const { return HasKey(released_, key); }

void Input::TakeKey(const std::string& key) { taken_.push_back(key); }

void Input::PutTouch(int finger, TouchPhase phase, Vector2 position) {
    coming_.emplace_back(Touch{finger, phase, position});
}

void Input::PutPointer(Vector2 position) {
    comingPointer_ = position;
    hasMouse_ = true;
}

void Input::PutKey(const std::string& key, bool down) { coming_.emplace_back(KeyChange{{key, ""}, down}); }
void Input::PutText(const std::string& text) { coming_.emplace_back(KeyChange{{"", text}}); }
void Input::PutComposedText(const std::string& text) {
    coming_.emplace_back(KeyChange{{"", text}, /*down=*/true, /*isComposed=*/true});
}
void Input::PutWheel(float steps) { comingWheel_ += steps; }

void Input::OnPhase(Phase phase) {
    if (phase != Phase::Input) return;
    BeginFrame();
    ApplyInOrder();
    if (std::ranges::count_if(touches_, &Touch::IsDown) > 1)
        for (Touch& touch : touches_)
            if (touch.IsDown()) touch.isAlone = false;
    if (!touches_.empty()) {
        comingPointer_ = touches_.front().Aim();
        lastTouch_ = Clock::RealTime();
    }
    pointer_ = comingPointer_;
    wheel_ = std::exchange(comingWheel_, 0);
    TouchRouter::Current().Route();
}

// In the background, the game isn't told when fingers and keys are released. So they are all released here, including
// those that would go down only in the next frame.
void Input::OnPause(bool paused) {
    if (!paused) return;
    for (const auto& change : std::vector(coming_)) {
        if (const auto touch = std::get_if<Touch>(&change))
            PutTouch(touch->finger, TouchPhase::Cancelled, touch->position);
        else
            PutKey(std::get<KeyChange>(change).stroke.key, false);
    }
    for (const Touch& touch : touches_) PutTouch(touch.finger, TouchPhase::Cancelled, touch.position);
    for (const std::string& key : held_) PutKey(key, false);
}

void Input::BeginFrame() {
    std::erase_if(touches_, [](const Touch& touch) { return !touch.IsDown(); });
    for (Touch& touch : touches_) {
        const bool counts = isMultiTouch || &touch == &touches_.front();
        touch.phase = counts ? TouchPhase::Stationary : TouchPhase::Cancelled;
        touch.delta = Vector2(0);
    }
    pressed_.clear();
    released_.clear();
    keystrokes_.clear();
}

// Processes the waiting changes in order. The release of a key that went down in this frame waits alone, because fast
// typing would otherwise fall behind on a slow device.
void Input::ApplyInOrder() {
    std::vector<KeyChange> releases;
    size_t applied = 0;
    for (; applied < coming_.size(); ++applied) {
        const auto touch = std::get_if<Touch>(&coming_[applied]);
        if (touch && !ApplyTouch(*touch)) break;
        if (touch) continue;
        const auto& change = std::get<KeyChange>(coming_[applied]);
        if (std::ranges::count(releases, change.stroke.key, [](const KeyChange& up) { return up.stroke.key; }) > 0)
            break;
        if (!ApplyKey(change)) releases.push_back(change);
    }
    coming_.erase(coming_.begin(), coming_.begin() + static_cast<ptrdiff_t>(applied));
    coming_.insert(coming_.begin(), releases.begin(), releases.end());
}

bool Input::ApplyTouch(const Touch& change) {
    if (change.phase == TouchPhase::Began && !composed_.empty()) {
        TypeComposedText();
        needsReset_ = true;
    }
    // If something has been typed in this frame, a press or release waits for the next one. TouchRouter processes
    // touches before typed text, so the text could otherwise go to another object.
    if (!keystrokes_.empty() && change.phase != TouchPhase::Moved) return false;
    const auto known = std::find_if(touches_.begin(), touches_.end(),
                                    [&](const Touch& touch) { return touch.finger == change.finger; });
    if (known == touches_.end()) {
        const bool isFirst = std::none_of(touches_.begin(), touches_.end(), [](auto& touch) { return touch.IsDown(); });
        if (change.phase != TouchPhase::Began) return true;
        if (DismissThumb()) return false;  // this finger comes down in the next frame, after the thumb's end
        if (!isMultiTouch && !isFirst) return true;
        Touch& touch = touches_.emplace_back(change);
        touch.pressPosition = touch.position;
        touch.pressTime = Clock::RealTime();
        return true;
    }
    // Each press is seen for a whole frame before the finger moves or lifts, so that quick taps aren't lost.
    if (known->phase == TouchPhase::Began || !known->IsDown()) return false;
    if (change.phase == TouchPhase::Began) {  // the message that this finger had lifted was lost
        known->phase = TouchPhase::Cancelled;
        return false;
    }
    known->delta += change.position - known->position;
    known->position = change.position;
    known->strayed = std::max(known->strayed, glm::length(known->position - known->pressPosition));
    known->phase = change.phase;
    return true;
}

// Cancels the touch of a finger that only holds the device, because another finger goes down. Returns false if there is
// none.
bool Input::DismissThumb() {
    const auto thumb = std::ranges::find_if(touches_, IsThumb);
    if (thumb == touches_.end()) return false;
    thumb->phase = TouchPhase::Cancelled;
    return true;
}

std::string Input::TakeComposedText() {
    if (!composed_.empty()) repeated_ = composed_;
    return std::exchange(composed_, "");
}

void Input::TypeComposedText() { keystrokes_.push_back({"", TakeComposedText()}); }

bool Input::ApplyKey(const KeyChange& change) {
    const auto& [key, text] = change.stroke;
    if (change.isComposed) {
        if (!text.empty()) repeated_.clear();
        composed_ = text;
        return true;
    }
    if (!text.empty() && text == repeated_) {
        repeated_.clear();
        return true;
    }
    if (!change.down) {
        if (HasKey(pressed_, key)) return false;
        if (std::erase(held_, key) > 0) released_.push_back(key);
        std::erase(taken_, key);
        return true;
    }
    if (!KeepsComposing(key)) {
        if (isEditingText) repeated_.clear();  // this key comes after the repeated text, which won't come any more
        if (!composed_.empty()) TypeComposedText();
    }
    if (!key.empty() && !HasKey(held_, key)) {
        held_.push_back(key);
        pressed_.push_back(key);
    }
    keystrokes_.push_back(change.stroke);
    return true;
}

}  // namespace engine
