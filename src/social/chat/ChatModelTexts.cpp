/*
 * Turns chat lines and the cards in them into short texts. GetChatMsg joins the newest lines,
 * GetChatDataContent puts the sender's name before each, and SummaryOf chooses the text by the
 * kind of line or leaves it to the line's own text. The texts for rallies, points and gifts are
 * separate functions, because the cards in the chat window use them too. The helpers that look up
 * names return nothing if a table lacks the row, and their callers decide what to show instead.
 */
#include "core/OvrenUtils.h"
#include "gds/AllianceRally.h"
#include "gds/AllianceSupply.h"
#include "gds/Boss.h"
#include "gds/CollectPoint.h"
#include "gds/Emoji.h"
#include "gds/LeagueBuilding.h"
#include "gds/LeagueGift.h"
#include "gds/LeagueHelpEvent.h"
#include "gds/MapBuildingType.h"
#include "gds/Monster.h"
#include "social/chat/ChatModel.h"
#include "social/mail/MailArgs.h"
#include "social/mail/reports/ReportModel.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/text/PlainText.h"
#include "world/map/WorldDataManager.h"

namespace {

std::string PlaceInChat(int x, int y) {
    return OvrenUtils::GetStringWithSpecialColor(OvrenUtils::GetPos({std::to_string(x), std::to_string(y)}), "#73B464");
}

std::optional<std::string> NameOfNodeType(int mapType) {
    const auto row = WorldDataManager::Instance()->GetMapBuildingTypeByType(mapType);
    return row ? std::optional(Word(row->GetKey())) : std::nullopt;
}

std::optional<std::string> NameOfAllianceBuilding(int id) {
    const auto row = LeagueBuildingManager::Instance()->GetDataByID(id);
    return row ? std::optional(Word(row->GetLeagueBuildingName())) : std::nullopt;
}

template <class Manager>
std::optional<std::string> NameOfRow(int id) {
    const auto row = Manager::Instance()->GetDataByID(id);
    return row ? std::optional(Word(row->GetName())) : std::nullopt;
}

// The map type decides which table `Cid` belongs to, so the id means nothing without it. For the
// state, king and barrack types the name comes from the map type alone. Any other type gives no
// name.
std::optional<std::string> NameOfRallyTarget(const Msg::MsgContentAllianceRally& rally) {
    switch (OvrenUtils::GetGameDataTypeById(rally.MapType)) {
        using enum GameDataType;
        case World_Alliance_1:
        case World_Alliance_2:
        case World_Alliance_3: return NameOfAllianceBuilding(rally.Cid);
        case World_State:
        case World_King:
        case World_Barrack: return NameOfNodeType(rally.MapType);
        case World_Monster_Boss:
        case World_GroupBoss_Smaller:
        case World_GroupBoss: return NameOfRow<BossManager>(rally.Cid);
        default: return {};
    }
}

// Returns the values for the placeholders in the rally's content text. Their number and order must
// match the text that the table names for the same RallyType: type 10 supplies attacker, defender
// and place, while type 14 supplies only the place. A change here therefore needs the same change
// in the texts.
Values WordsOfRally(const Msg::MsgContentAllianceRally& rally) {
    // A target without a name becomes an empty text, so the number of values stays the same and
    // later placeholders don't shift.
    const std::string target = NameOfRallyTarget(rally).value_or(""), place = PlaceInChat(rally.X, rally.Y);
    const std::string defender = OvrenUtils::CovrtToALlName(rally.DefenceAllianceShortName, rally.DefenceName),
                      owned = OvrenUtils::CovrtToALlName(rally.DefenceAllianceShortName, target),
                      attacker = OvrenUtils::CovrtToALlName(rally.AttackAllianceShortName, rally.AttackName);
    switch (rally.RallyType) {
        case 1: return {defender, place};
        case 2:
        case 13: return {target, place};
        case 4: return {defender};
        case 5:
        case 8:
        case 9: return {target};
        case 6: return {owned};
        case 7: return {rally.DefenceName};
        case 10: return {attacker, defender, place};
        case 11:
        case 12: return {attacker, target, place};
        case 14: return {place};
        // Types not listed above get the target with its owner's alliance, and the place.
        default: return {owned, place};
    }
}

// Returns nothing if the tables lack the point; GetRallyContent then falls back to the name in the
// message.
std::optional<std::string> NameOfPoint(const Msg::MsgContentPoint& point) {
    // Both wrappers pass a missing name on as missing. Otherwise a point without a table row would
    // appear as a bare level or alliance, and the caller's fallback would never be used.
    const auto withLevel = [&](std::optional<std::string> name) {
        return name ? Word("UI.PlaceAndLevel", {*name, Word("UI.Level", {point.Level})}) : name;
    };
    const auto withOwner = [&](std::optional<std::string> name) {
        return name ? OvrenUtils::CovrtToALlName(point.AllianceShortName, *name) : name;
    };
    switch (OvrenUtils::GetGameDataTypeById(point.MapType)) {
        using enum GameDataType;
        // This case has a name in any event, so the caller's fallback isn't needed here.
        case None: return point.Name.empty() ? Word("UI.EmptyNodeName") : point.Name;
        case Resource:
        case World_SuperResource: return withLevel(NameOfRow<CollectPointManager>(point.Cid));
        case World_Monster: return withLevel(NameOfRow<MonsterManager>(point.Cid));
        // A city's name comes from the message, not from a table, since players' cities have no
        // row to look up by `Cid`.
        case Chapter_Main_City: return withOwner(point.Name);
        case World_Monster_Boss:
        case World_GroupBoss_Smaller:
        case World_GroupBoss: return withLevel(NameOfRow<BossManager>(point.Cid));
        case World_Alliance_1:
        case World_Alliance_2:
        case World_Alliance_3: return withOwner(NameOfAllianceBuilding(point.Cid));
        default: return NameOfNodeType(point.MapType);
    }
}

// Returns the name of a gift or supply for the alliance, or of the event for which the sender needs help; nothing if
// the tables lack it.
std::optional<std::string> NameOfGift(ChatContentType::Id kind, int id) {
    if (kind == ChatContentType::AllianceGift) return NameOfRow<LeagueGiftManager>(id);
    if (kind == ChatContentType::AllianceSupply) return NameOfRow<AllianceSupplyManager>(id);
    // Every kind other than the two above is looked up as a help event. Each kind has its own
    // table, so the same id can name different things, and the kind must always be passed along
    // with it.
    const auto event = LeagueHelpEventManager::Instance()->GetDataByID(id);
    return event ? std::optional(Word(event->GetEventName())) : std::nullopt;
}

std::string TitleOfReport(int subType) { return ReportModel::Coloured(ReportModel::GetSubTypeMsg(subType), subType); }

std::string Headed(const std::string& title, const std::string& text) {
    return Word("UI.SharedTitleAndText", {title, text});
}

// Returns a short text for a line that shows a card, an emoji or a notice; nothing if the line's own text is used.
std::optional<std::string> SummaryOf(const ChatData& line) {
    const Msg::ChatContent& content = line.Content();
    // Each case reads only the part of the content that belongs to its kind, so a new case must
    // use the part that its kind fills.
    switch (line.Kind()) {
        using enum ChatContentType::Id;
        case ChatSharePosition:
            // Gives only the coordinates. The card in the chat window also names what is at the
            // place.
            return Headed(Word("UI.ChatCoordinateShare"), PlaceInChat(content.SharePoint->X, content.SharePoint->Y));
        case ChatScout:
            return Headed(TitleOfReport(content.ShareSpy->MailSubType),
                          OvrenUtils::CovrtToALlName(content.ShareSpy->SpyAllianceName, content.ShareSpy->SpyName));
        case ChatBattleReport: return TitleOfReport(content.ShareBattle->MailSubType);
        case ChatAllianceInvitation:
            return Headed(Word("UI.ChatAllianceInvitation"),
                          OvrenUtils::CovrtToALlName(content.AllianceInvite->AllianceShortName,
                                                     content.AllianceInvite->AllianceName));
        case ChatAssembly:
        case CallBackTeam: {
            std::string title, text;
            ChatModel::GetRallyContent(*content.RallyMsg, title, text);
            return Headed(title, text);
        }
        // The emoji's id is sent as the line's text. Text that isn't a number counts as id 0; if
        // the table has no such row, the result is empty and the line's own text is shown.
        case BigEmojis: return NameOfRow<EmojiManager>(MailArgs::Parse32(content.Chars).value_or(0));
        case AllianceGift:
        case AllianceSupply: {
            const std::string text = ChatModel::GetGiftContent(line);
            // An empty text has to become "nothing" here. As an existing but empty summary it
            // would be used as it is, and only the sender's name would remain.
            return text.empty() ? std::nullopt : std::optional(text);
        }
        // Returned as a summary, the notice's text skips AsPlainMessage, which GetChatDataContent
        // applies to a line's own text.
        case ChatNotice: return line.ContentStr();
        default: return {};
    }
}

}  // namespace

std::string ChatModel::GetChatMsg(ChatChannelType::Id channelType) const {
    std::string text;
    for (const auto& line : GetChatDataByCount(channelType, 3))
        text += (text.empty() ? "" : "\n") + GetChatDataContent(*line);
    return text;
}

std::string ChatModel::GetChatDataContent(const ChatData& chatData) {
    const auto summary = SummaryOf(chatData);
    return Word("UI.TitleAndText", {OvrenUtils::GetStringWithSpecialColor(chatData.SenderName(), "#64aab4"),
                                    summary ? *summary : AsPlainMessage(chatData.ContentStr())});
}

void ChatModel::GetRallyContent(const Msg::MsgContentAllianceRally& data2, std::string& title, std::string& content) {
    const auto row = AllianceRallyManager::Instance()->GetDataByID(data2.RallyType);
    // Without a table row both outputs are set to empty texts, so the caller's earlier values
    // never remain.
    title = row ? Word(row->GetTitleKey()) : "";
    content = row ? Word(row->GetContentKey(), WordsOfRally(data2)) : "";
}

void ChatModel::GetRallyContent(const Msg::MsgContentPoint& nodeData, std::string& content) {
    content =
        Word("UI.NameAndPlace", {NameOfPoint(nodeData).value_or(nodeData.Name), PlaceInChat(nodeData.X, nodeData.Y)});
}

std::string ChatModel::GetGiftContent(const ChatData& chatData) {
    const bool isPresent = chatData.Kind() == ChatContentType::AllianceGift;
    const auto name = NameOfGift(chatData.Kind(), chatData.Content().MsgParamId);
    // Only an alliance gift uses the first text; supplies and help events share the second.
    return name ? Word(isPresent ? "UI.AllianceSupplySharingC" : "UI.SupplyBoxText2", {*name}) : "";
}
