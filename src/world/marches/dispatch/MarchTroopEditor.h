#pragma once

class HeroIconItem;
class MarchUiInfo;
namespace Msg {
struct Team;
}
namespace engine {
class Text;
}

// The button that loads one saved formation.
class MarchToggle : public Component {
public:
    void SetToggleEnable(bool enable);  // there is one
    void OnClickToggle(bool bClick);    // it is the chosen one

private:
    BOUND(MarchToggle)
    Handle<SceneObject> disableGo, enableGo, clickGo;
};

// What is saved in one place for a formation.
class MarchTroopGroudItem : public Component {
public:
    void InitGroud(const Ref<Msg::Team>& team);  // nothing: the place is free

private:
    BOUND(MarchTroopGroudItem)
    void InitHero(const Msg::Team& team);

    std::vector<Handle<HeroIconItem>> heroIcons;
    Handle<Text> powerText, soldierCountText;
    Handle<SceneObject> groudGo, emptyGo;
};

// Lets the player choose where the march that he has put together is saved as a formation.
class MarchTroopEditor : public Component {
public:
    void InitGround();
    void OnSaveGround(int index);
    void CancleSaveGround();

    Handle<MarchUiInfo> marchUi;

private:
    BOUND(MarchTroopEditor)
    std::vector<Handle<MarchTroopGroudItem>> grouds;
};
