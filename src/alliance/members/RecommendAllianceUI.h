#pragma once
#include "alliance/members/RecommendAllianceModel.h"
#include "ui/windows/UISounds.h"

class AllianceLogoImageGroup;
namespace engine {
class Text;
}

// A small note on the main screen: an alliance that the player could join.
class RecommendAllianceUI : public UISounds {
public:
    void InitUIData(const RecommendAllianceModel::Offer& offer);
    void HideRecommend(bool isHidden) { Owner().SetActive(!isHidden); }  // for a while
    void CloseUI();
    void JoinAlliance();

private:
    BOUND(RecommendAllianceUI)
    Handle<AllianceLogoImageGroup> icon;
    Handle<Text> name, desc;
    RecommendAllianceModel::Offer findAlliance;
};
