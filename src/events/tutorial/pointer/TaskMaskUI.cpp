/*
 * Turns clicks on the mask into calls of one handler. OnCreate subscribes to the trigger; OnClick
 * looks up the area at the pointer's position and passes the result to the handler stored by
 * SetCallBack.
 */
#include "events/tutorial/pointer/TaskMaskUI.h"

#include "engine/input/Input.h"
#include "ui/widgets/EventTriggerListener.h"
#include "ui/windows/UIMaskManager.h"

BIND(TaskMaskUI, maskManager, trigger)

void TaskMaskUI::OnCreate() { trigger->onPointerClick.Add(this, &TaskMaskUI::OnClick); }
void TaskMaskUI::AddClickArea(Handle<UIRect> tf) { maskManager->AddClickArea(std::move(tf)); }
void TaskMaskUI::SetCallBack(TaskClickHandle handle) { m_callback = std::move(handle); }

void TaskMaskUI::OnClick(Handle<SceneObject> /*go*/) {
    m_callback(maskManager->OnClickScreen(Input::Current().PointerPosition()));
}
