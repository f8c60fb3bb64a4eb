#pragma once
#include "alliance/members/AllianceModel.h"
#include "ui/windows/BaseUI.h"

class BaseItemData;
class LoopScrollRect;

// The window with the technologies of the player's alliance, on three pages. Officers can recommend one of them.
class AllianceTechUi : public BaseUI {
public:
    // `parameters`: [number of the page, from 0]; without it, the first page.
    void InitUIData(const Values& parameters) override;
    void OnResume() override;
    void OnExit() override;
    void OnDestroy() override;
    void Change0Toggle(bool on) { ShowScrollViewUi(1, on); }
    void Change1Toggle(bool on) { ShowScrollViewUi(2, on); }
    void Change2Toggle(bool on) { ShowScrollViewUi(3, on); }
    void OpenRecommendUi();  // for officers: switches between choosing the technology to recommend, and donating
    void OpenBuildUi();

    // Return the key of the text about the building that strengthens a page's technologies: GetNoKeyBytype if the
    // building is missing, GetAlreadyKeyBytype if it stands. `page` counts from 0.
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
    // Marks on the tabs; shown for the page with the recommended technology.
    std::vector<Handle<SceneObject>> MemberTexts;
    Handle<Text> TechDescText, RecommendText;
    Handle<SceneObject> RecommendBtn;
    Handle<LoopScrollRect> LoopScroll;
    Handle<Button> PlaceButton;
    int posType = 0;     // number of the selected page, counted from 0
    int shownType_ = 0;  // number of the page that the list shows, counted from 1; 0 before the list has been filled
    // Time until the destroyed building that strengthens this page's technologies can be placed again.
    Countdown recovery_;
    std::string buName;
};
