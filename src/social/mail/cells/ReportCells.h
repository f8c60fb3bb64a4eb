#pragma once
// Small cells for reports.
#include "city/bag/ItemCell.h"
#include "core/OvrenUtils.h"

class HeroItemBaseInfoShow;

// A cell that shows one of the three hero slots of an army. Its data is a Ref<ReportHeroData>; any other value means an
// empty slot.
class BattleHeroInfoCell : public BaseItemData {
public:
    static constexpr int kSlots = 3;
    void ChangeData(int index, const Value& data) override;

private:
    BOUND(BattleHeroInfoCell)
    Handle<HeroItemBaseInfoShow> heroInfo;
    Handle<SceneObject> DefaultHeroIcon;
};

// A cell that shows a hero's result in a battle. Its data is a Ref<Msg::BattleReportHero>. A tap opens the hero's
// details.
class BattleReportDetailHeroCell : public BaseItemData {
public:
    void ChangeData(int index, const Value& hero) override;
    void OnClick() override;

private:
    BOUND(BattleReportDetailHeroCell)
    Handle<HeroItemBaseInfoShow> heroInfoShow;
    Handle<Text> KillText;
    Handle<SceneObject> DeadObj;
};

// A cell that shows a titan's result in a battle. Its data is a Ref<Msg::BattleReportTitan>.
class BattleReportDetailTitanCell : public BaseItemData {
public:
    void ChangeData(int index, const Value& titan) override;

private:
    BOUND(BattleReportDetailTitanCell)
    Handle<Image> icoImage;
    Handle<Text> levText, KillText;
    Handle<SceneObject> DeadObj;
};

// A row of a battle report with the losses and kills of one kind of soldiers, or of the titan.
class BattleReportTroopInfoItem : public BaseItemData {
public:
    void ChangeData(int index, const Value& item) override;
    void InitData(const Msg::BattleReportSoldier& soldier);
    void InitData(const Msg::BattleReportTitan& titan);
    void Clear();

private:
    BOUND(BattleReportTroopInfoItem)
    void ShowCounts(const Msg::BattleReportSoldier& counts, int level);

    Handle<Image> attackerIcon;
    Handle<Text> attackerNameText, attackerLevelText;
    Handle<Text> attackerTotal, attackerAlive, attackerDead, attackerWounded, attackerKill;
};

// A cell that shows an effect with its value. Its data is a pair of int32_t: the effect's id and the value.
class BattleReportDetailBuffCell : public BaseItemData {
public:
    void ChangeData(int index, const Value& pair) override;

protected:
    Handle<Text> EffectNameText, EffectValueText;

private:
    BOUND(BattleReportDetailBuffCell)
};

// A cell that shows an effect with its value in a scout's report. If the value is 0, the texts are empty.
class SpyDetailBuff_cell : public BattleReportDetailBuffCell {
public:
    void ChangeData(int index, const Value& pair) override;

private:
    BOUND(SpyDetailBuff_cell)
};

// A row that compares the attackers' and the defenders' value of an effect.
class BattleDetailBuffCell : public BaseItemData {
public:
    void ChangeData(int index, const Value& data) override;

private:
    BOUND(BattleDetailBuffCell)
    Handle<Text> TroopAttr0, TroopAttr1, TroopAttr2;  // the attackers' value, the name, the defenders' value
};

// A cell with one of the items that a report lists. It shows the entry of ReportModel::Items at its index.
class ReportItemInfo : public ItemCell {
public:
    void ChangeData(int index, const Value& data) override;

private:
    BOUND(ReportItemInfo)
};

// A cell with one of the items that a report lists, and with a tip about the item. An item that is missing in the
// tables is shown as an empty frame.
class GatherExtraItemCell : public ReportItemInfo {
public:
    void ChangeData(int index, const Value& data) override;
    void ClickShowTips();

private:
    BOUND(GatherExtraItemCell)
};

// The items in a report, with their heading. Hidden if there are none.
class ReportRewards : public Component {
public:
    void Show(const OrderedMap<int32_t, int32_t>& items);

private:
    BOUND(ReportRewards)
    Handle<SceneObject> grid;
    OvrenUtils::Cells cells_;
};

// The icon of a resource, with an amount.
class ResourceCountShow : public Component {
public:
    // Shows the icon and the amount of a resource, and returns true. If the amount is 0, hides the object and returns
    // false.
    bool InitData(int resourceId, int64_t count);
    void InitData(int resourceId, const std::string& countText);

private:
    BOUND(ResourceCountShow)
    Handle<Image> ResourImages;
    Handle<Text> ResourCount;
};

// A cell that shows a player who took part in a rally against a boss. The cell's data is a Ref<Msg::BattleReportTroop>.
// A tap shows the player's troops.
class BossgroupPlayerCell : public BaseItemData {
public:
    void ChangeData(int index, const Value& data) override;
    void OnClick() override;
    void ShowTroopDetail();

private:
    BOUND(BossgroupPlayerCell)
    Handle<Image> HeadImage;
    Handle<Text> NameText, CountText;
    Ref<Msg::BattleReportTroop> troop;
};
