#pragma once
#include "alliance/members/AllianceModel.h"
#include "ui/windows/InfoUiBase.h"

class AllianceLogoImageGroup;

// The home page of an alliance: its figures, open tasks for the player, and buttons to all its services.
class AllianceManagerLoigc : public InfoUiBase {
public:
    void InitUIData(const Values& parameters) override;
    void OnCreate() override;
    void ShowNotice(bool on);
    void ShowNews(bool on);
    void OpenAllianceMembers();
    void ManagerAlliance();
    void OpenAllianceHelp();
    void OpenAllianceGift();
    void OpenAllianceDonate();
    void OpenAllianceShop();
    void OpenAllianceTreasure();
    void SendMailToAllMember();

private:
    BOUND(AllianceManagerLoigc)
    enum SubPage { kNotice, kNews };
    void ShowSubPage(SubPage page, bool on);
    void RefreshNull();  // clears the page until the alliance's record has arrived
    void Refresh();
    void ShowRecord();
    void OnRecordChanged();
    void ShowRights(int position);
    void ShowCounts(const Msg::AllianceInfo& info);
    void ShowRedTips();
    void RefreshTime();

    Handle<AllianceLogoImageGroup> Logo;
    Handle<Text> nameText, LeaderNameText, PositionText, CombateText, RankText, LanguageText;
    Handle<Text> OccuptCity, AllicanGiftLevel, AllicanPlaceCount;
    // Numbers on the buttons: goods in the shop, members, unopened presents, donations that the player can make,
    // requests for help.
    std::vector<Handle<Text>> AllianceAttrbuteTexts;
    Handle<Text> SupplyTime;
    std::vector<Handle<SceneObject>> RedTips;  // red dots for applications, help, presents and donations
    Handle<Button> ManagerButton, MailToAllButton;
    std::vector<Handle<Toggle>> EventToggles;
    std::vector<Handle<InfoUiBase>> TypesBaseUis;
    AllianceModel::Rights leagueAuthorities;
    SubPage eventType = kNotice;  // the sub-page that is shown, or was shown last: the notice or the news
};
