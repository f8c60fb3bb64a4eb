#pragma once
#include "ui/windows/BaseUI.h"

class BaseItemData;
class LoopScrollRect;
namespace engine {
class Text;
class Toggle;
}  // namespace engine

// The technologies of the player's alliance, on three pages. Officers can recommend one of them.
class AllianceTechUi : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;  // [number of the page], or nothing
    void OnResume() override;
    void OnDestroy() override;
    void Change0Toggle(bool on) { ShowScrollViewUi(1, on); }
    void Change1Toggle(bool on) { ShowScrollViewUi(2, on); }
    void Change2Toggle(bool on) { ShowScrollViewUi(3, on); }
    void OpenRecommendUi();  // and back to donating
    void OpenHelpDetail();

private:
    BOUND(AllianceTechUi)
    void Refresh();
    void ShowScrollViewUi(int type, bool on);
    void Recommend(Handle<BaseItemData> cell);

    std::vector<Handle<Toggle>> Toggles;
    std::vector<Handle<SceneObject>> MemberTexts;  // marks the page with the recommended one
    Handle<Text> TechDescText, RecommendText;
    Handle<SceneObject> RecommendBtn;
    Handle<LoopScrollRect> LoopScroll;
    bool isRecommending_ = false;
};
