#pragma once
#include "msg/randEvent.h"
#include "net/BaseModel.h"
#include "rules/RandomEventType.h"

// What somebody in the city wants of the player now, as the server said last.
class RandomEventModel : public BaseModel {
public:
    Ref<Msg::RandEventInfo> eventInfo;  // nothing until it has come; an id below 1: nobody wants anything

    void OpenEvent() const;  // the window in which the player hears of it and answers

    void InitAddServerMsgHandler() override;

private:
    void ReceiveInfo(const Ref<Msg::RandEventInfo>& info);
};
