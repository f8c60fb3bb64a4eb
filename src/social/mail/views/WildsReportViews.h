#pragma once
// Views of mails about actions that aren't directed against other players.
#include "social/mail/window/MailInfomationShowBase.h"

class ReportRewards;

// The view of a mail about an attack on a monster or a boss.
class MailInformationShowMonsterReport : public MailInfomationShowBase {
public:
    void ChangeData(const Ref<MailData>& mail) override;
    void RefreshInfo(const Value& info) override;

private:
    BOUND(MailInformationShowMonsterReport)
    void ShowQuarry(const Msg::MonsterReport& report);
    void ShowRewards(const Msg::MonsterReport& report);
    bool IsAgainstBoss() const;

    Handle<Image> MaterialImage;
    Handle<Text> canNextLevel, BossBleed;
    Handle<SceneObject> BossBleedObjs, BossBleedZero;
    Handle<ReportRewards> ItemTransform, BossDeadItems, BossChanllageItems, ExtraitemInAlliance, ActivityItemsGrid;
    Handle<Text> attackerTroopCount, attackerDeadCount, attackerInjuredCount, attackerAliveCount;
};

// The view of a mail about a rally against a boss.
class MailInfoShowBossMonsterReport : public MailInfomationShowBase {
public:
    void ChangeData(const Ref<MailData>& mail) override;
    void RefreshInfo(const Value& info) override;

private:
    BOUND(MailInfoShowBossMonsterReport)
    Handle<Image> MaterialImage;
    Handle<Slider> health;             // share of the boss's health that is left
    Handle<Text> KillBoss, FightBoss;  // KillBoss is shown if the boss was defeated, otherwise FightBoss
    Handle<Text> LostCombate, WoundedSoliderCount, SoliderCount, AliveCount;
    Handle<SceneObject> TroopsTransform;
    OvrenUtils::Cells TroopManagers;
};

// The view of a mail about a gathering march.
class MailInformationShowCollectionReport : public MailInfomationShowBase {
public:
    void ChangeData(const Ref<MailData>& mail) override;
    void RefreshInfo(const Value& info) override;

private:
    BOUND(MailInformationShowCollectionReport)
    Handle<Image> MaterialImage;
    Handle<Text> GetCount, MailResTax;
    Handle<ReportRewards> ItemTransform, ActivityItemsGrid;
};
