#pragma once
#include "msg/chat.h"
#include "rules/ReportRules.h"
#include "social/mail/window/MailInfomationShowBase.h"

class ResourceCountShow;

// What scouts have seen, in a mail as in the chat. Hints stand in for what their level does not reach.
class ScoutReportView : public MailInfomationShowBase {
public:
    void ShowGarrisonDetials();

protected:
    void ShowReport(const Ref<Msg::SpyReport>& info);
    bool HasCountedGuards() const {
        return ReportInfo->SpyLevel >= ScoutInsight::CountOfGuards && ReportInfo->HaveFriendArmy;
    }

    Ref<Msg::SpyReport> ReportInfo;  // with a place and an army
    Handle<SceneObject> GarrisonObjs, GarrisonBtn;
    Handle<SceneObject> ShareButton, FireObj;  // only in a mail, as the next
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
    std::vector<Handle<ResourceCountShow>> ResourceCountShows;  // from the resource 1
    Handle<SceneObject> TroopTotalGroup, NotTroop, TroopsTransform;
    Handle<Text> attackerFightValue, attackerTroopCount, AllAttributes;
    Handle<SceneObject> AllAttributesObj, NoBuffLevel, NoAllBuffInfoLevel, NoBuff, BuffGrid;
    Handle<SceneObject> DefenseTroopLevelNotEnough, HaveDefenseTroopLevelNotEnough;
    Handle<Text> GarrisonPlayerCount, GarrisonTroopCount, GarrisonFightValue;
    OvrenUtils::Cells TroopManagers, HeroManagers, Titan, Buffs;
};

// The mail of a scouting: one's own, one that has failed, or somebody else's.
class MailInformationShowScoutingReport : public ScoutReportView {
public:
    void ChangeData(const Ref<MailData>& mail) override;
    void RefreshInfo(const Value& info) override;
    void Share() override;

private:
    BOUND(MailInformationShowScoutingReport)
};

// A scouting that somebody has shared.
class ShareScoutInfo : public ScoutReportView {
public:
    void ShowShared(const Ref<Msg::SpyReport>& info, const Msg::MsgContentSpy& msg);

private:
    BOUND(ShareScoutInfo)
};
