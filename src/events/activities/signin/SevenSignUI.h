#pragma once
#include "core/OvrenUtils.h"
#include "gds/Sign.h"
#include "ui/windows/BaseUI.h"

class ItemInfoDataCell;
class UIMaskManager;

// The window with the seven gifts of a week, and the button that takes today's gift.
class SevenSignUI : public BaseUI {
public:
    static constexpr const char* ResourceTag = "SevenSignUI";

    void InitUIData(const Values& parameters) override;
    void SignBtn();
    void OnDestroy() override;

private:
    BOUND(SevenSignUI)
    void ShowMarks(int signedDays, bool isTodaySigned);
    void ShowPreview(const Ovren::GDS::Sign& lastDay);

    Handle<Button> ArrireBtn;
    std::vector<Handle<ItemInfoDataCell>> BestSixDay;
    Handle<SceneObject> SevenDay;  // parent of the last day's gifts
    OvrenUtils::Cells lastGifts_;
    // SignEffect: lights at the next gift; SignImage: marks at the gifts that have been taken.
    std::vector<Handle<SceneObject>> SignEffect, SignImage;
    Handle<Text> Desc;
    Handle<SceneObject> HavePreview, heroAnchor;
    Handle<Image> Icon;
    Handle<UIMaskManager> maskManager;
};
