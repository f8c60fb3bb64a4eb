#pragma once
#include "ui/widgets/BaseItemData.h"
#include "ui/windows/BaseUI.h"

class LoopScrollRect;

// The window with the taxes of the alliance and the members who have paid them. Here officers select the resources to
// hand out.
class AllianceDepotUi : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;
    void ChangeMoenyToggle(bool on);
    void ChangeR1(bool on) { ShowScrollViewUi(1, on); }
    void ChangeR2(bool on) { ShowScrollViewUi(2, on); }
    void ChangeR3(bool on) { ShowScrollViewUi(3, on); }
    void ChangeR4(bool on) { ShowScrollViewUi(4, on); }
    void SetOutNow();
    void OpenSettingNow();
    void ShowHelp();

private:
    BOUND(AllianceDepotUi)
    void Ask();
    void Refresh();
    void ShowStock(int slot, int type, int least);
    void ShowScrollViewUi(int type, bool on);
    void ShowCd();

    Handle<Text> TitleText, DescText, CdText;
    std::vector<Handle<Toggle>> Toggles;    // select what is handed out: diamonds, then the resources by their type
    std::vector<Handle<Text>> MemberTexts;  // amounts of diamonds and resources in the depot, in the order of Toggles
    Handle<Button> PlaceButton;
    Handle<LoopScrollRect> LoopScroll;
    Handle<SceneObject> noTaxes;
    std::vector<int> SelectInts;  // types of the resources that are selected to be handed out
    std::set<int> offered_;       // types of resources of which the depot has enough to hand out
};

// A cell that shows a tax that a member has paid.
class AllianceDepotItem : public BaseItemData {
public:
    void ChangeData(int index, const Value& item) override;  // shows `item`, a Ref<Msg::WarehouseRecord>

private:
    BOUND(AllianceDepotItem)
    Handle<Text> DesText, TimeText;
};

// The window that chooses which ranks get a share of the resources. The choice is stored on the device.
class AllianceDepotSettingUi : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;  // `parameters`: [std::vector<int>: the types to hand out]
    void CloseUI() override;
    void ChangeR0(bool on) { ShowScrollViewUi(0, on); }
    void ChangeR1(bool on) { ShowScrollViewUi(1, on); }
    void ChangeR2(bool on) { ShowScrollViewUi(2, on); }
    void ChangeR3(bool on) { ShowScrollViewUi(3, on); }
    void ChangeR4(bool on) { ShowScrollViewUi(4, on); }
    void SetOutNow();

private:
    BOUND(AllianceDepotSettingUi)
    void ShowScrollViewUi(int position, bool on);
    void ShowCdTime();

    std::vector<Handle<Toggle>> Toggles;  // choose the ranks that get a share; index: the rank
    Handle<Button> PlaceButton;
    std::vector<int> SelectInts, ResourceInts;  // the chosen ranks; the types of resources to hand out
};
