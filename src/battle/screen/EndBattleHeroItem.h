#pragma once

// A widget that shows a hero in the result of a victory, with the experience that the hero has gained.
class EndBattleHeroItem : public Component {
public:
    bool InitData(int heroId, int exp);  // shows the hero; returns false if the player doesn't have this hero

private:
    BOUND(EndBattleHeroItem)
    void StartAnim();
    void ShowExp(double exp);

    Handle<Image> heroIcon, rim;
    std::vector<Handle<Image>> qulitys, stars;
    Handle<Text> level, expPercent;
    Handle<Slider> slider;
    Handle<SceneObject> ps;  // effect that is shown when the hero has reached a new level

    int addExp = 0, exp_ = 0, needExp_ = 0;
};

// Refers to the cells for the heroes of a battle. The game doesn't read it.
class EndBattleHeroTab : public Component {
public:
    std::vector<Handle<EndBattleHeroItem>> heroItems;

private:
    BOUND(EndBattleHeroTab)
};
