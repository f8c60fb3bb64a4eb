#pragma once
#include "city/scene/BuildingTips.h"
#include "gds/BuildingLevel.h"

class BuildingLockIcon;

// A building in the city. Its model may have parts that appear as it grows ("stage2", "stage3"), parts that move
// ("spin", "hover", "sway"), what is seen while work goes on ("active") or while nobody has anything to do ("idle"),
// and what is shown when its type has just been opened ("UnlockAnimation"). While builders are there, a scaffold stands
// around it.
class BaseBuilding : public Component {
public:
    using Row = Ref<Ovren::GDS::BuildingLevel>;

    void Init(int blockId, const Row& row);
    void InstantBuild();       // it has been finished this moment
    void InitBuildTipsData();  // looks again at what its bubble should say
    void RecycleTips();
    BuildTipsStatus GetTipsStatus() const { return tips_ ? tips_->TipsStatus() : BuildTipsStatus::None; }
    Handle<BuildingTips> GetTips() const { return tips_; }
    bool IsLockedState() const;  // its type must be unlocked first
    void TapLock();              // does that, or tells what is missing

    // What the bubble of a building without a job says, for a type of buildings. The part of the game that knows
    // sets it. Where several have something to say, as at the event square, the lowest order comes first.
    using Chooser = std::function<BuildTipsStatus(int blockId)>;
    static void SetTipsOfType(int buildType, Chooser chooser, int order = 0);

    // The player has tapped its bubble. Some kinds of buildings then have something to show.
    virtual void OnTipsClicked(BuildTipsStatus /*tips*/) {}

    void OnFrame() override;
    void OnDestroy() override;

protected:
    int BlockId() const { return blockId_; }
    int GetBuildType() const { return row_->GetType(); }
    void Settle() { grown_ = Clock::GameTime(); }  // shakes a little

private:
    BOUND(BaseBuilding)
    struct MovingPart {
        Handle<SceneObject> object;
        Vector3 rest;
    };
    void ShowStages(int level, int maxLevel);
    BuildTipsStatus ChooseTips() const;
    void ShowScaffold();
    Handle<SceneObject> PlaceScaffold(const char* clip);
    void ShowMarks(BuildTipsStatus tips);
    void ShowLock(bool isShown);
    void ShowUnlocking();

    int blockId_ = 0;
    Row row_;
    std::vector<MovingPart> spinning_, hovering_, swaying_;
    float workTime_ = 0;  // moving parts stand still while nothing is done
    bool works_ = true;
    Handle<SceneObject> scaffold_;
    Handle<BuildingTips> tips_;
    Handle<BuildingLockIcon> lock_;
    double grown_ = -1;  // when it began to settle
};
