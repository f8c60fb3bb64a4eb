#pragma once

namespace engine {
class Text;
class UIRect;
}  // namespace engine

// Keeps a frame as large as a text and a margin, such as that of a speech bubble.
class TextFitter : public Component {
public:
    void UpdateText();  // the text has changed: the frame fits before this returns
    bool HasFrame() const { return bool(Rect); }

private:
    BOUND(TextFitter)
    Handle<UIRect> Rect;
    Vector2 SizeOffset{100, 0};
    Handle<Text> Textshow;  // that of its own object, unless the template names another
};
