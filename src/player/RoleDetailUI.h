#pragma once
#include "ui/windows/BaseUI.h"

class AllianceLogoImageGroup;
class OvrenButton;

// The window of the player's own profile, with the ways to everything that the player can change.
class RoleDetailUI : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;
    void OnResume() override;

    void ChangeIcon();
    void ChangeName();
    void CopyBtn();
    void CopyID();
    void AddExp();
    // Says why no experience can be added; called for a tap while ExpButton is gray, at the highest level.
    void GrayExpPointBtn();
    void AddExecution();
    void OpenRankingUIInfo();
    void OpenStatisticsChapyerData();
    void OpenTalentInfo();
    void OpenSettingBtn();
    void OpenSupport();
    void OnShowSDKAccountInfo();

private:
    BOUND(RoleDetailUI)
    void RefreshDataDetail();
    void ShowExperience(const Msg::PlayerInfo& player);
    void ShowActionPower();
    void ShowAlliance(const Msg::PlayerInfo& player);
    void ShowTalents();
    void ShowServerTime();

    Handle<Image> PlayerIcon, ship;
    Handle<Text> PlayerName, RoleId, AllianceCaption, AllianceName;
    Handle<AllianceLogoImageGroup> AllianceLogo;
    Handle<Text> PlayerLevel, ExpText, ExecutionText, Fighting, CityLevel;
    Handle<OvrenButton> ExpButton;
    Handle<Slider> ExpBar, ExecutionBar;
    Handle<Text> ServerName, ServerTime;
    Handle<SceneObject> TalentRed, SupportRed;  // red dots: unused talent points; an answer from the support
    Handle<Text> TalentCount;
};
