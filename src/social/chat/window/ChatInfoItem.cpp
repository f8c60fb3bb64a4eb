/*
 * Binds a chat cell to a line of ChatModel by index and reacts to taps on it. ChangeData looks up
 * the line, decides whether the time is shown, hides the half for the other side and lets ShowInfo
 * fill the right one. OnClick chooses by the line's kind: a plain line is announced as an event,
 * while other kinds open a map point, report, rally or alliance window through the helpers below.
 * The line can be null, so the tap handlers test it first.
 */
#include "social/chat/window/ChatInfoItem.h"

#include "alliance/members/AllianceModel.h"
#include "alliance/members/AllianceUiController.h"
#include "alliance/services/AllianceSupplyUI.h"
#include "core/OvrenEventManager.h"
#include "core/OvrenUtils.h"
#include "net/ModelManager.h"
#include "net/ServerRequests.h"
#include "player/PlayerInfoModel.h"
#include "player/RankModel.h"
#include "social/LineTranslation.h"
#include "social/chat/ChatModel.h"
#include "social/chat/window/ChatInfo.h"
#include "social/mail/MailArgs.h"
#include "social/mail/reports/ReportModel.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/text/PlainText.h"
#include "ui/windows/UIManager.h"
#include "world/model/WorldItemModel.h"

BIND(ChatInfoItem, InfoObjects, TimeCell, TimeText, ShowSocialHud, OnClickLine)

namespace {

void OpenInvitingAlliance(const std::string& number) {
    // Text that isn't a valid id gets the same notice as an alliance that doesn't exist.
    const auto id = MailArgs::Parse(number);
    if (!id) return UIManager::ShowNoticeByLangueKey("ErrorCode_AllianceNotExsit");
    if (Model<AllianceModel>()->IsMyAlliance(*id)) {
        UIManager::CloseWithOutTime(false);
        UIManager::OpenMenuUI(UIName::UI_Alliance);
        return;
    }
    RankModel::GetAllianceData(*id, &RankModel::OpenAlliance);
}

void OpenReport(void (*ask)(const std::string& id, ReportModel::Answer open), const std::string& id,
                const Value& shared) {
    // This object lives until the function returns, so it is in effect while the request is made.
    const FetchNowOrFail now;
    // The shared value is captured by copy, because the answer may arrive after this function has
    // returned. An empty report opens no window.
    ask(id, [shared](const Value& report) {
        if (report) UIManager::OpenPopupByName(UIName::UI_ChatShareBattleAndScout_win, {report, shared});
    });
}

void OpenGarrison(const Msg::MsgContentAllianceRally& call) {
    Model<WorldItemModel>()->GetGarrisonDetail(MakeRef(Msg::WPoint{.x = call.X, .y = call.Y}),
                                               /*joint=*/true, /*jUpdate=*/false);
}

void OpenRally(const Msg::MsgContentAllianceRally& call) {
    // Types 10 to 12 are looked up by map point, all others by march id: 11 uses X and Y, 13 uses
    // MarchId.
    const bool isGarrison = call.RallyType >= 10 && call.RallyType <= 12;
    if (isGarrison) return OpenGarrison(call);
    Model<WorldItemModel>()->GetRallyDetail(call.MarchId, /*joint=*/true, /*jUpdate=*/false);
}

Handle<BaseUI> OpenAllianceService(std::string_view window) {
    Model<AllianceModel>()->OpenAllianceController(AlliancePage::Home, 0);
    return UIManager::OpenMenuUI(window);
}

}  // namespace

void ChatInfoItem::ChangeData(int index, const Value&) {
    chatData = Model<ChatModel>()->GetChatData(index);
    if (!chatData) return;
    // If there is no previous line, its time counts as 0.
    const auto lastChat = Model<ChatModel>()->GetChatData(index - 1);
    const std::string times = chatData->IsShowTime(lastChat ? lastChat->Time() : 0);
    TimeCell->SetActive(!times.empty());
    TimeText->SetText(times);
    // Only the opposite half is hidden here. The half in use activates itself in
    // ChatInfo::ChangeData, since an earlier line may have hidden it.
    InfoObjects.at(chatData->IsMine ? 0 : 1)->Owner().SetActive(false);
    ShowInfo();
}

void ChatInfoItem::ShowInfo() {
    InfoObjects.at(chatData->IsMine ? 1 : 0)->SetItem(mIndex, chatData);
    Layout::Rebuild(Owner());  // the list needs the line's height at once
}

void ChatInfoItem::ShowSocialHud() {
    if (chatData && !chatData->IsFromSystem()) PlayerInfoModel::CheckOtherInfo(chatData->Sender().Uid);
}

void ChatInfoItem::ChatTranslate() { TranslateLine(chatData, chatData->ContentStr(), *this); }

void ChatInfoItem::ChatOrigion() {
    // Clearing the flag is enough, because ChatInfo picks between the translation and the original
    // each time it is filled.
    chatData->IsTransLate = false;
    ShowInfo();
}

void ChatInfoItem::OnClickLine() { OnClick(); }

void ChatInfoItem::OnClick() {
    if (!chatData) return;
    const Msg::ChatContent& content = chatData->Content();
    switch (chatData->Kind()) {
        using enum ChatContentType::Id;
        // The event carries this cell, and ChatMenuLogic::OnClickItem opens the menu for its line.
        case ChatNormal: return OvrenEventManager::SendMessage(EventName::OnClickChatItem, Handle(this));
        case ChatSharePosition:
            return OvrenUtils::CheckPointOfWorldMap({.x = content.SharePoint->X, .y = content.SharePoint->Y});
        case ChatScout:
            return OpenReport(&ReportModel::CheckScoutingReport, content.ShareSpy->ReportId, content.ShareSpy);
        case ChatBattleReport:
            return OpenReport(&ReportModel::CheckBattleReport, content.ShareBattle->ReportId, content.ShareBattle);
        case ChatAllianceInvitation: return OpenInvitingAlliance(content.AllianceInvite->AllianceId);
        case ChatAssembly: return OpenRally(*content.RallyMsg);
        case CallBackTeam: return AnswerCallForHelp();
        case AllianceGift: OpenAllianceService("AllianceGift"); return;
        case AllianceSupply:
            // The toggle belongs to the supply window, so it is changed only if the window that
            // opened is of that type.
            if (const auto supplies = Cast<AllianceSupplyUI>(OpenAllianceService("AllianceSupply")))
                supplies->ChangeHelpToggle();
            return;
        // Notices and big emojis end up here, so a tap on them does nothing.
        default: return;
    }
}

void ChatInfoItem::AnswerCallForHelp() const {
    constexpr int64_t kStale = 3600;
    if (chatData->IsMine) return UIManager::ShowNoticeByLangueKey("Tips.UnableSendTroop");
    // The lambda keeps its own RallyMsg, because the cell may show another line by the time the
    // player confirms.
    const auto help = [call = chatData->Content().RallyMsg] { OpenGarrison(*call); };
    // The age is compared in seconds, so the line's time is divided by kSecond first. A call 3599
    // seconds old opens at once; from 3600 on, the player is asked first.
    if (OvrenUtils::GetCurrentSeverTime() - chatData->Time() / ChatData::kSecond < kStale) return help();
    UIManager::OpenConfirmPopupUI({Word("Tips.LeagueRequestForSupport")}, help);
}
