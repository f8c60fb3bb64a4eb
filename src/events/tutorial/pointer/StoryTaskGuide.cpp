/*
 * Hangs a mark on the icon of the tasks and turns the next click into the opening of the story.
 * InitUIData registers the icon as a click area, Click asks the mask manager what was hit, and
 * LeadToStory closes the overlay, records the event and opens the tasks.
 */
#include "events/tutorial/pointer/StoryTaskGuide.h"

#include "content/AssetManager.h"
#include "core/extensions/CommonExtensions.h"
#include "engine/input/Input.h"
#include "events/tasks/TaskModel.h"
#include "net/ModelManager.h"
#include "platform/OvrenLocalEventLogManager.h"
#include "player/PlayerInfoModel.h"
#include "ui/widgets/EventTriggerListener.h"
#include "ui/windows/UIMaskManager.h"

BIND(StoryTaskGuide, maskManager, trigger)

void StoryTaskGuide::InitUIData(const Values& list) {
    trigger->onPointerClick.Add(this, &StoryTaskGuide::Click);
    const auto icon = CommonExtensions::FindGameObject(list[0].As<Handle<SceneObject>>(), "Task_ico");
    // Without an icon there is nothing to point at, so the tasks open at once. LeadToStory closes
    // this window, hence the delayed call instead of one in the middle of InitUIData.
    if (!icon) return CallAfter(0, [this] { LeadToStory(nullptr); });
    uiGuideGo =
        AssetManager::Instance()->LoadPrefab("ef_UI_PointNotice", AssetManager::Art_UIEffect_Path)->Instantiate(icon);
    uiGuideGo->SetActive(true);
    uiGuideGo->SetLocalPosition(Vector3(0));
    maskManager->AddClickArea(icon->Rect());
}

void StoryTaskGuide::Click(Handle<SceneObject> /*obj*/) {
    const auto hit = maskManager->OnClickScreen(Input::Current().PointerPosition());
    LeadToStory(hit ? hit->GetComponent<Button>() : nullptr);
}

void StoryTaskGuide::LeadToStory(const Handle<Button>& icon) {
    const auto tasks = Model<TaskModel>();
    CloseCurUI();
    // The number of the next chapter stands between "10" and "0": in chapter 2, the event is
    // "1030".
    OvrenLocalEventLogManager::RecordEventByGameServer(GameEventType::newstages,
                                                       fmt::format("10{}0", tasks->GetCurrentChapter() + 1));
    // `icon` is null if the tap missed the icon or the area has no Button.
    icon ? icon->Click() : tasks->OpenStorTask();
}

void StoryTaskGuide::CloseCurUI() {
    if (uiGuideGo) uiGuideGo->Destroy();
    CloseOnlyInCode();
    Model<PlayerInfoModel>()->playerUpgrade = true;
}

// Removes the mark on the icon here, because the back key closes the window without calling CloseCurUI.
void StoryTaskGuide::OnDestroy() {
    BaseUI::OnDestroy();
    if (uiGuideGo) uiGuideGo->Destroy();
}
