#include "social/chat/ChatData.h"

#include "alliance/members/AllianceModel.h"
#include "core/OvrenUtils.h"
#include "events/activities/ActivityModel.h"
#include "gds/ServerConfig.h"
#include "net/ModelManager.h"
#include "player/PlayerInfoModel.h"
#include "ui/text/LocalizationMgr.h"

ChatData::ChatData(ChatChannelType::Id chanel, Ref<Msg::ChatMsg> msg)
    : ChannelTypeOfChatChannel(chanel), ChatMsgInfo(std::move(msg)) {
    if (!ChatMsgInfo->sender) ChatMsgInfo->sender = MakeRef<Msg::ChatSender>();
    if (!ChatMsgInfo->content) ChatMsgInfo->content = MakeRef<Msg::ChatContent>();
    IsMine = Model<PlayerInfoModel>()->IsMe(Sender().Uid);
    if (IsFromSystem()) ChatMsgInfo->sender->HeadId = ServerConfigManager::Instance()->GetSystemHead();
}

ChatContentType::Id ChatData::Kind() const {
    using enum ChatContentType::Id;
    const Msg::ChatContent& content = Content();
    const auto kind = static_cast<ChatContentType::Id>(content.MsgType);
    switch (kind) {
        case ChatSharePosition: return content.SharePoint ? kind : ChatNormal;
        case ChatScout: return content.ShareSpy ? kind : ChatNormal;
        case ChatBattleReport: return content.ShareBattle ? kind : ChatNormal;
        case ChatAllianceInvitation: return content.AllianceInvite ? kind : ChatNormal;
        case ChatAssembly:
        case CallBackTeam: return content.RallyMsg ? kind : ChatNormal;
        default: return kind;
    }
}

bool ChatData::IsFromSystem() const { return Kind() == ChatContentType::ChatNotice || Sender().Uid < 1; }

std::string ChatData::ContentStr() const {
    const auto& notice = Content().NoticeMsg;
    if (!notice || Kind() != ChatContentType::ChatNotice) return Content().Chars;
    return Model<ActivityModel>()->GetNoticeContent(notice->id, notice->args);
}

std::string ChatData::SenderName() const {
    if (IsFromSystem()) return Word("Sender.System");
    const std::string name = Sender().Name;
    switch (ChannelTypeOfChatChannel) {
        case ChatChannelType::ChatTypeAlliance:
            return OvrenUtils::CovrtToALlName(AllianceModel::GetAllianceJob(Sender().AllianceJob), name);
        case ChatChannelType::ChatTypeStellar: return OvrenUtils::CovrtToALlName(Sender().AllianceShotName, name);
    }
    return name;
}

int ChatData::SenderPos() const {
    return ChannelTypeOfChatChannel == ChatChannelType::ChatTypeAlliance ? Sender().AllianceJob - 1 : -1;
}

std::string ChatData::GetChatTime() const { return OvrenUtils::GetDataTimeString(Time() / kSecond); }

std::string ChatData::IsShowTime(int64_t LastTime) const {
    return Time() - LastTime < 61 * kSecond ? "" : OvrenUtils::GetDataTimeLocal(Time() / kSecond);
}
