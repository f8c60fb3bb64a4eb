#pragma once
#include "alliance/members/AllianceModel.h"
#include "ui/windows/BaseUI.h"

class BaseItemData;
class LoopScrollRect;
namespace engine {
class Button;
class Text;
class Toggle;
}  // namespace engine

// The technologies of the player's alliance, on three pages. Officers can recommend one of them.
class AllianceTechUi : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;  // [number of the page], or nothing
    void OnResume() override;
    void OnExit() override;
    void OnDestroy() override;
    void Change0Toggle(bool on) { ShowScrollViewUi(1, on); }
    void Change1Toggle(bool on) { ShowScrollViewUi(2, on); }
    void Change2Toggle(bool on) { ShowScrollViewUi(3, on); }
    void OpenRecommendUi();  // and back to donating
    void OpenBuildUi();
    void OpenHelpDetail();

    // What is said of the building that a page needs, without it and with it. Pages count from 0 here.
    static std::string GetNoKeyBytype(int page);
    static std::string GetAlreadyKeyBytype(int page);
    static std::string NameOfPreBuilding(const Ovren::GDS::LeagueTech& tech);

private:
    BOUND(AllianceTechUi)
    void Refresh();
    void AskAgain();
    void ShowChanges();
    void ShowScrollViewUi(int type, bool on);
    void ShowMode();
    void ShowBuilding();
    void ShowCd();
    void StateTogglTips();
    void OnClickItem(Handle<BaseItemData> cell);

    std::vector<Handle<Toggle>> Toggles;
    std::vector<Handle<SceneObject>> MemberTexts;  // marks the page with the recommended one
    Handle<Text> TechDescText, RecommendText;
    Handle<SceneObject> RecommendBtn;
    Handle<LoopScrollRect> LoopScroll;
    Handle<Button> PlaceButton;
    int posType = 0;      // the page
    int shownType_ = 0;   // the same, from 1, once its list is filled
    Countdown recovery_;  // of the building that it needs
    std::string buName;
};
