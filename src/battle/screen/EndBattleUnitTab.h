#pragma once

// A widget that shows a kind of troops in the result of a battle. The number of lost units counts up.
class EndBattleUnitItem : public Component {
public:
    void InitData(int troopId, int count);

private:
    BOUND(EndBattleUnitItem)
    Routine CountUp(int count);

    Handle<Image> unitImg, unitQulity;
    Handle<Text> unitName, unitCount;
};

// The panel with the troops that were lost in a battle. The game's own result screen doesn't have it.
class EndBattleUnitTab : public Component {
public:
    // Shows how many units of each kind were lost. Only the first call has an effect.
    void ShowUnitDatas(const std::vector<int>& troopIds, const std::vector<int>& counts);

private:
    BOUND(EndBattleUnitTab)
    std::vector<Handle<EndBattleUnitItem>> unitItems;
    bool isShown_ = false;
};
