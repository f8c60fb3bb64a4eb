#include "alliance/members/MemberLook.h"

#include "alliance/members/AllianceModel.h"
#include "core/OvrenUtils.h"
#include "net/ModelManager.h"
#include "player/PlayerInfoModel.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/text/TimeSince.h"

std::string MemberLook::NameOf(const Msg::AlliancePlayerInfo& member) {
    constexpr const char* kOwnName = "D17C48";
    const bool isSelf = Model<PlayerInfoModel>()->IsMe(member.playerUid);
    return isSelf ? OvrenUtils::GetStringWithSpecialColor(member.name, kOwnName) : member.name;
}

void MemberLook::ShowPresence(const Msg::AlliancePlayerInfo& member, Text& text) {
    constexpr const char* kPlaysNow = "00FF00";
    if (!member.online) return TimeSince::Show(text, member.logoutTime);
    text.SetText(OvrenUtils::GetStringWithSpecialColor(Word("League.Online"), kPlaysNow));
}

std::string MemberLook::SizeOfList(int listType) {
    return Word("UI.InBrackets", {static_cast<int>(Model<AllianceModel>()->GetMemberListByType(listType).size())});
}
