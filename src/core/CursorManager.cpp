#include "core/CursorManager.h"

#include "core/CursorObject.h"
#include "engine/Stage.h"
#include "engine/render/CutOut.h"
#include "engine/render/Window.h"

BIND(CursorManager::Cursor, tag, picture)
BIND(CursorManager, cursor, hotSpot)
BIND(CursorObject, cursorTag)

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
