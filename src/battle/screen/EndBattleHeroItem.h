#pragma once

namespace engine {
class Image;
class Slider;
class Text;
}  // namespace engine

// A hero after a victory, and the experience that it has brought him.
class EndBattleHeroItem : public Component {
public:
    bool InitData(int heroId, int exp);  // false: he is not the player's

private:
    BOUND(EndBattleHeroItem)
    void StartAnim();
    void ShowExp(double exp);

    Handle<Image> heroIcon, rim;
    Handle<Text> level, expPercent;
    Handle<Slider> slider;
    Handle<SceneObject> ps;  // he has reached a new level

    int addExp = 0, exp_ = 0, needExp_ = 0;
};
