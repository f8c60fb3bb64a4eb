#pragma once
#include "ui/widgets/BaseItemData.h"
#include "ui/widgets/LoopScrollRect.h"
#include "ui/windows/BaseUI.h"

// A cell that shows a march on the radar: its sender, its purpose and its arrival.
class RaderItem : public BaseItemData {
public:
    void ChangeData(int index, const Value& item) override;  // `item`: Ref<Msg::RaderInfo>
    void CoordinaJump();
    void OpenArmyDetails();
    void CallBakupTeam();

private:
    BOUND(RaderItem)
    void CalTime();

    Handle<Image> photo, fillImg;
    Handle<Text> Name, lv, desc, coordina, time;
    Handle<Slider> slider;
    Handle<Button> Check_btn;
    Handle<SceneObject> CallBackTeam;  // button that calls the alliance for help; may be missing in the template
    Ref<Msg::RaderInfo> raderInfo;
    // Whether the player may look at the army; for hostile armies this depends on the radar's level.
    bool isCanCheck = true;
};

// The window that lists all marches on their way to the player. A button silences their warning.
class RaderUI : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;
    void ReloadScrollView();
    void ChangeIgnoreBtn();
    void OpenSkyScan();

private:
    BOUND(RaderUI)
    void LabelIgnoreButton();

    Handle<LoopScrollRect> scrollView;
    Handle<SceneObject> Ignore, Line, NoItem;
    Handle<Text> IgnoreText;
};
