#pragma once

// Makes a frame, such as that of a speech bubble, as large as its text with a margin.
class TextFitter : public Component {
public:
    void UpdateText();  // fits the frame to the text at once; call it after a change of the text
    bool HasFrame() const { return bool(Rect); }

private:
    BOUND(TextFitter)
    Handle<UIRect> Rect;
    Vector2 SizeOffset{100, 0};
    Handle<Text> Textshow;  // the text that the frame fits: that of its own object, unless the template names another
};
