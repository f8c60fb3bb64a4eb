#pragma once

class HeroIconItem;
class MarchUiInfo;

// The button that loads one saved formation.
class MarchToggle : public Component {
public:
    void SetToggleEnable(bool enable);  // `enable`: whether a formation is saved in this place
    void OnClickToggle(bool bClick);    // marks this formation as the chosen one, or removes the mark

private:
    BOUND(MarchToggle)
    Handle<SceneObject> disableGo, enableGo, clickGo;
};

// A widget that shows a place for a saved formation, with its contents.
class MarchTroopGroudItem : public Component {
public:
    void InitGroud(const Ref<Msg::Team>& team);  // `team`: the saved formation; nothing if the place is free

private:
    BOUND(MarchTroopGroudItem)
    void InitHero(const Msg::Team& team);

    std::vector<Handle<HeroIconItem>> heroIcons;
    Handle<Text> powerText, soldierCountText;
    Handle<SceneObject> groudGo, emptyGo;
};

// Lets the player choose a place to save the current march as a formation.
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
