#pragma once
#include "net/BaseModel.h"
#include "rules/RandomEventType.h"

// The current random event in the city, as the server last sent it.
class RandomEventModel : public BaseModel {
public:
    Ref<Msg::RandEventInfo> eventInfo;  // nothing until the server has sent it; an id below 1 means no event

    void OpenEvent() const;  // opens the event's window: a question, an incident or a story
    bool IsFirstEvent() const;  // returns whether this is the player's first event, which offers two heroes

    void InitAddServerMsgHandler() override;

private:
    void ReceiveInfo(const Ref<Msg::RandEventInfo>& info);
};
