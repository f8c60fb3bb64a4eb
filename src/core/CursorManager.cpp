#include "core/CursorManager.h"

#include "core/CursorObject.h"
#include "engine/Stage.h"
#include "engine/render/Sprite.h"
#include "engine/render/Window.h"

BIND(CursorManager::Cursor, tag, picture)
BIND(CursorManager, cursor, hotSpot)
BIND(CursorObject, cursorTag)

// The device wants a picture of its own, not a part of a larger one.
static Ref<Texture> CutOut(const Sprite& sprite) {
    const Texture& sheet = *sprite.texture;
    const int width = static_cast<int>(sprite.area.width), height = static_cast<int>(sprite.area.height);
    const int left = static_cast<int>(sprite.area.x), top = sheet.Height() - static_cast<int>(sprite.area.Top());
    const auto picture = MakeRef<Texture>(width, height);
    for (int row = 0; row < height; ++row)
        std::ranges::copy(sheet.Pixels().subspan(((top + row) * sheet.Width() + left) * 4, width * 4),
                          picture->Edit().begin() + row * width * 4);
    return picture;
}

void CursorManager::CursorSet(const std::string& state) {
    for (const Cursor& each : cursor) {
        if (each.tag == curState) return;
        if (each.tag == state) {
            curState = state;
            return;
        }
    }
}

void CursorManager::OnLateFrame() {
    if (cursor.empty()) return;
    const std::string wanted = std::exchange(curState, cursor.back().tag);
    if (wanted == shown_) return;
    shown_ = wanted;
    for (const Cursor& each : cursor)
        if (each.tag == wanted)
            return Window::Current().SetCursor(each.picture ? CutOut(*each.picture) : nullptr, hotSpot);
}

void CursorObject::OnStart() {
    if (const auto manager = SceneObject::Find("Cursor Manager")) mang = manager->GetComponent<CursorManager>();
}

void CursorObject::OnFrame() {
    if (isPointedAt_ && mang) mang->CursorSet(cursorTag);
}
