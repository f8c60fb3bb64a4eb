#pragma once
#include "city/buildings/JobModel.h"

// A crew of builders or the laboratory on the main screen: whether it works, on what, and for how long.
class CityQueue : public Component {
public:
    // Returns the name of what the job builds or researches, with its new level.
    static std::string NameOfTarget(const JobOperation& job);
    void ShowJob(const Ref<JobOperation>& job);  // shows the crew's job; nothing means that the crew is idle
    void ShowLocked(const std::string& reason);

    bool IsBusy() const { return bool(job_); }
    int BlockId() const { return job_ ? job_->blockId : 0; }

private:
    BOUND(CityQueue)
    void CalJobTime();
    bool IsShowFreeSpeedUp(int64_t left) const;
    void ShowPicture(bool isFree);
    void CallAttention() const;
    void ShowBriefly(const char* sign);

    Handle<Image> icon, badge;
    Handle<SceneObject> sleep, work, Lock;
    Handle<Text> target, time, lockReason;
    Handle<Slider> progress;
    Ref<Sprite> picture, freePicture;  // freePicture is shown while the job can be finished for free

    Ref<JobOperation> job_;
    float width_ = 0;  // width of the panel with a text
};
