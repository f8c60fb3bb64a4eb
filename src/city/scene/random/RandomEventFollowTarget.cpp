/*
 * Holds the figure at one place in the city and the tip on the HUD that belongs to it. Fill
 * replaces the figure, while the setters for an event store its id and offset and then create or
 * reuse the tip. Each late frame moves the tip to where this object appears on the screen.
 * ResetTips removes the event and its tip but leaves the figure standing.
 */
#include "city/scene/random/RandomEventFollowTarget.h"

#include "city/scene/OverScene.h"
#include "city/scene/random/RandomEventTips.h"
#include "content/AssetManager.h"
#include "gds/HeroNew.h"
#include "hero/roster/HeroRegalia.h"
#include "ui/windows/UIManager.h"

BIND(RandomEventFollowTarget)

static constexpr int kLastWithoutHalo = 10;  // step of quality

void RandomEventFollowTarget::SetPatrolNpc(int heroId) {
    Fill(HeroNewManager::Instance()->GetDataByID(heroId)->GetPatrolModel(), AssetManager::ArtResNpc_Path);
}

void RandomEventFollowTarget::SetRewardNpc(const std::string& model) { Fill(model, AssetManager::ArtResMapEvent_Path); }

void RandomEventFollowTarget::Fill(const std::string& model, std::string_view folder) {
    if (patrolNpc) patrolNpc->DestroyNow();
    const auto look = AssetManager::Instance()->LoadPrefab(model, folder);
    patrolNpc = look ? look->Instantiate(&Owner()) : nullptr;
    const auto regalia = patrolNpc ? patrolNpc->GetComponentInChildren<HeroRegalia>() : nullptr;
    if (regalia) regalia->DressAtMost(kLastWithoutHalo);
    // Without a figure the place switches itself off, and OnDisable then hides the tip as well.
    Owner().SetActive(bool(patrolNpc));
}

void RandomEventFollowTarget::SetQuestionId(int id, Vector2 place) {
    eventId = id;
    offset = place;
    InitTips(EventMark::Question);
}

void RandomEventFollowTarget::SetRewardId(int id, Vector2 place) { SetQuestionId(id, place); }

void RandomEventFollowTarget::SetStoryId(int id, Vector2 place) {
    eventId = id;
    offset = place;
    InitTips(EventMark::Story);
}

// One tip serves for successive events: it is created at first need, and later calls only change
// its mark.
void RandomEventFollowTarget::InitTips(EventMark mark) {
    if (!recTransform) {
        const auto tips = AssetManager::Instance()->LoadPrefab("RandomEvent_tips");
        if (!tips) return;
        recTransform = tips->Instantiate(UIManager::GetHUDRoot());
    }
    recTransform->GetComponent<RandomEventTips>()->Init(mark);
}

void RandomEventFollowTarget::ResetTips() {
    if (recTransform) recTransform->DestroyNow();
    recTransform = nullptr;
    eventId = -1;
    offset = Vector2(0);
}

void RandomEventFollowTarget::OnLateFrame() {
    if (!recTransform) return;
    recTransform->SetActive(true);
    PlaceOverScene(*recTransform, Owner().Position());
    recTransform->SetLocalScale(Vector3(SignScale()));
    // The offset is added after the placement, in each frame, because the placement knows only the
    // object's position.
    recTransform->SetLocalPosition(recTransform->LocalPosition() + Vector3(offset, 0));
}

// The tip hangs under the HUD and not under this object, so it wouldn't vanish by itself.
// OnLateFrame shows it again.
void RandomEventFollowTarget::OnDisable() {
    if (recTransform) recTransform->SetActive(false);
}
