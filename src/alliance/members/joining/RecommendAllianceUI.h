#pragma once
#include "alliance/members/joining/RecommendAllianceModel.h"
#include "ui/windows/UISounds.h"

class AllianceLogoImageGroup;
class OUIAnimationScaleMove;

// A small note on the main screen that recommends an alliance to join. Without a recommendation, the note is scaled to
// nothing.
class RecommendAllianceUI : public UISounds {
public:
    // Shows a new offer. Hides the note if the player has joined an alliance. Without an offer, a visible note stays as
    // it is, so that its button still joins the alliance that it names.
    void InitUIData(const RecommendAllianceModel::Offer& offer);
    // False hides the note while the game guides the player to a task; true shows it again.
    void HideRecommend(bool isShown);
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
