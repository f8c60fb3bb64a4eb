#pragma once
#include <memory>
#include <string>
#include <vector>

// Controls for developers' menus, which exist by being asked for in every frame:
//
//     if (gui.Button({20, 80, 200, 50}, "Add 1000 metal")) AddMetal(1000);
//     name = gui.TextField(gui.Flow({300, 50}), name);
//
// Places are in pixels from the upper left corner. What is not asked for again is gone.
class DebugGui {
public:
    // Everything stands on this object, which needs a rectangle.
    explicit DebugGui(Handle<SceneObject> surface);
    ~DebugGui();
    void BeginFrame();
    void EndFrame();

    void Label(const Rect& place, const std::string& text, int fontSize = 22, Color color = {});
    bool Button(const Rect& place, const std::string& text);  // whether it has been tapped
    bool Toggle(const Rect& place, const std::string& text, bool isOn);
    std::string TextField(const Rect& place, const std::string& text);
    void Box(const Rect& place);  // behind what follows

    // The next free place: beside the last one inside a row, as long as there is room, else below it.
    Rect Flow(Vector2 size);
    void BeginRow();
    void EndRow();
    void Space(float size);

    // What follows stands inside, and flows from below the title.
    void BeginWindow(const Rect& place, const std::string& title);
    void EndWindow();
    // What follows is seen through an opening, and can be scrolled. `position` is how far, from the upper left corner.
    void BeginScroll(const Rect& place, const Rect& content, Vector2& position);
    void BeginScroll(Vector2& position);  // in all the room that is left, around what flows
    void EndScroll();

    Color tint;  // of what follows, such as a button that is on

private:
    enum class Kind { Label, Button, Toggle, TextField, Box, Scroll };
    struct Element;
    // What controls stand on.
    struct Surface {
        Handle<SceneObject> object;
        Vector2 size{0}, origin{0}, flow{0};
        float rowHeight = 0;
        bool isRow = false, growsWithFlow = false;
        Vector2* scrollPosition = nullptr;
        Element* scroll = nullptr;
    };
    Element& Take(Kind kind, const Rect& place);
    void BreakLine();

    std::vector<std::unique_ptr<Element>> elements_;  // in the order in which they are asked for
    size_t next_ = 0;
    std::vector<Surface> surfaces_;  // the last one takes what follows
};

// Tints the controls that are asked for while it lives.
class ZNGUITempColor {
public:
    ZNGUITempColor(DebugGui& gui, Color color) : gui_(gui), before_(std::exchange(gui.tint, color)) {}
    ZNGUITempColor(const ZNGUITempColor&) = delete;
    ~ZNGUITempColor() { gui_.tint = before_; }

private:
    DebugGui& gui_;
    const Color before_;
};

// A component that shows such controls over the whole game.
class DebugScreen : public Component {
public:
    virtual void OnGUI(DebugGui& gui) = 0;

    void OnFrame() override;
    void OnDisable() override;

private:
    BOUND(DebugScreen)

    Handle<SceneObject> canvas_, surface_;
    std::unique_ptr<DebugGui> gui_;
};
