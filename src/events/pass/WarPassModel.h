#pragma once
#include "core/Countdown.h"
#include "msg/task.h"
#include "net/BaseModel.h"

// The season's pass: a track of boxes that open by the score which its tasks bring. Each box has a side for all, and
// one for those who hold the card. Only pushes change it; each is followed by EventName::WarPass_Change.
class WarPassModel : public BaseModel {
public:
    using Box = Ref<Msg::WarPassScoreBox>;

    Ref<Msg::PlayerWarPassInfo> warPassInfo;  // nothing until the server has told
    std::vector<Ref<Msg::WarPassTask>> li_tasks;
    Countdown season;
    int lockedTaskCount = 0;
    int month = 1;

    bool CheckRedPoint() const;         // a side of a box waits to be taken
    std::vector<Box> GetTrack() const;  // the boxes by their id
    int GetTimeLeft() const { return season.Left(); }

    // The results of these requests arrive as pushes. Until the response is there, another tap sends nothing.
    void GetWarPassInfo();
    void GetSingleBoxMessage(const Msg::WarPassGetBox& request);
    void GetAllBoxMessage();

    void InitAddServerMsgHandler() override;

private:
    void ReceiveInfo(const Ref<Msg::PlayerWarPassInfo>& info);
    void ReceiveAllTasks(const Msg::PlayerWarPassTasks& tasks);
    void ReceiveSingleTask(const Ref<Msg::WarPassTask>& task);
};
