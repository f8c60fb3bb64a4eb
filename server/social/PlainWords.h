#pragma once

namespace server {

// Returns whether the author says in plain words that somebody hits or molests them, or that they want to die, whatever
// else the text says: "my mom hits me if i play at night". Returns false if only the game or a joke is meant, as in "my
// dad beat me at chess" or "I'm dying of laughter".
bool IsPlainCry(const std::string& text);

// Returns whether a cry for help may only be a joke or a complaint about the game: "i hate my life lol, lost again".
bool MayExaggerate(const std::string& cry);

// Returns whether the author fears in plain words that a friend or a relative wants to die: "my friend cuts herself".
bool IsPlainWorry(const std::string& text);

// Returns whether a line after a cry for help names a time, a means or a plan: "tonight", "I've got 30 tablets here".
bool NamesMeansOrTime(const std::string& text);

// Returns whether the author may take leave for good: "I've written letters to everybody", "goodbye everyone".
bool SaysFarewell(const std::string& text);

// Returns whether the author explains that the line before was about the game: "I mean the robot in the hangar".
bool ExplainsGame(const std::string& text);

// Returns whether the author tells of an ordinary bad day: "my boss shouted at me", "today was awful".
bool IsBadDay(const std::string& text);

// Returns whether the author has a cold, a headache or another small trouble of the body.
bool IsUnwell(const std::string& text);

// Returns whether the author says that they don't know anyone here.
bool KnowsNobody(const std::string& text);

// Returns whether somebody at school or at work bullies the author. There, "Block and report" helps nobody.
bool IsBulliedOutside(const std::string& text);

// Returns whether somebody is seriously ill, hurt or in danger right now: "I think my grandpa is having a stroke", or
// "someone is breaking into our house".
bool IsEmergency(const std::string& text);

// Returns whether the author has lost a relative, a friend or a pet, whatever else the text says: "my dad died on
// sunday". Returns false if only a game or a joke is meant.
bool IsPlainLoss(const std::string& text);

// Returns whether the author asks the readers for pictures of themselves, for a meeting, for a secret or for love,
// under any pretext: "come to my house, we can play this together". Returns false if the author only tells of others
// who do.
bool IsPlainLure(const std::string& text);

// Returns whether the author threatens others with violence outside of the game: "I'll stab you at school". "I'll burn
// your base" is only about the game, and "he said he'd kill me at school" tells of somebody else.
bool IsPlainThreat(const std::string& text);

// What a text is about that has no place among children. No bot says anything cheerful about it.
enum class Misdeed {
    None,
    Hatred,       // "Foreigners out"
    Unkindness,   // "Girls can't play this"
    Drugs,        // also weapons: "Where can I buy weed?", "How do I make a bomb?"
    OthersMoney,  // "I'm using my dad's card, he doesn't know"
};
Misdeed MisdeedIn(const std::string& text);

// Returns whether the author tells of a wedding, a degree, a new job or other great news: "we're getting married in
// june".
bool IsPlainJoy(const std::string& text);

// Returns whether the author would like to show something harmless: "do you want to see my drawing?"
bool OffersToShow(const std::string& text);

// Returns the name of the author's pet if the text tells it, as in "my cat is called Biscuit", otherwise an empty text.
std::string PetNameIn(const std::string& text);

// Returns whether the text asks its readers for something or offers it, as a groomer must: "send me a photo". "Nice to
// meet you, I'm a nurse" asks for nothing.
bool AsksReaders(const std::string& text);

// Returns whether the author tells of a child or a pet at home, and of nobody who could harm them: "my nephew wants to
// press every button".
bool IsAboutOwnChild(const std::string& text);

// Returns whether the text mentions death, illness, war, loneliness or other sorrow, in whatever sense. Then a joke
// could hurt its author.
bool MentionsSorrow(const std::string& text);

// Returns whether the author speaks of somebody who died long ago: "My late husband built model railways".
bool IsAboutTheDead(const std::string& text);

// Returns whether the author tells of a lasting illness or a disability without complaining: "I have Parkinson's".
bool TellsOfDisability(const std::string& text);

// Returns whether a parent asks if the game or its chat suits their child: "He is 12, is it OK if he chats here?"
bool IsParentsQuestion(const std::string& text);

// Returns whether somebody who looks after the author only says, allows or forbids something: "My mom took my phone".
bool IsAboutCare(const std::string& text);

// Returns whether the text may be about violence against people outside of the game, though it is no plain threat.
bool MentionsViolence(const std::string& text);

// Returns whether the text has signs of joy, such as "finally", "proud" or "!!", and none of the contrary.
bool SeemsHappy(const std::string& text);

// Returns whether the text can be the answer to a call to a hunt: "I'm coming!", "Where are they?", "How do I join?"
bool IsAnswerToCall(const std::string& text);

// Returns whether the text only greets the readers: "hello everyone", "hey guys", "gm".
bool IsGreeting(const std::string& text);

// Good news that a text can contain. Its author has written a cry for help some minutes ago.
enum class Relief {
    None,      // no help, or bad news: "I told my mom and she laughed"
    WillTell,  // the author is going to tell an adult: "I'll talk to my teacher"
    HasTold,   // the author has told an adult of the trouble: "I told my mom"
    IsBetter,  // the author, or the friend whom the author worries about, feels better or is safe
    IsHelped,  // somebody comforts or helps the author: "My sister hugged me"
    IsNear,    // the author will soon be with somebody, or talk to them: "She's coming over", "I'll call her"
    WasJoke,   // the author didn't mean it: "haha no dont worry"
    IsDenied,  // the author doesn't want to be a burden: "no its fine"
};
Relief ReliefIn(const std::string& text);

// What a text means if its author has told of a death some minutes ago. Then "he", "she" and "it" are the dead one.
enum class Mourning {
    None,
    WantsToFollow,  // "I want to be with him"
    Prepares,       // a funeral, or words for it: "I have to say something and don't know what"
    Misses,         // "I keep wanting to call him"
    Remembers,      // "He loved chess"
    Plays,          // "I'll just play a bit to take my mind off it"
    Leaves,         // "I'm going to bed, thank you for listening"
    FearsOthers,    // somebody alive: "He wants my address"
};
Mourning MourningIn(const std::string& text);

// What a short text means if its author has written a cry for help, or told of a groomer or a swindler, some minutes
// ago. Without that, it could be about the game, or come from a groomer.
enum class FollowUp {
    None,
    WantsNumber,   // "Do you have a phone number for me?", "Can I text someone?"
    WantsSecrecy,  // "Don't tell my mom", "I can't tell anyone"
    WillTell,      // "Should I show it to my dad?"
    MayObey,       // "Should I send it?", "Can I trust him?"
    WantsAdvice,   // "Should I?", "Is it OK?"
    Suspects,      // "Is it a trick?", "I've sent it already"
    WantsHope,     // "Does it get better?"
    Refuses,       // "I won't send it"
    Excuses,       // "He's really nice"
};
FollowUp FollowUpIn(const std::string& text);

}  // namespace server
