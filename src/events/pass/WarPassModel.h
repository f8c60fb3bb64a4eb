#pragma once
#include "core/Countdown.h"
#include "msg/task.h"
#include "net/BaseModel.h"

// The season's pass: a track of boxes, each of which opens at a score. Tasks bring the score. One side of a box is
// free; the other needs the pass card. Only pushes change the model; each is followed by EventName::WarPass_Change.
class WarPassModel : public BaseModel {
public:
    using Box = Ref<Msg::WarPassScoreBox>;

    Ref<Msg::PlayerWarPassInfo> warPassInfo;  // nothing until the server has sent it
    std::vector<Ref<Msg::WarPassTask>> li_tasks;
    Countdown season;
    int lockedTaskCount = 0;
    int month = 1;

    bool CheckRedPoint() const;         // returns whether a reward of a box can be taken
    std::vector<Box> GetTrack() const;  // the boxes in the order of their ids
    int GetTimeLeft() const { return season.Left(); }

    // The results of these requests arrive as pushes. Until the response has arrived, another tap sends nothing.
    void GetWarPassInfo();
    void GetSingleBoxMessage(const Msg::WarPassGetBox& request);
    void GetAllBoxMessage();

    void InitAddServerMsgHandler() override;

private:
    void ReceiveInfo(const Ref<Msg::PlayerWarPassInfo>& info);
    void ReceiveAllTasks(const Msg::PlayerWarPassTasks& tasks);
    void ReceiveSingleTask(const Ref<Msg::WarPassTask>& task);
};
