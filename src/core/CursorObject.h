#pragma once

class CursorManager;

// Changes the picture of the mouse pointer while the mouse is over this object; see CursorManager.
class CursorObject : public Component, public PointerHandler {
public:
    void OnPointerEnter(const PointerEvent&) override { isPointedAt_ = true; }
    void OnPointerExit(const PointerEvent&) override { isPointedAt_ = false; }

    void OnStart() override;
    void OnFrame() override;
    void OnDisable() override { isPointedAt_ = false; }

private:
    BOUND(CursorObject)
    std::string cursorTag;
    Handle<CursorManager> mang;  // the CursorManager of this scene; nothing if it has none
    bool isPointedAt_ = false;
};
