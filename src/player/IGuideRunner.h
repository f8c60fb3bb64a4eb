#pragma once
#include <vector>

// Shows the guides that PlayerInfoModel finds due. Whoever does it puts itself in place with
// PlayerInfoModel::SetGuideRunner; until then, no guide counts as shown.
class IGuideRunner {
public:
    virtual ~IGuideRunner() = default;
    virtual void CheckGuide(int guideTypeId) = 0;  // every player must go through it
    // Leads to something, step by step: by a row of TaskTypeNew, for a task or for none (0).
    virtual void StarGuideTask(const std::vector<int>& val, int type, int taskId) = 0;
    // Whichever of the two the guide is. False when it did not begin.
    virtual bool StartGuide(const std::vector<int>& val, int guideTypeId, int taskId) = 0;
    virtual void MarkForAnimation() = 0;  // the next one comes with something new that unfolds in the city
};
