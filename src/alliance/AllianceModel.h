#pragma once
#include "net/BaseModel.h"

// The player's alliance.
class AllianceModel : public BaseModel {
public:
    // An empty record while he is in none.
    const Ref<Msg::AllianceInfo>& GetAllianceInfo() const { return allianceInfo; }
    bool IsInAlliance() const { return allianceInfo->allianceId > 0; }
    bool CanInvite() const;

    std::string GetAllianceAllName() const { return GetAllianceAllName(*allianceInfo); }
    static std::string GetAllianceAllName(const Msg::AllianceInfo& alliance);  // with its short name
    static std::string GetAllianceJob(int position);                           // what a member of that rank is called

    void InitAddServerMsgHandler() override;

private:
    void ReceiveAllianceInfo(const Ref<Msg::AllianceInfo>& info);

    Ref<Msg::AllianceInfo> allianceInfo = MakeRef<Msg::AllianceInfo>();
};
