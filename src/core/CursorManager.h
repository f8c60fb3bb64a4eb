#pragma once

// Changes the picture of the mouse pointer to suit the thing below it. The list of pictures begins with the most
// important one; the last is the usual pointer.
class CursorManager : public Component {
public:
    struct Cursor {
        std::string tag;
        Ref<Sprite> picture;  // picture of the pointer; nothing means the device's own pointer
        BOUND_RECORD(Cursor)
    };

    void CursorSet(const std::string& state);  // requests a picture for this frame; the most important one wins
    const std::string& Shown() const { return shown_; }

    void OnLateFrame() override;

private:
    BOUND(CursorManager)
    std::vector<Cursor> cursor;
    Vector2 hotSpot{0};  // the pixel of the picture that lies on the pointed place, counted from the upper left corner
    std::string curState, shown_;
};
