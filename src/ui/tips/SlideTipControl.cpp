#include "ui/tips/SlideTipControl.h"

#include "ui/widgets/CellSource.h"
#include "ui/windows/SafeAreaInsets.h"

namespace {
constexpr float kOutside = -780;  // horizontal position outside the screen, where the notice starts
}

bool SlideTipControl::InitSlideTipControl(CellSource& source, const Handle<SceneObject>& parent) {
    const auto object = source.Get(parent);
    Item = object ? object->GetComponent<SlideTipItem>() : nullptr;
    if (!Item) return false;
    object->SetLocalPosition({kOutside - SafeAreaInsets::Current().left, 0, 0});
    object->SetLocalScale(Vector3(1));
    Item->source = &source;
    Item->handlerItemData = {this, &SlideTipControl::OnClick};
    return true;
}

void SlideTipControl::CancleSlide() {
    if (Item) Item->OnTweenCancle();
}

void SlideTipControl::OnClick() {
    SlideClick();
    if (Item) Item->OnLeave();  // the click may have changed the scene, which destroys the notice
}
