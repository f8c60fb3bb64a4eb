#pragma once
#include "alliance/members/joining/RecommendAllianceModel.h"
#include "ui/windows/UISounds.h"

class AllianceLogoImageGroup;
class OUIAnimationScaleMove;
namespace engine {
class Text;
}

// A small note on the main screen that recommends an alliance to join. Without a recommendation, the note is scaled to
// nothing.
class RecommendAllianceUI : public UISounds {
public:
    // Shows a new offer, or hides the note if the player has joined an alliance; `offer` may be nothing.
    void InitUIData(const RecommendAllianceModel::Offer& offer);
    void HideRecommend(bool isShown);  // false hides the note while a guide leads the player; true shows it again
    void CloseUI();
    void JoinAlliance();

private:
    BOUND(RecommendAllianceUI)
    void InitData();
    void Collapse();
    void SwitchOff();

    Handle<AllianceLogoImageGroup> icon;
    Handle<OUIAnimationScaleMove> animation;
    Handle<Text> name, desc;
    RecommendAllianceModel::Offer findAlliance;
    bool isCloseByPlayer = false;
};
