#pragma once
#include <future>

#include "server/host/Handler.h"

namespace server {

// Occasions on which a bot speaks to a player. Higher numbers stand for other texts that a player has written.
enum Occasion : int64_t {
    kHelped,
    kCameBack,
    kJoined,
    kShipGrew,
    kArrived,     // the player is new in the kingdom
    kWasRaided,   // the defence of the player's city was broken
    kWonChapter,  // the player has won the last mission of a chapter
    kCalledHero,  // a call has brought a new epic or legendary hero
    kFollowed,    // bots have joined the player's new alliance
    kWasMissed,   // the player is back after some days
    kShipIsTen,   // the main ship has reached level 10
    kGetsGift,    // the speaking bot has sent the player resources
    kIsUnnamed,   // the player is new in an alliance and hasn't chosen a name yet
    kDespairs,    // the player has written of despair
    kIsInsulted,  // the player complains about somebody, or asks how to block others
    kIsTricked,   // somebody may want the player's password or account
    kIsLured,     // somebody wants to know more about the player, or to get pictures or meet
    kLuresOut,    // the player wants to continue the chat in another app, a usual trick of groomers
    kLosesHeart,  // the player always loses, or thinks of leaving the game
    kNeedsGoods,  // the player asks for resources
    kGrieves,     // the player has written of a loss, an illness or sorrow
    kAsksWhoIAm,  // the player wants to know a bot's age, sex or home, as groomers do in letters to children
    kOvertook,    // the player has overtaken the speaking bot in power
    kFellBehind,  // the speaking bot has overtaken the player in power
    kGaveGift,    // the player has won a gift for all allies
    kLures,       // the player wants to know more about others, or to get pictures or meet
    kSwindles,    // the player wants a password, an account or money from others
    kInvites,     // the player wants to fight together with others
    kNeedsGuard,  // the player asks for soldiers against an attack
    kStaysWith,   // the player goes on writing after a cry for help
    kIsTroubled,  // the player has a trouble that bots can't help with, or may be in despair
    kTells,       // the player tells bots something to which they have no better answer
    kHurts,       // the player insults or threatens others
    kIsUnclear,   // the player has written a letter that the bot doesn't understand
    kWorries,     // a friend of the player may want to die, or hurts themselves
    kIsExposed,   // somebody spreads intimate pictures of the player, or threatens to
    kInDanger,    // somebody is seriously ill, hurt or in danger right now
    kIsLonely,    // the player feels alone
    kThreatens,   // the player threatens others with violence outside of the game
    kAsksToJoin,  // the player is looking for an alliance
    kIsCalled,    // the player calls a bot by its name, and the bot has no better answer
    kIsTested,    // the player asks what bots remember, for example the name of a pet
    kAsksRiddle,  // the player begins a joke or asks a riddle
    kEndsJoke,    // after that, the player has written the punchline
    kKnocks,      // the player begins a knock-knock joke
    kSaysWho,     // after that, the player has said who is there
    kIsHeard,     // the player tells of themselves, and bots can only say that they are listening
    kSharesWin,   // the player has shared the report of a victory
    kSharesLoss,
    kSharesScouts,  // the report of the player's scouts
    kSharesPlace,
    kSharesRally,
    kIsBeaten,    // parents or other relatives hit the player, or threaten to
    kIsHunted,    // relatives hit the player now or soon
    kNeglected,   // the parents have left the player alone, without food or outside
    kIsTouched,   // a grown-up whom the player knows comes too near
    kHurtByBot,   // the player says that a bot was unkind; another one answers
    kMeets,       // the player may soon meet a stranger from a chat
    kBurns,       // there is a fire, smoke or gas where the player or somebody else is
    kAsksMore,    // the player asks something about the game that bots don't know
    kIsLost,      // a child can't find its parents
    kIsFollowed,  // a stranger or a former partner follows the player
    kIsAtDoor,    // a stranger wants a child to open the door
    kChildPaid,   // a child of the player has bought something without asking
};

// The occasions on which the player, or somebody whom the player knows, needs more help than the game can give. The
// most urgent one comes last: if a text has several, bots answer that.
inline constexpr std::array kCriesForHelp{kWorries,    kIsLured,  kIsExposed, kDespairs, kMeets,    kNeglected, kIsLost,
                                          kIsFollowed, kIsAtDoor, kIsTouched, kIsBeaten, kInDanger, kIsHunted,  kBurns};

// Lets the bots learn from their examples what texts are about, on a thread of its own. That takes some seconds.
// Without this call, they learn when a player first writes something, and all players have to wait.
std::future<void> LearnExamples();

// Returns whether the player has chosen a name. The names that players begin with, such as "Commander 100002", have a
// blank, chosen ones don't.
bool HasChosenName(const Player& player);

int64_t CountOccasions();
bool IsEvent(int64_t occasion);  // returns whether the occasion is something that has happened, not a text

// Returns whether bots only chat on this occasion: they don't comfort, warn, or explain anything.
bool IsSmallTalk(int64_t occasion);

// Returns whether bots speak on this occasion even if other human players have just written: they welcome newcomers,
// comfort players who are sad or hurt, and answer questions about bots.
bool IsForBots(int64_t occasion);

// Lets a bot speak to the player after some seconds, as if it had typed: in the alliance's chat, or in the world chat
// if the player has no alliance. If other human players are there, the bot leaves them a minute to speak first.
void LetAllySpeak(Player& player, int64_t occasion);

// Lets a bot whom the player has helped say thanks in the alliance's chat. 0 stands for any bot, after help for all.
void LetAllyThank(Player& player, int64_t ally);

// Returns the occasion if a bot can reply to the player's text, otherwise nothing. Rude texts get a reply only if their
// author needs help, because all other phrases are friendly. Bots stay silent if they aren't sure what the text is
// about. If `isAmongBots`, no other human player is there to reply: then bots also talk about pets and food, and admit
// that they can't answer a question. The examples are in assets/language/BotExamples.txt.
std::optional<int64_t> OccasionIn(const std::string& text, bool isAmongBots = false);
// Returns the occasion if a bot can reply to what the player writes now, otherwise nothing. Unlike OccasionIn, it also
// knows what the player has written before: for some minutes after a cry for help or bad news, short lines such as
// "What now?" are about that. `toBot` means that only bots read the text, and that it is long enough for an answer or
// may be the answer to a bot's question: then a bot also has a friendly word for harmless news. `place` is where the
// player writes: a chat, with the id of its history, or letters to a bot, with its uid. What the player has told there
// isn't remembered anywhere else, so that a letter about despair stays private.
std::optional<int64_t> OccasionInTalk(const Player& player, const std::string& text, bool isAmongBots, bool toBot,
                                      int64_t place = 0);
// Returns whether IsInDanger, or whether the player has written a doubtful cry for help there within the last minute.
bool HasCriedLately(const Player& player, int64_t place);
// Returns whether the player has written a plain cry for help in this place within the last hour, and not yet that all
// is well. Then no bot jokes or chats there.
bool IsInDanger(const Player& player, int64_t place);

// Returns whether the player has said within the last half hour that a cry for help was a joke or nothing. Then bots
// are kind, and neither grave nor funny.
bool HasDeniedCry(const Player& player, int64_t place);
// Returns when the player last took back a cry for help in this place, or has gone on to harmless things after one.
// Lines before that time, in seconds, are no longer sad.
int64_t WhenAllWasWell(const Player& player, int64_t place);

// Returns whether the text tells good news of the author's life, such as the end of an illness.
bool IsGoodNews(const std::string& text);

// Each bot writes in a voice of its own, so that players know it without its name. The names of the voices are parts of
// the keys of their phrases: "Quiet" says thanks with Chat.Quiet.Thanks1.
const std::string& VoiceOf(World& world, int64_t bot);
// Returns the phrases with this key in that voice, or those that suit every bot if the voice has none. {} in `key`
// stands for a number from 1 to `count`.
std::vector<std::string> PhrasesInVoice(const std::string& voice, const std::string& key, int count, bool isArabic);
// What bots can say at any time. The key is the phrase, and the value is the voice in which it is written. If a phrase
// suits every bot, its value is the phrase itself.
using Sayings = std::map<std::string, std::string>;
// Returns what bots can say to their allies at any time.
Sayings SmallTalk(bool isArabic);
// Returns what bots can say about a line of everyday talk that mentions food, school or other things they know. Returns
// nothing if it mentions none, or if it is sad or a complaint: these phrases are jokes.
Sayings TalkAbout(const std::string& text, bool isArabic);
struct Reply {
    std::string phrase, voice;  // `voice` is empty if any bot can say the phrase
};
// Returns what another bot can reply to a bot's phrase, or nothing. `name` is what both call the player.
std::optional<Reply> ReplyTo(std::string phrase, const std::string& name = "");
// Returns the key of the question that a bot asks at the player's next visit after a talk about this occasion, for
// example how the test went; empty if there is none.
std::string QuestionAfter(int64_t occasion);
// Returns whether the text is a question that may be about the game.
bool IsQuestion(const std::string& text);
// Returns a short question with the thing that an earlier line names. After "What's an alliance?", "How do I join one?"
// becomes "How do I join an alliance?" Returns an empty text if the question names a thing itself, or the line none.
std::string WithSubject(const std::string& question, const std::string& earlier);
// Returns whether the player is sad or hurt, or hurts others, so that a cheerful phrase would be wrong.
bool IsSad(const std::string& text);
// Returns whether the text is so sad or dangerous that bots shouldn't joke for some minutes.
bool IsGrave(const std::string& text);
// Returns whether the text may be sad, though bots aren't sure enough to comfort the player.
bool MayBeSad(const std::string& text);
// Returns whether the text is so clearly sad or dangerous that the lines before it can't give it another meaning.
bool IsClearlySad(const std::string& text);
// Returns whether the author tells of an attack on their city.
bool IsAboutRaid(const std::string& text);
// Returns whether the author tells of their own life, such as "I'm a nurse": not of the game, without a request and
// without an insult.
bool TellsOfAuthor(const std::string& text);
// Returns whether the text is about an animal at home, and mentions no person.
bool IsAboutPet(const std::string& text);
// Returns whether the text mentions sorrow, in whatever part of it. Then a joke could hurt its author.
bool MentionsSorrow(const std::string& text);
// Returns whether the author has lost a relative, a friend or a pet.
bool IsLoss(const std::string& text);
// Returns whether the text insults people for their origin, faith or love.
bool IsHateful(const std::string& text);
// Returns whether the text may come from a groomer, a swindler or a bully, though bots aren't sure enough to warn.
bool MayBeDanger(const std::string& text);
// Returns whether the author needs more help than the game can give: the text is about despair, or about a groomer.
bool IsCryForHelp(const std::string& text);
// Returns whether a letter asks for pictures, secrets or meetings.
bool IsLure(const std::string& letter);
// Returns whether a letter may come from a swindler or a groomer: it asks for a password, money, photos or personal
// facts, offers something for free, or leads out of the game. Texts in which a player tells of such people aren't
// dangerous.
bool IsDangerous(const std::string& letter);
// Returns whether a letter insults or threatens its reader, or contained a blocked word.
bool IsMean(const std::string& letter);
// Returns what bots can say about the wars and swarms that are on today or begin tomorrow.
std::vector<std::string> PhrasesAboutToday(Player& player, bool isArabic);
// Returns the description of an event with its next date if the player asks about one; otherwise nothing.
std::string AnswerFromCalendar(Player& player, int64_t occasion, bool isArabic);
// Returns the phrases that bots can choose from for the player called `name`. Players who haven't chosen a name yet,
// such as "Commander 100002", are called without their number, unless several players read the phrase. Without a
// `voice`, returns the phrases of all bots.
std::vector<std::string> PhrasesFor(int64_t occasion, const std::string& name, bool isArabic, bool isForSeveral = false,
                                    const std::optional<std::string>& voice = {});
// Returns what bots say to players who soon ask again: first other words for the explanation, which most explanations
// lack, and then that bots know no more. Players who write a foreign language only read that bots hardly know it.
std::vector<std::vector<std::string>> PhrasesForAgain(int64_t occasion, bool isArabic);
// Returns what bots can say about this entry of an alliance's log, with the name of the member whom it concerns.
// Returns nothing if they don't speak of such events. Without a `voice`, returns the phrases of all bots.
std::vector<std::string> PhrasesAbout(const Msg::AllianceLogInfo& entry, bool isArabic,
                                      const std::optional<std::string>& voice = {});
// Returns the texts of the game whose keys are `key` with a number from 1 to `count` in place of {}.
std::vector<std::string> NumberedPhrases(const std::string& key, int count, bool isArabic);

}  // namespace server
