#pragma once
#include "ui/windows/BaseUI.h"

class LoopScrollRect;
namespace Ovren::GDS {
class HeadIcon;
}

// The window of all portraits. It shows how the player gets the selected one, and has a button to use it.
class ChangeHeadIconUI : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;
    void BackHeadIconID(Handle<BaseItemData> cell);  // shows the portrait of the tapped cell
    void AffirmChangeHeadIcon();

private:
    BOUND(ChangeHeadIconUI)
    static std::vector<int> ListHeads();
    static bool IsCurrent(int head);
    void HeadDesc(const Ovren::GDS::HeadIcon& row);
    void ShowTimeLeft();
    void OnChanged();

    Handle<LoopScrollRect> HeadIconScrollView;
    Handle<Image> Icon;
    Handle<Text> UnlockName, Desc, RemainText;
    Handle<Button> TrueButton;
    Handle<Text> changeText;  // label of TrueButton, which applies the portrait or leads to the subscription

    int ID = 0;  // id of the selected portrait
};
