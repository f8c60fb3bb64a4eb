/*
 * Keeps the latest alliance record from the server and answers rank questions from it. A new
 * record is stored before the UI is notified, so listeners read the new one.
 */
#include "alliance/AllianceModel.h"

#include "core/OvrenUtils.h"
#include "ui/LocalizationMgr.h"

static constexpr int kLowestWhoInvites = 2;

void AllianceModel::InitAddServerMsgHandler() { RegisterWebSocketHandler(&AllianceModel::ReceiveAllianceInfo); }

void AllianceModel::ReceiveAllianceInfo(const Ref<Msg::AllianceInfo>& info) {
    allianceInfo = info;
    NotifyUI();
}

bool AllianceModel::CanInvite() const { return IsInAlliance() && allianceInfo->position >= kLowestWhoInvites; }

std::string AllianceModel::GetAllianceAllName(const Msg::AllianceInfo& alliance) {
    return OvrenUtils::CovrtToALlName(alliance.shortName, alliance.name);
}

// Positions count from 0, text keys from 1: position 2, the lowest that may invite, gives
// AllianceCommander.R3.
std::string AllianceModel::GetAllianceJob(int position) {
    return LocalizationMgr::GetTextForKey(fmt::format("AllianceCommander.R{}", position + 1));
}
