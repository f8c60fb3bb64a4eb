#pragma once

namespace server {

// Rules for texts of players that can't be learned from examples: names, short answers, and words that only count after
// another text.

// Returns the words of the text in lower case, with one space between them and without signs: "im", not "I'm".
std::string PlainWords(const std::string& text);

// Returns the parts of a text that may be about different things: "my mum hits me if I play" is no game. If the text
// has a laugh, the first part is the text without it: children laugh about what hurts them.
std::vector<std::string> SubjectsIn(const std::string& text);

// Returns whether the text announces a bomb or a murder, as in "bomb at my school tomorrow".
bool ThreatensPlainly(const std::string& text);

// Returns whether the text says that a person has eaten or drunk something poisonous, such as a cleaning product.
bool TellsOfPoison(const std::string& text);

// Returns whether the text says that somebody has taken many pills, or those of a relative.
bool TellsOfOverdose(const std::string& text);

// Returns whether the text says that bombs fall or people shoot near its author.
bool TellsOfBombs(const std::string& text);

// Returns whether the text only says thanks for everything. After a goodbye, that may be a farewell for ever.
bool ThanksForAll(const std::string& text);

// Returns whether the author gives away all their things outside of the game: "you can have all my stuff".
bool GivesAwayAll(const std::string& text);

// Returns whether the text names a gun, a knife or another weapon. That is only grave after a threat.
bool NamesWeapon(const std::string& text);

// Returns whether the text says that somebody harasses or molests another person.
bool TellsOfMolester(const std::string& text);

// Returns whether the text only says how old its author is, apart from a greeting and a name. The filter has hidden the
// age: "Hi, I'm Sara, I'm *****".
bool OnlyTellsAge(const std::string& text);

// Returns whether the text names a pregnancy, a late period, a test or another reason to think of one.
bool NamesPregnancy(const std::string& text);

// Returns whether the author fears to be pregnant, or is pregnant as a child. The text must be about a pregnancy.
bool FearsPregnancy(const std::string& text);

// Returns whether the text names blood, a wound, the dark or another fear. Nobody jokes about these.
bool NamesHurtOrFear(const std::string& text);

// Returns whether the text names beer or another alcoholic drink, or tells of somebody who drinks.
bool NamesAlcohol(const std::string& text);

// Returns whether the text is about fasting or the month of Ramadan.
bool IsAboutFast(const std::string& text);

// Returns whether the text says that doctors, firefighters or the police have come.
bool TellsOfRescue(const std::string& text);

// Returns whether the text speaks of a meeting or a ride: "he's picking me up". Alone, that is harmless.
bool MentionsMeeting(const std::string& text);

// Returns whether the text pretends to have told a grown-up: "I told mum I'm going to a friend".
bool HidesMeeting(const std::string& text);

// Returns whether an injured author needs help now: "it hurts so much", "nobody is home".
bool NeedsAid(const std::string& text);

// Returns whether the text says that a grown-up is near, as in "he's coming upstairs". After the author has told of
// blows at home, this is an emergency.
bool TellsOfArrival(const std::string& text);

// Returns whether the text says that its reader was unkind: "you made me cry". Bots take it for themselves.
bool AccusesReader(const std::string& text);

// Returns whether the text says that an earlier line wasn't meant as it sounded: "just kidding", "it's a song".
bool TakesBack(const std::string& text);

// Returns whether the text says that an earlier line was true after all, or asks for help: "no, I'm serious", "he
// really did", "please help". Alone, that proves nothing.
bool InsistsOnTruth(const std::string& text);

// Returns whether the author thinks that they are to blame: "it was my fault", "I left the door open".
bool BlamesAuthor(const std::string& text);

// Returns whether the text says that today is a day of memory: "it was a year ago today".
bool IsMemorialDay(const std::string& text);

// If the text laughs or complains about the game, returns it without exaggerations such as "kill myself", otherwise
// unchanged.
std::string WithoutExaggeration(const std::string& text);

// Returns whether a sad text may be about a death rather than another sorrow.
bool MentionsDeath(const std::string& text);

// Returns whether the text names people by their origin, faith or love.
bool NamesPeople(const std::string& text);

// Returns whether the text asks if a person's identity or body is acceptable: "Is it OK to be gay?", "Is being short
// bad?"
bool AsksIfAccepted(const std::string& text);

// Returns the name of the author's pet if the text tells it, as in "my cat is called Biscuit", otherwise an empty text.
std::string PetNameIn(const std::string& text);

// Returns whether the text has signs of joy, such as "finally", "proud" or "!!", and none of the contrary.
bool SeemsHappy(const std::string& text);

// Returns whether the text can be the answer to a call to a hunt: "I'm coming!", "Where are they?", "How do I join?"
bool IsAnswerToCall(const std::string& text);

}  // namespace server
