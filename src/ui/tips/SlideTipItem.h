#pragma once
#include "ui/widgets/BaseItemDataCanSelect.h"

class CellSource;
namespace engine {
class TweenAnimation;
}  // namespace engine

// The backgrounds of a notice, for SlideTipItem::SetBgImageByIndex.
enum SlideTipItem_BG { SlideTipItem_BG_Failure = 0, SlideTipItem_BG_Win = 1, SlideTipItem_BG_Scout = 2 };
enum SlideTipItem_Head {
    SlideTipItem_Head_Battle_Failure = 0,
    SlideTipItem_Head_Battle_Win = 1,
    SlideTipItem_Head_Scout = 2,
    SlideTipItem_Head_Monster = 3,
};

// A notice that slides in from the side, and out again after ten seconds or a tap.
class SlideTipItem : public BaseItemDataCanSelect {
public:
    void SetTitle(const std::string& title, const std::string& des);
    void SetTitle(const std::string& title, Color color);
    void SetDes(const std::string& des);
    void SetBgImage(const std::string& ico, const std::string& path);  // shows a sprite from an atlas as the background
    void SetSlideIcon(const std::string& ico, const std::string& path);
    void SetBgImageByIndex(int index);  // shows one of the template's backgrounds
    void SetheadImageByIndex(int index);

    // Shows what was found, until the notice is used again. `items` are what SmallItem_cell shows; only the first three
    // have room.
    void ShowFinds(const Values& items);

    void OnEnter();
    void OnLeave();
    void AutoHide() { OnLeave(); }  // lets the notice slide out; called when its time is over
    void OnTweenEnd();              // removes the notice if it has slid out; called when one of its tweens has ended
    void OnTweenCancle();           // removes the notice at once

    void ChangeData(int, const Value&) override {}
    void OnClick() override { HandlerItemData(); }

    CellSource* source = nullptr;  // the pool to which the notice returns

private:
    BOUND(SlideTipItem)
    Handle<Text> titleText, desText;
    Handle<Image> bgImage, iconImage;
    std::vector<Handle<SceneObject>> bgImages, headImages;
    std::vector<Handle<BaseItemData>> li_find;
    std::vector<Handle<TweenAnimation>> TweenAnimations;
    bool returnObject = false;  // whether the notice is sliding out
};
