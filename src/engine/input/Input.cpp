#include "engine/input/Input.h"

#include "engine/input/TouchRouter.h"

namespace engine {

namespace {

bool HasKey(const std::vector<std::string>& keys, const std::string& key) {
    return std::find(keys.begin(), keys.end(), key) != keys.end();
}

// Takes in the changes that can be seen in this frame; from the first that can't, they wait for the next.
template <class Change, class Take>
void TakeInOrder(std::vector<Change>& changes, const Take& take) {
    size_t taken = 0;
    while (taken < changes.size() && take(changes[taken])) ++taken;
    changes.erase(changes.begin(), changes.begin() + static_cast<ptrdiff_t>(taken));
}

}  // namespace

bool Input::IsKeyDown(const std::string& key) const { return HasKey(held_, key) && !HasKey(taken_, key); }
bool Input::IsKeyPressed(const std::string& key) const { return HasKey(pressed_, key); }
bool Input::IsKeyReleased(const std::string& key) const { return HasKey(released_, key); }

void Input::TakeKey(const std::string& key) { taken_.push_back(key); }

void Input::PutTouch(int finger, TouchPhase phase, Vector2 position) {
    comingTouches_.push_back({finger, phase, position});
}

void Input::PutPointer(Vector2 position) {
    comingPointer_ = position;
    hasMouse_ = true;
}

void Input::PutKey(const std::string& key, bool down) { comingKeys_.push_back({{key, ""}, down}); }
void Input::PutText(const std::string& text) { comingKeys_.push_back({{"", text}}); }
void Input::PutWheel(float steps) { comingWheel_ += steps; }

void Input::OnPhase(Phase phase) {
    if (phase != Phase::Input) return;
    TakeTouches();
    TakeKeys();
    wheel_ = std::exchange(comingWheel_, 0);
    TouchRouter::Current();  // exists from the first input on, and so runs right after this
}

// In the background nobody hears of lifted fingers and keys.
void Input::OnPause(bool paused) {
    if (!paused) return;
    for (const Touch& touch : touches_) PutTouch(touch.finger, TouchPhase::Cancelled, touch.position);
    for (const std::string& key : held_) PutKey(key, false);
}

void Input::TakeTouches() {
    std::erase_if(touches_, [](const Touch& touch) { return !touch.IsDown(); });
    for (Touch& touch : touches_) {
        const bool counts = isMultiTouch || &touch == &touches_.front();
        touch.phase = counts ? TouchPhase::Stationary : TouchPhase::Cancelled;
        touch.delta = Vector2(0);
    }
    TakeInOrder(comingTouches_, [this](const Touch& change) { return Take(change); });
    if (std::ranges::count_if(touches_, &Touch::IsDown) > 1)
        for (Touch& touch : touches_) touch.isAlone &= !touch.IsDown();
    if (!touches_.empty()) comingPointer_ = touches_.front().position;
    pointer_ = comingPointer_;
}

bool Input::Take(const Touch& change) {
    const auto known = std::find_if(touches_.begin(), touches_.end(),
                                    [&](const Touch& touch) { return touch.finger == change.finger; });
    if (known == touches_.end()) {
        const bool isFirst = std::none_of(touches_.begin(), touches_.end(), [](auto& touch) { return touch.IsDown(); });
        if (change.phase != TouchPhase::Began || (!isMultiTouch && !isFirst)) return true;
        Touch& touch = touches_.emplace_back(change);
        touch.pressPosition = touch.position;
        touch.pressTime = Clock::RealTime();
        return true;
    }
    if (known->phase == TouchPhase::Began || !known->IsDown()) return false;
    if (change.phase == TouchPhase::Began) {  // its end got lost
        known->phase = TouchPhase::Cancelled;
        return false;
    }
    known->delta += change.position - known->position;
    known->position = change.position;
    known->strayed = std::max(known->strayed, glm::length(known->position - known->pressPosition));
    known->phase = change.phase;
    return true;
}

void Input::TakeKeys() {
    pressed_.clear();
    released_.clear();
    keystrokes_.clear();
    typed_.clear();
    // Who types fast on a slow device would fall behind if all waited with the keys that have just gone down.
    std::vector<KeyChange> releases;
    TakeInOrder(comingKeys_, [&](const KeyChange& change) {
        if (std::ranges::count(releases, change.stroke.key, [](const KeyChange& up) { return up.stroke.key; }) > 0)
            return false;
        if (!Take(change)) releases.push_back(change);
        return true;
    });
    comingKeys_.insert(comingKeys_.begin(), releases.begin(), releases.end());
}

bool Input::Take(const KeyChange& change) {
    const std::string& key = change.stroke.key;
    if (!change.down) {
        if (HasKey(pressed_, key)) return false;
        if (std::erase(held_, key) > 0) released_.push_back(key);
        std::erase(taken_, key);
        return true;
    }
    if (!key.empty() && !HasKey(held_, key)) {
        held_.push_back(key);
        pressed_.push_back(key);
    }
    typed_ += change.stroke.text;
    keystrokes_.push_back(change.stroke);
    return true;
}

}  // namespace engine
