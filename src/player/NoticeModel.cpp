#include "player/NoticeModel.h"

#include <ctime>

#include "app/App.h"
#include "core/OvrenEventManager.h"
#include "core/OvrenUtils.h"
#include "engine/device/Preferences.h"
#include "net/ModelManager.h"
#include "player/PlayerInfoModel.h"

namespace {

// Returns the key under which the device stores when a notice was read.
std::string ReadMark(int64_t uid, const Msg::Notice& notice) { return fmt::format("{}:{}", uid, notice.id); }

int64_t ToNumber(const std::string& text) {
    int64_t number = 0;
    std::from_chars(text.data(), text.data() + text.size(), number);
    return number;
}

}  // namespace

void NoticeModel::InitAddServerMsgHandler() {
    RegisterWebSocketHandler(&NoticeModel::ReceivePushSwitch);
    RegisterWebSocketHandler(&NoticeModel::ReceiveNotice);
    OvrenEventManager::RegisterMessage(EventName::Notice_Force, this, &NoticeModel::ShowNotice);
    RegisterWebSocketHandler(&NoticeModel::StartLineUp);
}

void NoticeModel::ReceivePushSwitch(const Msg::FMCPushSwitch& choice) {
    pushSet = choice.set;
    pushSwitch = choice.pushId;
}

void NoticeModel::ReceiveNotice(const Msg::NoticeList& list) {
    App::isFirstGetMsg = false;
    Uid = Model<PlayerInfoModel>()->GetPlayerInfo()->uid;
    li_notice.clear();
    for (const auto& notice : list.notices) li_notice.push_back(MakeRef(NoticeInGame{notice, CheckForce(*notice)}));
    std::stable_sort(li_notice.begin(), li_notice.end(), [](const Item& a, const Item& b) {
        return std::pair(-a->notice->level, a->notice->endTime) < std::pair(-b->notice->level, b->notice->endTime);
    });
    OvrenEventManager::SendMessage(EventName::Notice_Change);
}

// ---- Read and unread notices ----

bool NoticeModel::IsUnread(const Msg::Notice& notice) const {
    return Preferences::GetText(ReadMark(Uid, notice)).empty();
}

void NoticeModel::MarkRead(const Msg::Notice& notice) {
    if (notice.eject >= Msg::NoticeEjectType::NoticeEjectNone && notice.eject <= Msg::NoticeEjectType::NoticeEjectLogin)
        Preferences::SetText(ReadMark(Uid, notice), std::to_string(OvrenUtils::GetCurrentSeverTime()));
    if (notice.eject == Msg::NoticeEjectType::NoticeEjectLogin) li_read_login.insert(notice.id);
    RefreshNoticeState();
    OvrenEventManager::SendMessage(EventName::Notice_Change);
}

void NoticeModel::RefreshNoticeState() {
    for (const Item& item : li_notice) item->needForce = CheckForce(*item->notice);
}

bool NoticeModel::CheckForce(const Msg::Notice& notice) const {
    switch (notice.eject) {
        case Msg::NoticeEjectType::NoticeEjectFisrt: return IsUnread(notice);
        case Msg::NoticeEjectType::NoticeEjectEveryDay:
            return IsUnread(notice) || CheckCrossDays(ToNumber(Preferences::GetText(ReadMark(Uid, notice))));
        case Msg::NoticeEjectType::NoticeEjectLogin: return !li_read_login.contains(notice.id);
        default: return false;
    }
}

bool NoticeModel::CheckAllForce() const {
    return std::any_of(li_notice.begin(), li_notice.end(), [](const Item& item) { return item->needForce; });
}

bool NoticeModel::CheckRedPoint() const {
    return std::any_of(li_notice.begin(), li_notice.end(), [this](const Item& item) { return HasRedPoint(*item); });
}

bool NoticeModel::CheckCrossDays(int64_t lastTimeStamp) {
    const std::time_t last = lastTimeStamp;
    std::tm midnight{};
    localtime_r(&last, &midnight);
    midnight.tm_hour = midnight.tm_min = midnight.tm_sec = 0;
    ++midnight.tm_mday;
    // Makes mktime determine whether summer time applies, because a day can have 23 or 25 hours.
    midnight.tm_isdst = -1;
    return OvrenUtils::GetCurrentSeverTime() >= std::mktime(&midnight);
}
