/*
 * Finds which registered area the tap hit, and calls m_callback only for a hit.
 */
#include "hero/recruit/DrawCardMaskUi.h"

#include "engine/input/Input.h"
#include "ui/windows/UIMaskManager.h"

BIND(DrawCardMaskUi)

void DrawCardMaskUi::OnClick(Handle<SceneObject> /*go*/) {
    if (const auto area = maskManager->OnClickScreen(Input::Current().PointerPosition())) m_callback(area);
}
