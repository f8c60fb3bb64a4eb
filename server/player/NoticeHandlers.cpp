// The notices that the game itself writes, in the player's language.
#include "gds/LanguageSet.h"
#include "rules/OwnNoticeId.h"
#include "server/city/City.h"
#include "server/host/Phrases.h"
#include "server/player/MorningNews.h"

namespace server {

namespace {

const Mirror<Msg::NoticeList> notices;

// Creates a notice that doesn't open by itself, because it gives advice and no news.
Ref<Msg::Notice> Write(int32_t id, const std::string& topic, bool isArabic) {
    return MakeRef(Msg::Notice{.id = id,
                               .title = PhraseFor("Notice." + topic, isArabic),
                               .content = PhraseFor("Notice." + topic + ".Des", isArabic),
                               .eject = Msg::NoticeEjectType::NoticeEjectNone});
}

void SpeakTo(Player& player, int32_t language) {
    player.Get<Msg::PlayerInfo>().Langue = language;
    const bool isArabic = IsArabic(language);
    auto& notices = player.Get<Msg::NoticeList>().notices;
    notices = {Write(OwnNoticeId::Neighbours, "Neighbours", isArabic)};
    // Level of the main ship, the central building of the city, at which events have taken the place of the first
    // advice.
    constexpr int kAtHome = 6;
    const bool isAtHome = City(player).ShipLevel() >= kAtHome;
    notices.insert(notices.begin(),
                   isAtHome ? LookAhead(player, isArabic) : Write(OwnNoticeId::Welcome, "Welcome", isArabic));
    if (const auto greeting = Greet(player, isArabic)) notices.push_back(greeting);
}

const OnLogin noticesForHim([](Player& player, const Msg::Login& login) { SpeakTo(player, login.Language); });

// Clears the list of finished work when the player enters the game: the greeting was written before, at the login.
const OnEnter countsAnew([](Player& player) { player.Get<FinishedAlone>() = {}; });

const Handler onSetLanguage([](Player& player, const Msg::SetLanguage& request) {
    Require(bool(LanguageSetManager::Instance()->GetDataByID(request.languageId)), "ErrorCode_NoSuchThing");
    SpeakTo(player, request.languageId);
});

}  // namespace

}  // namespace server
