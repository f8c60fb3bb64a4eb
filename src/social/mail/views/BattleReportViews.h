#pragma once
#include "msg/chat.h"
#include "social/mail/window/MailInfomationShowBase.h"

class BattleDetailsCell;
class ResourceCountShow;
class TitanBattleInfo;

// One of the two panels that face each other in the report of a battle.
class BattleReportSide : public Component {
public:
    void ShowOwner(const Msg::BattleReportArmy& army);
    void ShowOwner(const std::string& name, const Ref<Sprite>& icon);
    void ShowTroops(const Msg::BattleReportTroop& sum, size_t players, bool withHeroes);

private:
    BOUND(BattleReportSide)
    Handle<Image> Icon;
    Handle<Text> OwnerName, HeroFightValue, FightValue, TroopCount, DeadCount, InjuredCount, AliveCount, AllianceCount;
    Handle<SceneObject> HerosGrid;
    OvrenUtils::Cells heroes_;
};

// What the report of a battle shows, in a mail as in the chat.
class BattleReportView : public MailInfomationShowBase {
public:
    void Review();
    void ShowTroopDetail();

protected:
    void SetReport(const Ref<Msg::BattleReportInfo>& info);
    void ShowReport(int64_t buildingId);  // the row of the place, if that is a building
    bool IsSingleCombat() const;

    Ref<Msg::BattleReportInfo> ReportInfo;  // with both sides and a place
    Handle<Image> BackImage;
    Handle<SceneObject> ReviewButton, ShowTroopButton;
    Handle<Text> TroopBuffTitleText, TroopBuffTipsTitleText;
    Handle<SceneObject> ShareButton, DescObj;  // only in a mail, as the next
    Handle<Text> DescText;

private:
    BOUND(BattleReportView)
    void ShowDefender(int64_t buildingId);
    void ShowResources();
    void ShowSides();
    void ShowEffects();

    Handle<BattleReportSide> Attacker, Defender;
    Handle<TitanBattleInfo> titanBattle;
    Handle<SceneObject> ResourceTitle, MemberDetailsTitle, BattleDetailslist, TroopBuffObj, BuffGrid;
    Handle<Text> ResourceTitleText;
    std::vector<Handle<ResourceCountShow>> ResourceCountShows;  // from the resource 1
    std::vector<Handle<BattleDetailsCell>> SideCells;
    OvrenUtils::Cells Buffs;
};

// The mail of a battle.
class MailInfomationShowBattleReport : public BattleReportView {
public:
    void ChangeData(const Ref<MailData>& mail) override;
    void RefreshInfo(const Value& info) override;
    void Share() override;

private:
    BOUND(MailInfomationShowBattleReport)
    void ShowRefusedAttack();
    void ShowDescription(const std::string& message);
};

// A battle that somebody has shared.
class ShareBattleInfo : public BattleReportView {
public:
    void ShowShared(const Ref<Msg::BattleReportInfo>& info, const Ref<Msg::MsgContentBattleReport>& content);

private:
    BOUND(ShareBattleInfo)
    void Fill();

    Ref<Msg::MsgContentBattleReport> battle;
};
