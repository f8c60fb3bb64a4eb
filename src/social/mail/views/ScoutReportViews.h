#pragma once
#include "rules/ReportRules.h"
#include "social/mail/window/MailInfomationShowBase.h"

class ResourceCountShow;

// The content of a scout's report, which is the same in a mail and in the chat. Data that needs better scouts is
// replaced by hints.
class ScoutReportView : public MailInfomationShowBase {
public:
    void ShowGarrisonDetials();

protected:
    void ShowReport(const Ref<Msg::SpyReport>& info);
    bool HasCountedGuards() const {
        return ReportInfo->SpyLevel >= ScoutInsight::CountOfGuards && ReportInfo->HaveFriendArmy;
    }

    Ref<Msg::SpyReport> ReportInfo;  // the shown report, with its place and army; nothing until it has arrived
    Handle<SceneObject> GarrisonObjs, GarrisonBtn;
    Handle<SceneObject> ShareButton, FireObj;  // elements of the mail's view; the view that the chat opens lacks them
    Handle<Text> StatusText, FireValue;

private:
    BOUND(ScoutReportView)
    void ShowPlace();
    void ShowOwner(const std::string& status);
    void ShowBuilding(const std::string& status);
    void ShowResourceObjs();
    void ShowHeroObjs();
    void ShowTroops();
    void ShowEffects();
    void ShowGuards();

    Handle<SceneObject> OwnerInfo, BuildingObjs, ResourceObjs, HeroObjs, HerosTransform;
    Handle<Image> attackerIcon, BuildIcon;
    Handle<Text> attackerNameText, attackerValue, BuildName, BuildDesc, titanText;
    // Scouted amounts, one for each type of resource; index 0 shows type 1.
    std::vector<Handle<ResourceCountShow>> ResourceCountShows;
    Handle<SceneObject> TroopTotalGroup, NotTroop, TroopsTransform;
    Handle<Text> attackerFightValue, attackerTroopCount, AllAttributes;
    Handle<SceneObject> AllAttributesObj, NoBuffLevel, NoAllBuffInfoLevel, NoBuff, BuffGrid;
    Handle<SceneObject> DefenseTroopLevelNotEnough, HaveDefenseTroopLevelNotEnough;
    Handle<Text> GarrisonPlayerCount, GarrisonTroopCount, GarrisonFightValue;
    OvrenUtils::Cells TroopManagers, HeroManagers, Titan, Buffs;
};

// The view of a mail about scouting: the player's own report, a failed attempt, or a notice that another player has
// scouted.
class MailInformationShowScoutingReport : public ScoutReportView {
public:
    void ChangeData(const Ref<MailData>& mail) override;
    void RefreshInfo(const Value& info) override;
    void Share() override;

private:
    BOUND(MailInformationShowScoutingReport)
};

// The view of a scout's report that was shared in the chat.
class ShareScoutInfo : public ScoutReportView {
public:
    void ShowShared(const Ref<Msg::SpyReport>& info, const Msg::MsgContentSpy& msg);

private:
    BOUND(ShareScoutInfo)
};
