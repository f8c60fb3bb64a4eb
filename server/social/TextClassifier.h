#pragma once
#include "engine/data/Classifier.h"

namespace server {

// Returns the words and numbers of a text, the stars of hidden words, and emojis that show how a text is meant: "I'm
// dead 😂" is a laugh. Long drawn words such as "sooo" are shortened, and "u" is "you".
std::vector<std::string> WordsIn(const std::string& text);

// Learns from examples what a text is about, and recognises similar texts.
class TextClassifier {
public:
    // `examples` begins with groups of words that mean the same, such as "pet: dog cat". Then come the topics: a line
    // with the name in brackets, and below it one example a line. Lines that begin with # are comments.
    // A topic can have several such sections. If `comparesLetters`, words also resemble each other if they share four
    // letters in a row. That recognises more words, but learning takes longer.
    explicit TextClassifier(std::string_view examples, bool comparesLetters = false);

    const std::vector<std::string>& Topics() const { return topics_; }
    bool IsExample(const std::string& text) const;  // returns whether one of the examples has the same words
    // Returns the names of the groups to which words of the text belong, such as "pet", in the order of the words.
    std::vector<std::string> GroupsIn(const std::string& text) const;
    // Like GroupsIn, but counts only words that are in a group themselves, apart from a plural: "parkinsons" only
    // begins like "parking", so it is no journey.
    std::vector<std::string> GroupsNamedIn(const std::string& text) const;
    // Returns how many words of the text are in no example, also after a correction.
    size_t CountUnknownWords(const std::string& text) const;
    // Returns how likely the text is about each topic. If it is an example itself, the topic is sure.
    std::map<std::string, double> ProbabilitiesFor(const std::string& text) const;

private:
    using Words = std::vector<std::string>;

    std::string Corrected(const std::string& word) const;
    std::set<std::string> FeaturesOf(const Words& stems) const;
    engine::Classifier::Features IndicesOf(const Words& stems) const;

    bool comparesLetters_;
    std::vector<std::string> topics_;
    std::map<Words, std::set<size_t>> examples_;           // the topics of each example, by its stems
    std::set<std::string> words_;                          // known words, to which typing errors are corrected
    std::unordered_map<std::string, std::string> groups_;  // name of the group of each stem
    std::unordered_map<std::string, std::string> groupsOfWords_;
    std::unordered_map<std::string, size_t> features_;  // index of each feature for the classifier
    engine::Classifier classifier_;
};

// The examples in assets/language from which bots learn: BotExamples.txt, AfterCryExamples.txt, AfterDeathExamples.txt
// and LifeExamples.txt.
struct Examples {
    std::string usual, afterCry, afterDeath, life;
};
// Returns these examples. The first call must be on the main thread, which alone can open assets.
const Examples& LoadExamples();
// Returns what has been learned from the usual examples. The first call takes some seconds.
const TextClassifier& LearnedTopics();
// Returns what has been learned from the examples whose answer is a single text: these are mostly questions about the
// game. This classifier doesn't know everyday talk, but tells these questions apart better than LearnedTopics.
const TextClassifier& LearnedQuestions();

}  // namespace server
