#pragma once
#include "gds/Sign.h"
#include "net/BaseModel.h"

// The player's progress with this week's daily gifts.
class SevenSignModel : public BaseModel {
public:
    // Returns the player's progress with the daily gifts; nothing until the server has sent it.
    const Ref<Msg::DailySignInfo>& GetSignInfo() const { return signInfo; }
    bool IsWaiting() const;  // returns whether today's gift can still be taken
    // Returns the rows of the table Sign for all days of week `type`.
    static std::vector<Ref<Ovren::GDS::Sign>> GetSignListType(int type);

    // Whether the gift with the hero has taken the place of the daily one this morning. After the hero has joined, the
    // daily gifts open at the player's next return to the city.
    bool isPostponed = false;

    void InitAddServerMsgHandler() override;
    void ReceiveSignIn7Days(const Ref<Msg::DailySignInfo>& message);

private:
    Ref<Msg::DailySignInfo> signInfo;
};
