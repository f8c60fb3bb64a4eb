#pragma once

// Controls for developers' menus. Each frame requests its controls anew; one that isn't requested any more disappears:
//
//     if (gui.Button({20, 80, 200, 50}, "Add 1000 metal")) AddMetal(1000);
//     name = gui.TextField(gui.Flow({300, 50}), name);
//
// Positions are in pixels from the upper left corner.
class DebugGui {
public:
    // Creates the controls as children of `surface`, which needs a rectangle.
    explicit DebugGui(Handle<SceneObject> surface);
    ~DebugGui();
    void BeginFrame();
    void EndFrame();

    void Label(const Rect& place, const std::string& text, int fontSize = 22, Color color = {});
    bool Button(const Rect& place, const std::string& text);  // draws a button; returns whether it has just been tapped
    bool Toggle(const Rect& place, const std::string& text, bool isOn);
    std::string TextField(const Rect& place, const std::string& text);
    void Box(const Rect& place);  // draws a background behind the controls that follow

    // Returns the next free place for a control of this size: in a row beside the previous control if there is room,
    // otherwise below it.
    Rect Flow(Vector2 size);
    void BeginRow();
    void EndRow();
    void Space(float size);

    // Begins a window. The following controls are placed inside, below its title.
    void BeginWindow(const Rect& place, const std::string& title);
    void EndWindow();
    // Begins a scroll area for the following controls. `position` is the offset from the upper left corner.
    void BeginScroll(const Rect& place, const Rect& content, Vector2& position);
    // Begins a scroll area that fills the remaining room. Its content grows with the controls.
    void BeginScroll(Vector2& position);
    void EndScroll();

    Color tint;  // colour by which all controls are multiplied that are requested while it is set

private:
    enum class Kind { Label, Button, Toggle, TextField, Box, Scroll };
    struct Element;
    // A parent of controls: the screen, a window or a scroll area.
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

    // The existing controls, in the order in which a frame requests them.
    std::vector<std::unique_ptr<Element>> elements_;
    size_t next_ = 0;
    // The screen, then the open windows and scroll areas; new controls are placed in the last one.
    std::vector<Surface> surfaces_;
};

// Tints all controls that are requested while an instance exists.
class ZNGUITempColor {
public:
    ZNGUITempColor(DebugGui& gui, Color color) : gui_(gui), before_(std::exchange(gui.tint, color)) {}
    ZNGUITempColor(const ZNGUITempColor&) = delete;
    ~ZNGUITempColor() { gui_.tint = before_; }

private:
    DebugGui& gui_;
    const Color before_;
};

// A component that shows debug controls over the whole game.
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
