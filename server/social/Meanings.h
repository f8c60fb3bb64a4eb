#pragma once

namespace server {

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

// The answer to what a text tells of its author's life, such as "Chat.BrokeUp{}" for the end of a love. Learned from
// assets/language/LifeExamples.txt, whose answers are more exact than those to BotExamples.txt.
struct LifeEvent {
    std::string key;       // "None" if the text tells of no such thing
    double certainty = 0;  // probability
};
LifeEvent LifeEventIn(const std::string& text);
// Returns all keys that LifeEventIn can return.
const std::vector<std::string>& LifeEvents();

}  // namespace server
