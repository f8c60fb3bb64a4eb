#pragma once
#include "ui/windows/InfoUiBase.h"

class AllianceLogoImageGroup;
class LoopScrollRect;
struct AllianceNewsData;
namespace engine {
class Button;
class Text;
class Toggle;
}  // namespace engine

// The home page of an alliance: what it is, what its officers say, and what has happened.
class AllianceManagerLoigc : public InfoUiBase {
public:
    void InitUIData(const Values& parameters) override;
    void ShowNotice(bool on);
    void ShowNews(bool on);
    void EditorNotice();
    void OpenAllianceMembers();
    void ManagerAlliance();
    void OpenAllianceHelp();
    void OpenAllianceGift();
    void OpenAllianceDonate();
    void OpenAllianceTreasure();
    void SendMailToAllMember();

private:
    BOUND(AllianceManagerLoigc)
    void Refresh();
    void RefreshNews(const std::vector<AllianceNewsData>& news);

    Handle<AllianceLogoImageGroup> Logo;
    Handle<Text> nameText, LeaderNameText, PositionText, CombateText, RankText, CountText, LanguageText;
    Handle<Text> AllianceScore, PlayerScore;   // its funds, and his honour
    std::vector<Handle<SceneObject>> RedTips;  // something waits: help, presents, donations, supplies, applications
    Handle<Toggle> noticeTab;
    Handle<SceneObject> noticePage;
    Handle<Text> Notice;
    Handle<Button> NoticButton;
    Handle<LoopScrollRect> LoopScroll;  // the news
};
