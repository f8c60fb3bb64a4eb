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

    void Label(const Rect& place, const std::string& text);
    bool Button(const Rect& place, const std::string& text);  // whether it has been tapped
    bool Toggle(const Rect& place, const std::string& text, bool isOn);
    std::string TextField(const Rect& place, const std::string& text);

    // The next free place: beside the last one inside a row, else below it.
    Rect Flow(Vector2 size);
    void BeginRow() { isRow_ = true; }
    void EndRow();
    void Space(float height) { flow_.y += height; }

    // What follows is seen through a window, and can be scrolled.
    void BeginScroll(const Rect& place, Vector2 contentSize);
    void EndScroll();

    Color tint;  // of what follows, such as a button that is on

private:
    enum class Kind { Label, Button, Toggle, TextField, Scroll };
    struct Element;
    Element& Take(Kind kind, const Rect& place);

    std::vector<std::unique_ptr<Element>> elements_;  // in the order in which they are asked for
    size_t next_ = 0;
    std::vector<Handle<SceneObject>> surfaces_;  // the last one takes what follows
    Vector2 flow_{0};
    float rowHeight_ = 0;
    bool isRow_ = false;
};
