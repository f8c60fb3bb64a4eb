#pragma once

namespace engine {
class Text;
class UIRect;
}  // namespace engine

// Keeps a frame, such as that of a speech bubble, as large as its text with a margin.
class TextFitter : public Component {
public:
    void UpdateText();  // call after a change of the text; the frame fits at once
    bool HasFrame() const { return bool(Rect); }

private:
    BOUND(TextFitter)
    Handle<UIRect> Rect;
    Vector2 SizeOffset{100, 0};
    Handle<Text> Textshow;  // the text of its own object, unless the template names another
};
