#pragma once
#include "social/mail/window/MailInfomationShowBase.h"

class BattleDetailsCell;
class ResourceCountShow;
class TitanBattleInfo;

// The panel of one side in a battle report: its owner, figures and heroes.
class BattleReportSide : public Component {
public:
    void ShowOwner(const Msg::BattleReportArmy& army);
    void ShowOwner(const std::string& name, const Ref<Sprite>& icon);
    void ShowTroops(const Msg::BattleReportTroop& sum, size_t players, bool withHeroes);
    void SetEnemy(bool isEnemy);  // shows the player's enemies in red

private:
    BOUND(BattleReportSide)
    void ShowFighters(const Msg::BattleReportTroop& sum);

    Handle<Image> Icon;
    std::vector<Handle<Image>> fighters;  // a picture of the side: its heroes, or else its soldiers; the leader first
    Handle<Text> OwnerName, HeroFightValue, FightValue, TroopCount, DeadCount, InjuredCount, AliveCount, AllianceCount;
    Handle<Slider> standing;  // share of the troops that has survived
    Handle<SceneObject> HerosGrid, enemySky;
    OvrenUtils::Cells heroes_;
};

// The content of a battle report, which is the same in a mail and in the chat.
class BattleReportView : public MailInfomationShowBase {
public:
    void Review();
    void ShowTroopDetail();

protected:
    void SetReport(const Ref<Msg::BattleReportInfo>& info);
    // Shows ReportInfo; `buildingId`: table id of the building at which the battle took place, if there was one.
    void ShowReport(int64_t buildingId);
    bool IsSingleCombat() const;

    // The shown report; nothing until it has arrived. Then its sides and its place are always set.
    Ref<Msg::BattleReportInfo> ReportInfo;
    Handle<Image> BackImage;
    Handle<SceneObject> ReviewButton, ShowTroopButton;
    Handle<Text> TroopBuffTitleText, TroopBuffTipsTitleText;
    Handle<SceneObject> ShareButton, DescObj;  // elements of the mail's view; the view that the chat opens lacks them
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
    // Plundered amounts, one for each type of resource; index 0 shows type 1.
    std::vector<Handle<ResourceCountShow>> ResourceCountShows;
    std::vector<Handle<BattleDetailsCell>> SideCells;
    OvrenUtils::Cells Buffs;
};

// The view of a mail about a battle, with its report.
class MailInfomationShowBattleReport : public BattleReportView {
public:
    void ChangeData(const Ref<MailData>& mail) override;
    void RefreshInfo(const Value& info) override;
    void Share() override;

private:
    BOUND(MailInfomationShowBattleReport)
    void ShowRefusedAttack();
    void ExplainEmptyCity();
    void ShowDescription(const std::string& message);
};

// The view of a battle report that was shared in the chat.
class ShareBattleInfo : public BattleReportView {
public:
    void ShowShared(const Ref<Msg::BattleReportInfo>& info, const Ref<Msg::MsgContentBattleReport>& content);

private:
    BOUND(ShareBattleInfo)
    void Fill();

    Ref<Msg::MsgContentBattleReport> battle;
};
