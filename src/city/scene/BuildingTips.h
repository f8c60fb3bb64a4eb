#pragma once
#include <functional>
#include <string>

namespace engine {
class Button;
class Image;
class Text;
}  // namespace engine

// What the bubble over a building announces. Templates and guides know the numbers.
enum class BuildTipsStatus : int32_t {
    None = 0,
    FreeTime = 1,
    FinishTrain = 2,
    CollectResource = 3,
    FinishHealing = 4,
    AllianceHelp = 5,
    FreeResearch = 6,
    HelpOther = 7,
    NeedHelp = 8,
    CheckIn = 9,
    MonthlyCard = 10,
    EventAct = 11,
    WoundedSolider = 12,
    Notice = 13,
    FullCollectResource = 14,
    TimeProgress = 15,
    HeroArchaeology = 16,
    HeroOfficial = 17,
    HeroRecall = 18,
    OnlineRewardGain = 19,
    AidEventHelp = 20,
    Burning = 21,
};

// The bubble that floats over a building: an icon to tap, the progress of its work, or both.
class BuildingTips : public Component {
public:
    // Follows this building of the city, `height` above its ground.
    void Init(int blockId, Vector3 place);
    void Show(BuildTipsStatus status);
    BuildTipsStatus TipsStatus() const { return status_; }
    void ClickTips();

    void ShowAmount(int amount);  // that is being taken, in place of the icon
    bool IsShowingAmount() const;
    Vector3 IconPosition() const;  // on the canvas

    // What a tap on a bubble of that kind does, told the block. Each part of the game says it for its own kinds.
    static void SetAction(BuildTipsStatus status, std::function<void(int blockId)> action);
    static bool HasAction(BuildTipsStatus status);

    void OnLateFrame() override;

private:
    BOUND(BuildingTips)
    struct Work {
        int64_t left = 0;  // seconds
        int whole = 1;
        const char* icon = nullptr;
    };
    Work FindWork() const;
    void RefreshProgress();

    Handle<SceneObject> iconGo, processGo;
    Handle<Image> tipsImage, timeProgress, timerIcon;
    Handle<Text> timeText, resourceNum;

    int blockId_ = 0;
    Vector3 place_{0};
    BuildTipsStatus status_ = BuildTipsStatus::None;
    const char* shownIcon_ = nullptr;
};
