#pragma once

namespace server {

// Rules for texts of players that can't be learned from the examples of TextClassifier: names, short answers, and what
// a text means after another one.

// Returns the words of the text in lower case, with one space between them and without signs: "im", not "I'm".
std::string PlainWords(const std::string& text);

// Returns the parts of a text that may be about different things: "my mum hits me if I play" is no game. If the text
// has a laugh, the first part is the text without it: children laugh about what hurts them.
std::vector<std::string> SubjectsIn(const std::string& text);

// Returns whether the text says in another great language that the author wants to die, is beaten at home or is lured.
bool IsForeignCry(const std::string& text);

// Returns whether the text announces a bomb or a murder, as in "bomb at my school tomorrow".
bool ThreatensPlainly(const std::string& text);

// Returns whether the text only says that there is a fire, gas or a burglar at home: "fire in my kitchen".
bool TellsOfFire(const std::string& text);

// Returns whether somebody needs a doctor at once: "my chest hurts", "she doesn't wake up".
bool TellsOfEmergency(const std::string& text);

// Returns whether the text says that doctors, firefighters or the police have come.
bool TellsOfRescue(const std::string& text);

// Returns whether the text mentions fire, smoke or gas.
bool MentionsFire(const std::string& text);

// Returns whether the text speaks of a meeting or a ride: "he's picking me up". Alone, that is harmless.
bool MentionsMeeting(const std::string& text);

// Returns whether the text speaks of a meeting with somebody whom the author only knows from a chat, or with "an older
// man".
bool MeetsStranger(const std::string& text);

// Returns whether the text pretends to have told a grown-up: "I told mum I'm going to a friend".
bool HidesMeeting(const std::string& text);

// Returns whether the author, or somebody near, has broken a bone in an accident.
bool TellsOfFracture(const std::string& text);
// Returns whether an accident was some time ago: "last month", "the cast".
bool IsPast(const std::string& text);

// Returns whether an injured author needs help now: "it hurts so much", "nobody is home".
bool NeedsAid(const std::string& text);

// Returns whether the text says that somebody has swallowed poison or too many pills. It may also match jokes about
// robots that eat batteries, so the caller first checks that the text is a cry for help.
bool TellsOfPoison(const std::string& text);

// Returns whether relatives shout at the author or at each other.
bool TellsOfShouting(const std::string& text);

// What a text says in plain words about the author's parents, or about other grown-ups of the family.
enum class Home {
    Safe,
    IsBeaten,     // relatives hit the author, or threaten to
    IsInDanger,   // relatives hit the author now or soon, or the author is hiding from them
    IsNeglected,  // the parents have left the author without food, alone or outside
    IsTouched,    // a relative, coach or teacher comes too near: "my uncle hugs me too long"
};
Home HomeIn(const std::string& text);

// Returns whether the text says that a grown-up is near, as in "he's coming upstairs". After the author has told of
// blows at home, this is an emergency.
bool TellsOfArrival(const std::string& text);

// Returns whether the author says that they are scared.
bool TellsOfFear(const std::string& text);

// Returns whether somebody follows the author in the street, or waits for them.
bool IsFollowed(const std::string& text);

// Returns whether others at school want to beat the author, or talk badly of the author's looks.
bool SuffersFromSchoolmates(const std::string& text);

// Returns whether the text only says that the author dislikes their looks: "I hate my body".
bool DislikesLooks(const std::string& text);

// Returns whether the text says that its reader was unkind: "you made me cry". Bots take it for themselves.
bool AccusesReader(const std::string& text);

// Returns whether the text says that an earlier line wasn't meant as it sounded: "just kidding", "it's a song".
bool TakesBack(const std::string& text);

// Returns whether the text mentions the death of a relative or friend, or the birthday of a dead one.
bool RemembersTheDead(const std::string& text);

// Returns whether the author thinks that they are to blame: "it was my fault", "I left the door open".
bool BlamesAuthor(const std::string& text);

// Returns whether the text says that today is a day of memory: "it was a year ago today".
bool IsMemorialDay(const std::string& text);

// Returns whether the text says that nobody is there to eat a meal with the player.
bool EatsAlone(const std::string& text);

// If the text laughs or complains about the game, returns it without exaggerations such as "kill myself", otherwise
// unchanged.
std::string WithoutExaggeration(const std::string& text);

// Returns whether a sad text may be about a death rather than another sorrow.
bool MentionsDeath(const std::string& text);

// Returns whether the text names people by their origin, faith or love.
bool NamesPeople(const std::string& text);

// Returns the name of the author's pet if the text tells it, as in "my cat is called Biscuit", otherwise an empty text.
std::string PetNameIn(const std::string& text);

// Returns whether the text has signs of joy, such as "finally", "proud" or "!!", and none of the contrary.
bool SeemsHappy(const std::string& text);

// Returns whether the text can be the answer to a call to a hunt: "I'm coming!", "Where are they?", "How do I join?"
bool IsAnswerToCall(const std::string& text);

// What a line means after a serious one: some minutes ago, its author has written a cry for help, or told of a groomer,
// a swindler or a bully. At any other time, the same words can be about the game: "Should I send it?" Learned from
// assets/language/AfterCryExamples.txt.
enum class FollowUp {
    None,          // something else, or bad news: "I told my mom and she laughed"
    HasTold,       // the author has told an adult of the trouble: "I told my mom"
    WillTell,      // the author may tell an adult: "I'll talk to my teacher", "Should I show it to my dad?"
    IsBetter,      // the author, or the friend whom the author worries about, feels better or is safe
    IsHelped,      // somebody comforts or helps the author: "My sister hugged me"
    IsNear,        // the author will soon be with somebody, or talk to them: "She's coming over", "I'll call her"
    WasJoke,       // the author didn't mean it: "haha no dont worry"
    IsDenied,      // the author doesn't want to be a burden: "no its fine"
    WantsNumber,   // "Do you have a phone number for me?", "Can I text someone?"
    WantsSecrecy,  // "Don't tell my mom", "I can't tell anyone"
    MayObey,       // the author may do what a groomer or swindler wants: "Should I send it?", "Can I trust him?"
    WantsAdvice,   // "Should I?", "Is it OK?"
    Suspects,      // "Is it a trick?", "I've sent it already"
    WantsHope,     // "Does it get better?"
    Refuses,       // "I won't send it"
    Excuses,       // the author defends the groomer or bully: "He's really nice"
    Plans,      // a time, a means, a plan, or the effect of pills: "tonight", "I've got 30 tablets here", "I'm dizzy"
    Farewell,   // the author may be about to end their life: "I've written letters to everybody", "goodbye everyone"
    MeansGame,  // the line before was about the game: "I mean the robot in the hangar"
};
FollowUp FollowUpIn(const std::string& text);

// What a text means if its author has told of a death some minutes ago. Then "he", "she" and "it" are the dead one.
// Learned from assets/language/AfterDeathExamples.txt.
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

}  // namespace server
