#pragma once

namespace server {

// Returns the words and numbers of a text, the stars of hidden words, and emojis that show how a text is meant: "I'm
// dead 😂" is a laugh. Long drawn words such as "sooo" are shortened, and "u" is "you".
std::vector<std::string> WordsIn(const std::string& text);

// Learns from examples what a text is about, and recognises similar texts (naive Bayes).
class TextClassifier {
public:
    // `examples` begins with groups of words that mean the same, such as "pet: dog cat". Then come the topics: a line
    // with the name in brackets, and below it one example a line. Lines that begin with # are comments.
    explicit TextClassifier(std::string_view examples);

    std::vector<std::string> Topics() const;
    bool IsExample(const std::string& text) const;  // returns whether one of the examples has the same words
    // Returns the names of the groups to which words of the text belong, such as "pet", in the order of the words.
    std::vector<std::string> GroupsIn(const std::string& text) const;
    // Returns how well the text fits each topic. Only the order of these numbers has a meaning.
    std::map<std::string, double> Rate(const std::string& text) const;

private:
    using Words = std::vector<std::string>;
    struct Topic {
        std::string name;
        int features = 0;          // number of features in all its examples
        std::set<Words> examples;  // their stems
    };

    void Learn(const std::string& example);
    std::string Corrected(const std::string& word) const;
    std::set<std::string> FeaturesOf(const Words& stems) const;

    std::vector<Topic> topics_;
    std::set<std::string> words_;                          // known words, to which typing errors are corrected
    std::unordered_map<std::string, std::string> groups_;  // name of the group of each stem
    std::unordered_map<std::string, std::map<size_t, int>> counts_;  // examples with each feature, by topic
};

}  // namespace server
