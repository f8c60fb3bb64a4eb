/*
 * Places canvas elements over objects in the 3D sky, opens stars for a moment, and picks which
 * stars of a region are visible. A star inherits the following from RescueCloudFollowTarget and
 * does nothing in OnFrame() until it has been given both an element and a camera.
 */
#include "hero/recruit/rescue/RescueStars.h"

#include "engine/Dice.h"
#include "engine/canvas/Canvas.h"
#include "engine/render/Camera.h"
#include "gds/DrawHeroEffect.h"

BIND(RescueCloudFollowTarget, recTransform, camera, use3DTarget, xOffset, yOffset)
BIND(RescueUIFollowTarget, drawCardEffectId, signEff, openEff)
BIND(RescueRange, AllStars, RandomMin, RandomMax)

static constexpr double kStarStaysOpen = 0.3;

bool RescueCloudFollowTarget::IsInView(Vector3 worldPos) const {
    const Vector3 point = camera->WorldToViewport(worldPos);
    // A point behind the camera can also have x and y from 0 to 1, hence the check of z.
    return point.z > 0 && point.x >= 0 && point.x <= 1 && point.y >= 0 && point.y <= 1;
}

void RescueCloudFollowTarget::OnFrame() {
    if (!recTransform || !camera) return;
    if (use3DTarget) {
        recTransform->Owner().SetActive(IsInView(Owner().Position()));
        if (!recTransform->Owner().IsActive()) return;
    }
    const Vector2 fromMiddle = Vector2(camera->WorldToScreen(Owner().Position())) - camera->PixelSize() / 2.0f;
    // Pixels become canvas units: 200 pixels right of the middle are 100 units at a scale of 2.
    if (const auto canvas = recTransform->GetCanvas())
        recTransform->SetAnchoredPosition((fromMiddle + Vector2(xOffset, yOffset)) / canvas->ScaleFactor());
}

void RescueUIFollowTarget::OnStart() {
    effectItem = DrawHeroEffectManager::Instance()->GetDataByID(drawCardEffectId);
    for (int kind = 0; kind < std::ssize(signEff); ++kind) {
        // Effect names count from 1, the lists from 0.
        const bool isOwn = effectItem && effectItem->GetEffectName() == kind + 1;
        signEff[kind]->SetActive(isOwn);
        if (isOwn) currentOpenEffect = openEff.at(kind);
    }
    ActiveOpenEffect();
}

void RescueUIFollowTarget::ActiveOpenEffect() {
    if (!currentOpenEffect) return;
    currentOpenEffect->SetActive(true);
    // Restarts the time, so a star under constant view stays open until 0.3 seconds after the last
    // call.
    CancelCall(&RescueUIFollowTarget::CloseOpenEffect);
    CallAfter(kStarStaysOpen, &RescueUIFollowTarget::CloseOpenEffect);
}

void RescueUIFollowTarget::CloseOpenEffect() { currentOpenEffect->SetActive(false); }

void RescueRange::OnStart() {
    if (RandomMax == 0) return;
    // A copy is shuffled; AllStars keeps its order.
    auto stars = AllStars;
    std::ranges::shuffle(stars, Dice::Source());
    // With a roll of 2, the first two shuffled stars see 2 and 1 and are shown; the others see 0
    // or less and are hidden.
    for (int left = Dice::Roll(RandomMin, RandomMax); const auto& star : stars) star->SetActive(left-- > 0);
}
