#include "ui/effects/OUIAnimationRewardsTips.h"

#include "core/OvrenUtils.h"
#include "gds/ItemNew.h"
#include "ui/windows/UIManager.h"

BIND(OUIAnimationRewardsTips, canvasGroup, ItemId)

namespace {
constexpr float kLargestSize = 1.3f;
constexpr float kSettleTime = 0.1f, kFlightTime = 0.5f;
}  // namespace

void OUIAnimationRewardsTips::SetEndPosition(int endposType) {
    endPositon = OvrenUtils::GetTipRewardTargetPosition(endposType);
    ItemId = 0;
}

void OUIAnimationRewardsTips::OnPlayEnter(float) {
    boxPosition = Owner().LocalPosition();
    if (!canvasGroup) canvasGroup = Owner().GetOrAddComponent<CanvasGroup>();
    canvasGroup->SetAlpha(0);
    Owner().SetLocalScale(Vector3(0));
    TweenSequence()
        .Then(Tweener::Scale(&Owner(), kLargestSize, time - kSettleTime).SetEase(easeType))
        .Then(Tweener::Scale(&Owner(), 1, kSettleTime));
    Tweener::Fade(canvasGroup, 1, time).SetEase(easeType).OnComplete(this, [this] {
        CallAfter(restTime, [this] { OnPlayExit(); });
    });
}

Vector3 OUIAnimationRewardsTips::Target() const {
    if (endPositon != Vector3(0)) return endPositon;
    const auto item = ItemNewManager::Instance()->GetDataByID(ItemId);
    return item ? OvrenUtils::GetTipRewardTargetPosition(item->GetFlyDir()) : UIManager::Instance()->BagPosition;
}

void OUIAnimationRewardsTips::OnPlayExit() {
    leaves();
    Tweener::Scale(&Owner(), 0, kFlightTime);
    Tweener::Move(&Owner(), Target(), kFlightTime).OnComplete(this, [this] {
        Owner().SetLocalPosition(boxPosition);
        endPositon = Vector3(0);
        callback();
    });
}
