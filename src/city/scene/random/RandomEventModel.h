#pragma once
#include "net/BaseModel.h"
#include "rules/RandomEventType.h"

// The current random event in the city, as the server last sent it.
class RandomEventModel : public BaseModel {
public:
    Ref<Msg::RandEventInfo> eventInfo;  // nothing until the server has sent it; an id below 1 means no event

    bool IsWaiting() const;  // returns whether there is an event that the player can open
    void OpenEvent() const;  // opens the event's window: a question, an incident or a story
    // Returns the id of the guide that opens the current event. Only the player's first two events, which are important
    // choices, have one; for others, returns 0.
    int GetGuide() const;

    void InitAddServerMsgHandler() override;

private:
    void ReceiveInfo(const Ref<Msg::RandEventInfo>& info);
};
