#pragma once
#include "core/Countdown.h"
#include "net/BaseModel.h"

// The season's pass: a track of boxes, each of which opens at a score. Tasks bring the score. One side of a box is
// free; the other needs the pass card. Only pushes change the model; each is followed by EventName::WarPass_Change.
class WarPassModel : public BaseModel {
public:
    using Box = Ref<Msg::WarPassScoreBox>;

    // The player's score, boxes and pass card; nothing until the server has sent them.
    Ref<Msg::PlayerWarPassInfo> warPassInfo;
    std::vector<Ref<Msg::WarPassTask>> li_tasks;
    Countdown season;
    int lockedTaskCount = 0;
    int month = 1;

    bool CheckRedPoint() const;         // returns whether the player can take a reward of any box
    std::vector<Box> GetTrack() const;  // returns the boxes of the season's track, in the order of their ids
    int GetTimeLeft() const { return season.Left(); }

    // The results of these requests arrive as pushes. While the response to a claim is still missing, another tap sends
    // nothing.
    void GetWarPassInfo();
    void GetSingleBoxMessage(const Msg::WarPassGetBox& request);
    void GetAllBoxMessage();

    void InitAddServerMsgHandler() override;

private:
    void ReceiveInfo(const Ref<Msg::PlayerWarPassInfo>& info);
    void ReceiveAllTasks(const Msg::PlayerWarPassTasks& tasks);
    void ReceiveSingleTask(const Ref<Msg::WarPassTask>& task);
};
