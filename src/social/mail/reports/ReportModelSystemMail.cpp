// Mails of the game itself: what the words that come with each of them mean.
#include "city/screen/ResourceModel.h"
#include "core/OvrenDebug.h"
#include "core/OvrenUtils.h"
#include "gds/ActivityCenter.h"
#include "gds/ActivityTaskData.h"
#include "gds/Boss.h"
#include "gds/BuildingType.h"
#include "gds/CollectPoint.h"
#include "gds/LeagueHelpEvent.h"
#include "gds/RechargeGift.h"
#include "gds/SystemMailNew.h"
#include "rules/DropType.h"
#include "social/mail/MailArgs.h"
#include "social/mail/reports/ReportModel.h"
#include "ui/text/LocalizationMgr.h"

namespace {

// Gathers the parameters of a text. The numbers that its steps take are places among the mail's words.
class MailWording {
public:
    explicit MailWording(const std::vector<std::string>& words) : args(words) {}

    const MailArgs args;
    ReportModel::CurMailPos place;

    MailWording& Add(Value parameter) {
        parameters_.push_back(std::move(parameter));
        return *this;
    }
    MailWording& Plain(size_t at) { return at < args.size() ? Add(args[at]) : *this; }
    MailWording& Rest(size_t first) {
        for (const Value& word : args.From(first)) Add(word);
        return *this;
    }
    MailWording& Player(size_t tag) { return Add(OvrenUtils::CovrtToALlName(args[tag], args[tag + 1])); }
    MailWording& Capital(size_t at) { return Add(ReportModel::GetCityTypeName(MapTypeProvinceCity, args[at])); }

    MailWording& Position(size_t x) {
        place = {true, {.x = args.Id(x), .y = args.Id(x + 1)}};
        return Add(OvrenUtils::GetSuperLinkPos({args[x], args[x + 1]}));
    }

    template <class Manager>
    MailWording& Name(size_t at, const char* suffix = "") {
        const auto row = Manager::Instance()->GetDataByID(args.Id(at));
        return row ? Add(Word(row->GetName()) + suffix) : *this;
    }

    MailWording& Activity(size_t at) {
        if (const auto row = ActivityCenterManager::Instance()->GetDataByID(args.Id(at)))
            return Add(Word(row->GetActivityTitle()));
        if (args.Id(at) > 0) OvrenDebug::LogError(fmt::format("ActivityCenter has no row {}", args.Id(at)));
        return *this;
    }

    MailWording& Stage(size_t at) {
        const auto row = ActivityTaskDataManager::Instance()->GetDataByID(args.Id(at));
        return row ? Add(row->GetStage()).Add(Word(row->GetName())) : *this;
    }

    // Several make a list: " 1,200 Metal, 50 Velium".
    MailWording& Amount(size_t at, int dropType, int resource) {
        const int64_t amount = args.Number(at).value_or(0);
        if (amount < 1) return *this;
        return Add(std::exchange(between_, ", ") + OvrenUtils::GetStrForNumber(amount) + " ")
            .Add(ResourceModel::GetResourceName(dropType, resource));
    }

    // Pairs of a resource and its amount.
    MailWording& Cargo(size_t first) {
        for (size_t at = first; at + 1 < args.size(); at += 2)
            if (args.Id(at) > 0) Amount(at + 1, ObjectTypeResource, args.Id(at));
        return *this;
    }

    // Texts have room for the longest list that can come.
    std::string In(const std::string& key) {
        constexpr size_t kMostParameters = 12;
        if (parameters_.size() < kMostParameters) parameters_.resize(kMostParameters, "");
        return Word(key, parameters_);
    }

private:
    Values parameters_;
    std::string between_ = " ";
};

bool TellsOfMarchTarget(int id) {
    return id == 1121 || (id >= 2101 && id <= 2105) || (id >= 2301 && id <= 2303) || id == 2401 || id == 2403 ||
           (id >= 2501 && id <= 2503);
}

// False when too few words have come.
bool WordSystemMail(int id, MailWording& text) {
    const MailArgs& args = text.args;
    if (TellsOfMarchTarget(id)) {
        if (args.size() < 6) return false;
        const std::string target =
            args.Id(1) == MapTypeMainCity ? args[3] : ReportModel::GetCityTypeName(args.Id(1), args[2]);
        text.Add(OvrenUtils::CovrtToALlName(args[0], target)).Position(4);
        return true;
    }
    switch (id) {
        case 1003:
            text.Amount(0, ObjectTypeMoney, static_cast<int>(ResourcesType::Money));
            for (int resource = 1; resource <= 4; ++resource) text.Amount(resource, ObjectTypeResource, resource);
            break;
        case 1101: text.Activity(0).Stage(1).Plain(2); break;
        case 1102: text.Activity(0).Stage(1); break;
        case 1106: text.Name<ActivityTaskDataManager>(0).Plain(1); break;
        case 1111:
        case 1112: text.Activity(0).Rest(1); break;
        case 1113:
        case 1114: text.Name<BossManager>(0); break;
        case 1120:
        case 3008: text.Player(0); break;
        case 2202:
        case 2203:
            if (args.size() < 4) return false;
            text.Player(0).Position(2);
            break;
        case 2201:
        case 2204: text.Player(0).Position(2).Cargo(4); break;
        case 2601:
        case 2602: text.Name<CollectPointManager>(0).Position(1).Plain(3); break;
        case 3001:
        case 3005:
            if (const auto time = args.Number(0)) text.Add(OvrenUtils::GetDataTimeString(*time));
            break;
        case 3002:
            text.Capital(0);
            if (args.size() >= 3) text.Add(OvrenUtils::GetPos({args[1], args[2]}));
            break;
        case 3003:
        case 3004: text.Capital(0); break;
        case 3006: text.Add(OvrenUtils::CovrtToALlName(args[0], "")).Player(0).Plain(2); break;
        case 4001:
            text.Plain(0);
            for (size_t at = 1; at < args.size(); ++at)
                text.Name<BuildingTypeManager>(at, at + 1 < args.size() ? ", " : "");
            break;
        case 4005:
            text.Plain(0);
            for (size_t at = 1; at < args.size(); ++at)
                if (const auto gift = RechargeGiftManager::Instance()->GetDataByID(args.Id(at)))
                    text.Add(Word(gift->GetRechargeGiftName()));
            break;
        case 4007: {
            std::string helpers = args[2];
            std::erase(helpers, ' ');
            text.Plain(1).Add(helpers).Cargo(3);
            break;
        }
        case 9999: text.Add(args.Raw(1)); break;  // news, with colours and links
        default: text.Rest(0);
    }
    return true;
}

}  // namespace

std::string ReportModel::GetSystemMailTitle(const Ovren::GDS::SystemMailNew& row,
                                            const std::vector<std::string>& args) {
    MailWording title(args);
    switch (row.GetID()) {
        case 1101:
        case 1102: title.Activity(0).Stage(1); break;
        case 1106: title.Name<ActivityTaskDataManager>(0).Plain(1); break;
        case 1111:
        case 1112: title.Activity(0); break;
        case 1113:
        case 1114: title.Name<BossManager>(0); break;
        case 2204: title.Plain(1); break;
        case 4007:
            if (const auto event = LeagueHelpEventManager::Instance()->GetDataByID(title.args.Id(0)))
                title.Add(Word(event->GetEventName()));
            break;
        default: title.Rest(0);
    }
    return title.In(row.GetTitle());
}

std::string ReportModel::GetSystemMailMsg(const Ovren::GDS::SystemMailNew& row, const std::vector<std::string>& args) {
    MailWording text(args);
    const bool isComplete = WordSystemMail(row.GetID(), text);
    CurrentMailPosInWorld = text.place;
    return isComplete ? text.In(row.GetMain()) : "";
}
