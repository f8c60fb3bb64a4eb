/*
 * Turns calls repeated in each frame into lasting scene objects. BeginFrame rewinds a cursor, each
 * control call goes through Take, which reuses the object at the cursor or creates one, and
 * EndFrame destroys what is left over. A stack of surfaces decides which object becomes the parent
 * and where Flow puts the next control, so each Begin call needs its End call. DebugScreen
 * supplies a canvas and runs one such round per frame.
 */
#include "debug/menu/DebugGui.h"

#include "engine/controls/InputField.h"
#include "engine/controls/ScrollView.h"
#include "engine/device/Screen.h"

BIND(DebugScreen)

namespace {

constexpr float kGap = 10, kTitleHeight = 36;
constexpr float kCanvasHeight = 1080;

// Anchors and pivot are the upper left corner, and the y axis points up, so distances downwards
// become negative: a place at {20, 80} gets the anchored position {20, -80}.
void Put(const SceneObject& object, const Rect& place) {
    UIRect& rect = *Handle(object.Rect());
    rect.SetAnchors({0, 1}, {0, 1});
    rect.SetPivot({0, 1});
    rect.SetSizeDelta({place.width, place.height});
    rect.SetAnchoredPosition({place.x, -place.y});
}

// Sets the text, and also the object's name, so that tests can find the control by it.
void SetLabel(SceneObject& object, const std::string& text) {
    // The name doubles as a record of the text last set, so unchanged text costs only a
    // comparison.
    if (object.Name() == text) return;
    object.SetName(text);
    object.GetComponentInChildren<Text>()->SetText(text);
}

}  // namespace

// A control that outlives the frame. It is allocated separately because the click handler and
// Surface::scroll keep pointers to it, which must survive the growth of elements_.
struct DebugGui::Element : Object {
    Kind kind;
    Handle<SceneObject> object;
    bool isTapped = false;
    bool wasOn = false;  // state of the toggle after the last frame; if it is different now, the player has switched it
    std::string wasText;
    Vector2 wasPosition{0};
};

DebugGui::DebugGui(Handle<SceneObject> surface) : surfaces_{Surface{std::move(surface)}} {}
DebugGui::~DebugGui() = default;

void DebugGui::BeginFrame() {
    next_ = 0;
    // Keeps only the root object and drops the rest of the stack. The size is read anew, so the
    // layout follows a changed screen.
    surfaces_ = {{.object = surfaces_[0].object, .size = Screen::Size(), .flow = Vector2(kGap)}};
    tint = Color();
}

void DebugGui::EndFrame() {
    // Take also calls this in the middle of a frame, when next_ is the first control that doesn't
    // match. Going from the back removes the children of a window or scroll area before their
    // parent.
    while (elements_.size() > next_) {
        if (elements_.back()->object) elements_.back()->object->DestroyNow();
        elements_.pop_back();
    }
}

DebugGui::Element& DebugGui::Take(Kind kind, const Rect& place) {
    const Surface& surface = surfaces_.back();
    // Controls are recognised by their order. If the last frame requested a control of another kind or with another
    // parent here, that control and all later ones are destroyed and created anew.
    const auto isSame = [&](const Element& old) {
        return old.kind == kind && old.object && old.object->Parent() == surface.object;
    };
    if (next_ < elements_.size() && !isSame(*elements_[next_])) EndFrame();
    if (next_ == elements_.size()) {
        // Indexed by Kind, so the order must be that of the enum.
        static constexpr const char* kElements[] = {
            "<text/>",
            "<button padding='4' label.fontSize='22'/>",
            "<toggle label.fontSize='22'/>",
            "<input/>",
            "<panel/>",
            "<object><Image color='clear'/><RectMask/><ScrollView content='content'/>"
            "<object name='content' left='0' top='0' size='1'/></object>"};
        auto element = std::make_unique<Element>();
        element->kind = kind;
        element->object = Template::Parse(kElements[static_cast<int>(kind)], "debug menu")->Instantiate(surface.object);
        if (kind == Kind::Button)
            element->object->GetComponent<::Button>()->onClick.Add(
                {element.get(), [tapped = &element->isTapped] { *tapped = true; }});
        elements_.push_back(std::move(element));
    }
    Element& element = *elements_[next_++];
    // Places inside a scroll area count from the content's origin: if that is at x = 100, a
    // control at 120 lands at 20.
    Put(*element.object, {place.x - surface.origin.x, place.y - surface.origin.y, place.width, place.height});
    // Set on each request, because a reused control would otherwise keep the tint of an earlier
    // frame.
    if (const auto graphic = element.object->GetComponent<Graphic>()) graphic->SetTint(tint);
    return element;
}

void DebugGui::Label(const Rect& place, const std::string& text, int fontSize, Color color) {
    SceneObject& object = *Take(Kind::Label, place).object;
    SetLabel(object, text);
    object.GetComponent<Text>()->SetFontSize(fontSize);
    object.GetComponent<Text>()->SetColor(color);
}

void DebugGui::Box(const Rect& place) { Take(Kind::Box, place); }

bool DebugGui::Button(const Rect& place, const std::string& text) {
    Element& element = Take(Kind::Button, place);
    SetLabel(*element.object, text);
    // Take's click handler sets the flag; clearing it while reading reports a tap once.
    return std::exchange(element.isTapped, false);
}

bool DebugGui::Toggle(const Rect& place, const std::string& text, bool isOn) {
    Element& element = Take(Kind::Toggle, place);
    SetLabel(*element.object, text);
    const auto toggle = element.object->GetComponent<engine::Toggle>();
    // The caller's value is applied only if the player hasn't touched the toggle since the last
    // frame. Otherwise the player's state is returned, and the caller has to keep it: passing the
    // old value again in the next frame would switch the toggle back.
    if (toggle->IsOn() == element.wasOn) toggle->SetOn(isOn);
    return element.wasOn = toggle->IsOn();
}

std::string DebugGui::TextField(const Rect& place, const std::string& text) {
    Element& element = Take(Kind::TextField, place);
    const auto field = element.object->GetComponent<InputField>();
    // Works like Toggle: text typed since the last frame wins over the caller's text, which has to
    // be updated from the result.
    if (field->GetText() == element.wasText) field->SetText(text);
    return element.wasText = field->GetText();
}

// ---- Layout

Rect DebugGui::Flow(Vector2 size) {
    Surface& surface = surfaces_.back();
    // The first control of a line stays there even if it is too wide, since a new line would offer
    // no more room. In a surface 960 wide, a control of 300 at x = 700 would end at 1000 and moves
    // down.
    if (surface.flow.x > kGap && surface.flow.x + size.x > surface.size.x) BreakLine();
    const Rect place{surface.flow.x, surface.flow.y, size.x, size.y};
    // The tallest control decides the line's height: 40 and 60 side by side move the next line
    // down by 70.
    surface.rowHeight = std::max(surface.rowHeight, size.y + kGap);
    surface.flow.x += size.x + kGap;
    // Without BeginRow, each control gets a line of its own.
    if (!surface.isRow) BreakLine();
    return place;
}

void DebugGui::BreakLine() {
    Surface& surface = surfaces_.back();
    // Resetting the height makes a second break in a row harmless: it adds 0.
    surface.flow = {kGap, surface.flow.y + std::exchange(surface.rowHeight, 0.0f)};
}

void DebugGui::BeginRow() { surfaces_.back().isRow = true; }

void DebugGui::EndRow() {
    BreakLine();
    surfaces_.back().isRow = false;
}

void DebugGui::Space(float size) {
    Surface& surface = surfaces_.back();
    (surface.isRow ? surface.flow.x : surface.flow.y) += size;
}

void DebugGui::BeginWindow(const Rect& place, const std::string& title) {
    const Handle<SceneObject> panel = Take(Kind::Box, place).object;
    // The panel is pushed before the title is drawn, so that the title becomes its child. Flow
    // starts at 36 + 10 = 46, below the title.
    surfaces_.push_back({.object = panel, .size = {place.width, place.height}, .flow = {kGap, kTitleHeight + kGap}});
    Label({2 * kGap, kGap / 2, place.width, kTitleHeight}, title, 26);
}

void DebugGui::EndWindow() { surfaces_.pop_back(); }

void DebugGui::BeginScroll(const Rect& place, const Rect& content, Vector2& position) {
    Element& element = Take(Kind::Scroll, place);
    // The surface keeps the address of `position` until EndScroll writes to it, so the variable
    // must live that long.
    surfaces_.push_back({.object = &element.object->GetComponent<ScrollView>()->Content()->Owner(),
                         .size = {content.width, content.height},
                         .origin = {content.x, content.y},
                         .flow = Vector2(kGap),
                         .scrollPosition = &position,
                         .scroll = &element});
}

void DebugGui::BeginScroll(Vector2& position) {
    const Surface& around = surfaces_.back();
    // What is left below the controls so far: in a surface 700 high with the flow at 150, 700 -
    // 150 - 10 = 540.
    const Vector2 room(around.size.x, around.size.y - around.flow.y - kGap);
    BeginScroll({0, around.flow.y, room.x, room.y}, {0, 0, room.x, room.y}, position);
    surfaces_.back().growsWithFlow = true;
}

void DebugGui::EndScroll() {
    const Surface& surface = surfaces_.back();
    UIRect& content = *Handle(surface.object->Rect());
    // Growing content ends where the next line would start. A row must therefore be ended before
    // the scroll area, or its height is missing.
    const Vector2 size(surface.size.x, surface.growsWithFlow ? surface.flow.y : surface.size.y);
    content.SetSize(size);
    Vector2& position = *surface.scrollPosition;
    // If the menu's code has changed the scroll position since the last frame, the content follows.
    if (position != surface.scroll->wasPosition) {
        // Content 1000 high in a view of 540 can move by 460 at most, and content that fits stays
        // at 0. The clamp also turns an infinite position into the end of the content.
        const Vector2 farthest = glm::max(size - surface.scroll->object->Rect()->Size(), Vector2(0));
        content.SetAnchoredPosition(glm::clamp(position, Vector2(0), farthest) * Vector2(-1, 1));
    }
    // Reading the position back tells the caller how far the player has scrolled. Storing the same
    // value in wasPosition lets the next frame recognise a change made by the caller.
    position = surface.scroll->wasPosition = content.AnchoredPosition() * Vector2(-1, 1);
    surfaces_.pop_back();
}

// ---- The debug screen

void DebugScreen::OnFrame() {
    if (!canvas_) {
        canvas_ = Template::Parse(
                      "<object name='DebugScreen'><Canvas order='1000' ownOrder='true' match='1'/>"
                      "<object name='surface'/></object>",
                      "debug menu")
                      ->Instantiate(&Owner());
        surface_ = canvas_->FindInside("surface");
        // A new canvas needs a new DebugGui, as the old one holds controls of the destroyed
        // canvas.
        gui_ = std::make_unique<DebugGui>(surface_);
    }
    // Repeated in each frame to follow the screen's size. At a height of 2160 pixels the scale
    // below is 1080 / 2160 = 0.5.
    Put(*surface_, {0, 0, Screen::Size().x, Screen::Size().y});
    // Scales the controls so that one of their units is one pixel of the screen.
    surface_->SetLocalScale(Vector3(kCanvasHeight / Screen::Size().y));
    gui_->BeginFrame();
    OnGUI(*gui_);
    gui_->EndFrame();
}

void DebugScreen::OnDisable() {
    // Empties the handle too, so that the next OnFrame builds the canvas again.
    if (canvas_) std::exchange(canvas_, nullptr)->Destroy();
}
