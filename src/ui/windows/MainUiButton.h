#pragma once

class RedTipShow;

// The buttons of the main screens, by what they lead to.
enum class MainButtonType : int32_t {
    OnlyUsePrefabName = -1,  // opens the window that the template names
    Hero = 0,
    Bag = 1,
    Alliance = 2,
    Mail = 3,
    Head = 4,
    Task = 5,
    Gacha = 6,
    Resource = 7,
    Expedition = 8,
    ActiveSkill = 9,
    StoryTak = 10,
    ShopGift = 11,
    MiniMap = 12,
    FirstGift = 13,
    WarDamage = 14,
};

// A button of the main screens. It opens a window, and may show a number of new things there.
class MainUiButton : public Component {
public:
    // SetAction stores what a button does when it is tapped, if it doesn't just open its window. SetCounter stores the
    // function that counts the new things there. The part of the game to which the button leads calls them when the
    // game starts:
    //
    //     MainUiButton::SetAction(MainButtonType::Alliance, &AllianceModel::OpenFromMainScreen);
    static void SetAction(MainButtonType type, Delegate<void()> action) { actions_[type] = std::move(action); }
    static void SetCounter(MainButtonType type, Delegate<int()> counter) { counters_[type] = std::move(counter); }

    void Onclick();
    // After 0.8 seconds, lets the tutorial's hand point at `plainLand`, an object of the scene. Defined in
    // GuideManager.cpp.
    Routine InitUiEffect(Handle<SceneObject> plainLand);
    void UpdateRedTips(int count);  // shows `count`; if the button has a counter, shows the counter's number instead
    void UpdateRedTipsEvent(const Value& count);

    void OnCreate() override;

private:
    BOUND(MainUiButton)
    std::string_view Window() const;

    static inline std::map<MainButtonType, Delegate<void()>> actions_;
    static inline std::map<MainButtonType, Delegate<int()>> counters_;

    MainButtonType mButtonType = MainButtonType::OnlyUsePrefabName;
    std::string PrefabName;
    Handle<RedTipShow> RedTip;
};
