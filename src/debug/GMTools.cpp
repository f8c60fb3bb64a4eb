/*
 * Runs the commands that developers type. UseTools drops the first character, splits the rest at
 * spaces and picks an action by the first word, where a number means a grant of that id. Commands
 * for the server send a message along with a lambda that deals with the answer, by showing or
 * logging an error or by filling the bag. GrantIntoBag is shared by typed grants, the debug page
 * and AddHeroItems.
 */
#include "debug/GMTools.h"

#include "city/bag/BagModel.h"
#include "core/OvrenDebug.h"
#include "core/OvrenUtils.h"
#include "engine/data/WholeNumber.h"
#include "gds/HeroColour.h"
#include "gds/HeroColourItem.h"
#include "gds/HeroNew.h"
#include "gds/ItemNew.h"
#include "hero/roster/HeroModel.h"
#include "net/ModelManager.h"
#include "net/OvrenNetworkManager.h"
#include "protocol/RouteName.h"
#include "rules/EffectId.h"
#include "social/mail/MailModel.h"
#include "ui/windows/UIManager.h"

namespace {

// Answer is named by the caller and needs an errorCode. A code above 0 is shown on screen; success
// passes silently.
template <class Answer, class Request>
void AskAndShowRefusal(std::string_view route, const Request& request) {
    const auto show = [](const Answer& answer) {
        if (answer.errorCode > 0) OvrenUtils::ErrorCodeShow(answer.errorCode);
    };
    OvrenNetworkManager::Instance()->SendMessageByWebSocket(route, request, show, /*isBlock=*/true);
}

void ScanCoolDowns() {
    const auto report = [](const Msg::DataUpdates& answer) {
        if (answer.errorCode > 0) OvrenDebug::LogError(fmt::format("error code=={}", answer.errorCode));
    };
    // The scan uses the same route as grants, with -2 in place of an object's id. Errors only
    // reach the log.
    OvrenNetworkManager::Instance()->SendMessageByWebSocket(RouteName::TestAddObjects, Msg::TestAddObjects{.id = -2},
                                                            report,
                                                            /*isBlock=*/true);
}

}  // namespace

std::optional<int> GMTools::ReadNumber(std::string_view text) { return ParseWhole(text); }

void GMTools::UseTools(const std::string& text) {
    constexpr int kSomeWounded = 10105;
    if (text.empty()) return;
    // Cutting in UTF-16 removes a whole character even if it takes several bytes in UTF-8, such as
    // a full-width slash. The check for empty text must come first, because substr(1) throws on an
    // empty string.
    const std::string line = ToUtf8(ToUtf16(text).substr(1));
    std::vector<std::string> tokens;
    for (const auto token : std::views::split(line, ' ')) tokens.emplace_back(token.begin(), token.end());
    // Pads with empty strings so that all three words can be read, and drops the rest: "/notice
    // hello world" shows only "hello". It must precede the references below, which a later resize
    // could invalidate.
    tokens.resize(3);
    const std::string &command = tokens[0], &argument = tokens[1];
    const int amount = ReadNumber(argument).value_or(0);

    // "/5001010 100" asks for 100 of item 5001010. The third word is the object type, 0 when left
    // out.
    if (const auto id = ReadNumber(command)) return GrantIntoBag({*id, amount, ReadNumber(tokens[2]).value_or(0)});
    if (command == "notice") return UIManager::ShowNotice(argument);
    if (command == "mail") return Model<MailModel>()->GetMailInfoList(MailTypeAll);
    if (command == "scancd") return ScanCoolDowns();
    if (command == "joinAlliance") return JoinAlliance(amount);
    if (command == "creatAlliance") return CreateAlliance(argument);
    if (command == "addHeroItems") return AddHeroItems(amount);
    // The last command known; any other word ends here without effect.
    if (command == "add_wounded")
        return AskAndShowRefusal<Msg::DataUpdates>(
            RouteName::TestAddObjects,
            Msg::TestAddObjects{kSomeWounded, 1000, static_cast<int>(DebugObjectType::OBJECT_TYPE_WOUNDED)});
}

// Requests items from the server for the player, and adds them to the bag. After an error, the response has the error
// code in place of the item's id.
void GMTools::GrantIntoBag(const Msg::TestAddObjects& grant, bool isBlock) {
    // A positive count marks success. An answer with both count and id at 0 is passed over
    // silently.
    const auto take = [](const Msg::BagInfo& item) {
        if (item.count > 0)
            Model<BagModel>()->AddOwnItem(item.id, item.count);
        else if (item.id != 0)
            OvrenDebug::LogError("error code==");
    };
    OvrenNetworkManager::Instance()->SendMessageByWebSocket(RouteName::TestAddObjects, grant, take, isBlock);
}

void GMTools::JoinAlliance(int id) {
    const auto report = [](const Msg::Result& answer) {
        // Unlike AskAndShowRefusal, this also logs success. An argument that is not a number
        // arrives here as id 0 and is still sent.
        if (answer.errorCode >= 1) return OvrenUtils::ErrorCodeShow(answer.errorCode);
        OvrenDebug::Log(" joinAlliance   SUCCESS ");
    };
    OvrenNetworkManager::Instance()->SendMessageByWebSocket(RouteName::JoinAlliance,
                                                            Msg::JoinAlliance{.allianceId = id}, report,
                                                            /*isBlock=*/true);
}

void GMTools::CreateAlliance(const std::string& name) {
    // An empty name is turned down here, without asking the server.
    if (name.empty()) return UIManager::ShowNoticeByLangueKey("UI.InputError");
    AskAndShowRefusal<Msg::CreateAllianceResult>(RouteName::CreateAlliance, Msg::CreateAlliance{.name = name});
}

// Grants what a hero needs to grow: shards, the pieces for the next quality, and experience.
void GMTools::AddHeroItems(int heroId) {
    const auto grant = [](int item, int amount) {
        GrantIntoBag({item, amount, static_cast<int>(DebugObjectType::OBJECT_TYPE_ITEM)});
    };
    const auto row = HeroNewManager::Instance()->GetDataByID(heroId);
    // An id without a row in the hero table ends the command before anything is granted.
    if (!row) return;
    grant(row->GetHeroFragment(), 1000);
    // These ids belong to the piece table, whose row names the bag item to grant; a piece without
    // a row is skipped.
    for (const int piece : Model<HeroModel>()->GetHeroDataForId(heroId)->mHeroColourTable->GetNextHeroColourItemId())
        if (const auto pieceRow = HeroColourItemManager::Instance()->GetDataByID(piece))
            grant(pieceRow->GetToItemID(), 10);
    for (const auto& [id, item] : ItemNewManager::Instance()->GetAllDataDict()) {
        const auto& effects = item->GetEffect();
        // Picks items whose first effect is hero experience. Both lists are checked for being
        // empty before [0][0] is read. Each match sends its own message for 2000 pieces.
        if (!effects.empty() && !effects[0].empty() && effects[0][0] == ItemEffectId::HeroExp) grant(id, 2000);
    }
}
