/*
 * Turns each frame's requests for controls into lasting scene objects. The nth request of a frame
 * is matched with the nth element kept from before: if the kinds agree the object is reused,
 * otherwise it and those after it are rebuilt. BeginFrame restarts the count and EndFrame destroys
 * what was not asked for. A tap or edit changes the element first and reaches the caller as the
 * result of its next request, so controls must be asked for in a steady order.
 */
#include "debug/DebugGui.h"

#include "engine/canvas/UIRect.h"
#include "engine/content/Template.h"
#include "engine/controls/Button.h"
#include "engine/controls/InputField.h"
#include "engine/controls/ScrollView.h"
#include "engine/controls/Toggle.h"
#include "engine/text/Text.h"

namespace {

constexpr float kGap = 10;

// Anchors and pivot sit at the parent's upper left, where y grows upwards, so y is negated: {20,
// 80, 200, 50} ends up at (20, -80).
void Put(const SceneObject& object, const Rect& place) {
    UIRect& rect = *Handle(object.Rect());
    rect.SetAnchors({0, 1}, {0, 1});
    rect.SetPivot({0, 1});
    rect.SetSizeDelta({place.width, place.height});
    rect.SetAnchoredPosition({place.x, -place.y});
}

// A player or test also finds the control by this name.
void SetLabel(SceneObject& object, const std::string& text) {
    if (object.Name() == text) return;
    object.SetName(text);
    object.GetComponentInChildren<Text>()->SetText(text);
}

}  // namespace

struct DebugGui::Element : Object {
    Kind kind;
    Handle<SceneObject> object;
    bool isTapped = false;
    bool wasOn = false;  // what the last frame knew; the player may have changed it since
    std::string wasText;
};

DebugGui::DebugGui(Handle<SceneObject> surface) : surfaces_{std::move(surface)} {}
DebugGui::~DebugGui() = default;

void DebugGui::BeginFrame() {
    next_ = 0;
    flow_ = Vector2(kGap);
    tint = Color();
}

void DebugGui::EndFrame() {
    while (elements_.size() > next_) {
        // Going from the back removes later controls first, so what stands in a scroll window goes
        // before the window.
        if (elements_.back()->object) elements_.back()->object->DestroyNow();
        elements_.pop_back();
    }
}

DebugGui::Element& DebugGui::Take(Kind kind, const Rect& place) {
    // What was here before is another control now: it and all that follows begin anew.
    if (next_ < elements_.size() && (elements_[next_]->kind != kind || !elements_[next_]->object)) {
        for (size_t i = next_; i < elements_.size(); ++i)
            if (elements_[i]->object) elements_[i]->object->DestroyNow();
        elements_.resize(next_);
    }
    if (next_ == elements_.size()) {
        // Indexed by Kind, so the order must match the enum.
        static constexpr const char* kElements[] = {
            "<text/>", "<button/>", "<toggle/>", "<input/>",
            "<object><Image color='clear'/><RectMask/><ScrollView content='content'/>"
            "<object name='content' left='0' top='0' size='1'/></object>"};
        auto element = std::make_unique<Element>();
        element->kind = kind;
        element->object =
            Template::Parse(kElements[static_cast<int>(kind)], "debug menu")->Instantiate(surfaces_.back());
        // The handler keeps the address of isTapped, which stays valid as elements_ grows because
        // each Element has its own allocation.
        if (kind == Kind::Button)
            element->object->GetComponent<::Button>()->onClick.Add(
                {element.get(), [tapped = &element->isTapped] { *tapped = true; }});
        elements_.push_back(std::move(element));
    }
    Element& element = *elements_[next_++];
    Put(*element.object, place);
    if (const auto graphic = element.object->GetComponent<Graphic>()) graphic->SetTint(tint);
    return element;
}

void DebugGui::Label(const Rect& place, const std::string& text) { SetLabel(*Take(Kind::Label, place).object, text); }

bool DebugGui::Button(const Rect& place, const std::string& text) {
    Element& element = Take(Kind::Button, place);
    SetLabel(*element.object, text);
    // Reading clears the flag, so one tap yields true once.
    return std::exchange(element.isTapped, false);
}

bool DebugGui::Toggle(const Rect& place, const std::string& text, bool isOn) {
    Element& element = Take(Kind::Toggle, place);
    SetLabel(*element.object, text);
    const auto toggle = element.object->GetComponent<engine::Toggle>();
    // If the control still shows what was last returned, the caller's value wins. If the player
    // switched it from off to on, isOn is ignored this once and true is returned.
    if (toggle->IsOn() == element.wasOn) toggle->SetOn(isOn);
    return element.wasOn = toggle->IsOn();
}

std::string DebugGui::TextField(const Rect& place, const std::string& text) {
    Element& element = Take(Kind::TextField, place);
    const auto field = element.object->GetComponent<InputField>();
    // The same rule as in Toggle. The caller must keep the result, or its old text replaces the
    // edit in the next frame.
    if (field->GetText() == element.wasText) field->SetText(text);
    return element.wasText = field->GetText();
}

// Outside a row, a size of 300 by 50 at (10, 10) moves the flow to (10, 70); inside one, to (320,
// 10).
Rect DebugGui::Flow(Vector2 size) {
    const Rect place{flow_.x, flow_.y, size.x, size.y};
    rowHeight_ = std::max(rowHeight_, size.y + kGap);
    flow_.x += size.x + kGap;
    if (!isRow_) EndRow();
    return place;
}

void DebugGui::EndRow() {
    flow_ = {kGap, flow_.y + std::exchange(rowHeight_, 0.0f)};
    isRow_ = false;
}

void DebugGui::BeginScroll(const Rect& place, Vector2 contentSize) {
    const auto content = Take(Kind::Scroll, place).object->GetComponent<ScrollView>()->Content();
    content->SetSize(contentSize);
    // New controls become children of the content until EndScroll, so the two calls must pair up.
    surfaces_.push_back(&content->Owner());
}

void DebugGui::EndScroll() { surfaces_.pop_back(); }
