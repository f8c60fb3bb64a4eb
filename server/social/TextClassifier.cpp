#include "server/social/TextClassifier.h"

#include "engine/content/Assets.h"
#include "engine/data/Regex.h"
#include "engine/text/Unicode.h"
#include "rules/NameRules.h"

namespace server {

std::vector<std::string> WordsIn(const std::string& text) {
    // Other words with the same beginning would give these ones a wrong stem, for example "WhatsApp", "stranger",
    // "mission" and "cancer".
    static const std::map<std::string_view, std::string_view> kOther = {
        {"whats", "what"},       {"tablet", "phone"},     {"tablets", "pills"},     {"strangle", "choke"},
        {"strangles", "chokes"}, {"strangled", "choked"}, {"بكره", "tomorrow"},     {"breakfast", "lunch"},
        {"insulin", "medicine"}, {"missing", "miss"},     {"cancel", "undo"},       {"cancelled", "undone"},
        {"create", "make"},      {"officer", "veteran"},  {"officers", "veterans"}, {"tickets", "ticket"},
        {"tutorial", "intro"}};
    static const std::map<std::string_view, std::string_view> kInFull = {
        {"u", "you"},         {"r", "are"},       {"ur", "your"},     {"urs", "yours"},
        {"pls", "please"},    {"plz", "please"},  {"thx", "thanks"},  {"ty", "thanks"},
        {"tmrw", "tomorrow"}, {"luv", "love"},    {"hq", "ship"},     {"headquarters", "ship"},
        {"msg", "message"},   {"ppl", "people"},  {"pic", "picture"}, {"pics", "pictures"},
        {"bc", "because"},    {"cuz", "because"}, {"idk", "dunno"},   {"gonna", "going"}};
    static const engine::Regex apostrophe("['’`]"), drawn(R"((\pL)\K\1{2,})"), word(R"(\*+|\pL+|\pN+|[😂🤣💀🔥])");
    const std::string plain =
        drawn.Replace(engine::ToLower(apostrophe.Replace(NameRules::PlainSpelling(text), "")), "");
    std::vector<std::string> words;
    for (const auto& match : word.FindAll(plain)) {
        const auto other = kOther.find(match[0]);
        const auto full = kInFull.find(match[0]);
        words.emplace_back(other != kOther.end() ? other->second : full != kInFull.end() ? full->second : match[0]);
    }
    return words;
}

namespace {

constexpr const char* kUnknownWord = "?";

// Returns what the forms of a word have in common: its beginning, and in Arabic without "and", "the" or "in". Numbers
// only differ in whether they can be the age of a child.
std::string StemOf(const std::string& word) {
    constexpr size_t kLength = 5, kShortest = 3;  // letters
    static constexpr std::u16string_view kPrefixes[] = {u"وال", u"بال", u"ال", u"لل", u"و", u"ب", u"ل", u"ف"};
    static const engine::Regex number(R"(^\pN+$)"), age("^([5-9٥-٩]|[1١][0-7٠-٧])$");
    if (number.IsIn(word)) return age.IsIn(word) ? "1" : "0";
    std::u16string stem = engine::ToUtf16(word);
    const auto prefix = std::ranges::find_if(kPrefixes, [&](std::u16string_view each) {
        return stem.starts_with(each) && stem.size() >= each.size() + kShortest;
    });
    if (prefix != std::end(kPrefixes)) stem.erase(0, prefix->size());
    return engine::ToUtf8(stem.substr(0, kLength));
}

std::vector<std::string> StemsOf(std::vector<std::string> words) {
    for (std::string& word : words) word = StemOf(word);
    return words;
}

// Returns the words with "sick" for "ill", as in "my mum is very ill". In most examples, "ill" is "I'll" without its
// apostrophe.
std::vector<std::string> WithSickness(std::vector<std::string> words) {
    static const std::set<std::string_view> kBefore = {
        "am",   "im",    "is",   "are",  "was", "were", "be", "been", "being", "hes",    "shes",      "theyre",
        "feel", "feels", "felt", "fell", "get", "got",  "so", "very", "both",  "really", "seriously", "still"};
    for (size_t i = 1; i < words.size(); ++i) {
        if (words[i] != "ill") continue;
        if (kBefore.contains(words[i - 1])) words[i] = "sick";
        if (i < 2 || words[i - 2] != "my" || !words[i - 1].ends_with('s')) continue;
        // "my dad's ill"
        words[i - 1].pop_back();
        words[i] = "sick";
        words.insert(words.begin() + static_cast<std::ptrdiff_t>(i), "is");
    }
    return words;
}

// Returns whether one word becomes the other by a single slip: a missing or additional letter, or two letters in the
// wrong order. With a wrong letter it is mostly a word of its own: "sharing" isn't "scaring".
bool DifferByASlip(std::u16string_view one, std::u16string_view other) {
    while (!one.empty() && !other.empty() && one.front() == other.front()) one.remove_prefix(1), other.remove_prefix(1);
    while (!one.empty() && !other.empty() && one.back() == other.back()) one.remove_suffix(1), other.remove_suffix(1);
    const bool isSwapped = one.size() == 2 && other.size() == 2 && one[0] == other[1] && one[1] == other[0];
    return one.size() + other.size() <= 1 || isSwapped;
}

}  // namespace

TextClassifier::TextClassifier(std::string_view examples, bool comparesLetters) : comparesLetters_(comparesLetters) {
    std::istringstream lines{std::string(examples)};
    size_t current = 0;  // index of the topic to which the next examples belong
    for (std::string line; std::getline(lines, line);) {
        if (line.empty() || line[0] == '#') continue;
        if (line[0] == '[') {
            const std::string topic = line.substr(1, line.size() - 2);
            current = static_cast<size_t>(std::ranges::find(topics_, topic) - topics_.begin());
            if (current == topics_.size()) topics_.push_back(topic);
        } else if (!topics_.empty()) {
            const Words words = WordsIn(line);
            words_.insert(words.begin(), words.end());
            examples_[StemsOf(words)].insert(current);
        } else {
            const size_t end = line.find(':');
            for (const std::string& word : WordsIn(line.substr(end))) {
                words_.insert(word);
                groups_[StemOf(word)] = "@" + line.substr(0, end);
                groupsOfWords_[word] = line.substr(0, end);
            }
        }
    }
    std::unordered_map<std::string, int> uses;
    for (const Words& stems : examples_ | std::views::keys)
        for (const std::string& feature : FeaturesOf(stems)) ++uses[feature];
    // Words that stand in only one example say nothing about other texts, so they are left out.
    features_[kUnknownWord] = 0;
    for (const auto& [feature, count] : uses)
        if (count > 1) features_.emplace(feature, features_.size());
    std::vector<engine::Classifier::Example> all;
    for (const auto& [stems, topics] : examples_)
        for (const size_t topic : topics) all.push_back({topic, IndicesOf(stems)});
    classifier_ = engine::Classifier(topics_.size(), features_.size(), std::move(all));
}

bool TextClassifier::IsExample(const std::string& text) const { return examples_.contains(StemsOf(WordsIn(text))); }

// Returns the known word that the player meant, such as "password" for "pasword". The first letter must be right, and
// only long words are corrected: short ones have too many neighbours.
std::string TextClassifier::Corrected(const std::string& word) const {
    constexpr size_t kLong = 5;  // letters
    const std::u16string letters = engine::ToUtf16(word);
    if (letters.size() < kLong || words_.contains(word)) return word;
    const std::string first = engine::ToUtf8(letters.substr(0, 1));
    const auto meant = std::ranges::find_if(words_, [&](const std::string& known) {
        constexpr size_t kLetter = 3;  // bytes at most. A slip adds or removes one letter.
        // Spares most conversions.
        if (!known.starts_with(first) || known.size() > word.size() + kLetter || word.size() > known.size() + kLetter)
            return false;
        const std::u16string other = engine::ToUtf16(known);
        return other.size() >= kLong && DifferByASlip(other, letters);
    });
    return meant == words_.end() ? word : *meant;
}

// Returns what the examples are compared by: stems, their groups, and pairs of neighbours.
std::set<std::string> TextClassifier::FeaturesOf(const Words& stems) const {
    std::set<std::string> features{""};  // each text has this one; its weight says how frequent a topic is
    std::string last = "^";
    for (const std::string& stem : stems) {
        const auto group = groups_.find(stem);
        const std::string& meaning = group == groups_.end() ? stem : group->second;
        features.insert({stem, meaning, last + " " + meaning});
        last = meaning;
        if (!comparesLetters_) continue;
        constexpr size_t kGroup = 4;  // letters, with a sign for the beginning of the word
        const std::u16string letters = u"<" + engine::ToUtf16(stem);
        for (size_t i = 0; i + kGroup <= letters.size(); ++i)
            features.insert("~ " + engine::ToUtf8(letters.substr(i, kGroup)));
    }
    features.insert(last + " $");
    return features;
}

// Returns the indices of the features for the classifier. An unknown word is one, too: a text with such words is less
// clear.
engine::Classifier::Features TextClassifier::IndicesOf(const Words& stems) const {
    std::set<size_t> indices;
    for (const std::string& feature : FeaturesOf(stems)) {
        const auto known = features_.find(feature);
        if (known != features_.end()) indices.insert(known->second);
        if (known == features_.end() && feature.find(' ') == feature.npos) indices.insert(features_.at(kUnknownWord));
    }
    return {indices.begin(), indices.end()};
}

std::vector<std::string> TextClassifier::GroupsIn(const std::string& text) const {
    std::vector<std::string> names;
    for (const std::string& word : WordsIn(text))
        if (const auto group = groups_.find(StemOf(Corrected(word))); group != groups_.end())
            names.push_back(group->second.substr(1));
    return names;
}

std::vector<std::string> TextClassifier::GroupsNamedIn(const std::string& text) const {
    std::vector<std::string> names;
    for (std::string word : WordsIn(text)) {
        if (!groupsOfWords_.contains(word) && word.ends_with('s')) word.pop_back();
        if (!groupsOfWords_.contains(word) && word.starts_with("ال")) word.erase(0, std::string_view("ال").size());
        if (const auto group = groupsOfWords_.find(word); group != groupsOfWords_.end()) names.push_back(group->second);
    }
    return names;
}

size_t TextClassifier::CountUnknownWords(const std::string& text) const {
    const Words words = WordsIn(text);
    return static_cast<size_t>(std::ranges::count_if(words, [&](const std::string& word) {
        return std::isdigit(static_cast<unsigned char>(word[0])) == 0 && !words_.contains(Corrected(word));
    }));
}

std::map<std::string, double> TextClassifier::ProbabilitiesFor(const std::string& text) const {
    Words words = WordsIn(text);
    for (std::string& word : words) word = Corrected(word);
    const Words stems = StemsOf(words);
    std::map<std::string, double> probabilities;
    if (const auto same = examples_.find(stems); same != examples_.end()) {
        for (const size_t topic : same->second)
            probabilities[topics_[topic]] = 1.0 / static_cast<double>(same->second.size());
        return probabilities;
    }
    const std::vector<float> all = classifier_.ProbabilitiesOf(IndicesOf(StemsOf(WithSickness(words))));
    for (size_t i = 0; i < topics_.size(); ++i) probabilities[topics_[i]] = all[i];
    return probabilities;
}

const Examples& LoadExamples() {
    const auto read = [](const std::string& file) {
        return std::string(engine::Assets::Current().Open("language/" + file).value().Text());
    };
    static const Examples examples{read("BotExamples.txt"), read("AfterCryExamples.txt"),
                                   read("AfterDeathExamples.txt"), read("LifeExamples.txt")};
    return examples;
}

const TextClassifier& LearnedTopics() {
    static const TextClassifier classifier(LoadExamples().usual);
    return classifier;
}

// Returns the groups of words and the sections of the topics that have a single answer. The names of all others end
// with {}, apart from everyday talk and insults.
static std::string QuestionsAmong(const std::string& examples) {
    std::istringstream lines(examples);
    std::string questions;
    bool isWanted = true;
    for (std::string line; std::getline(lines, line);) {
        if (line.starts_with('[')) isWanted = line.find('.') != line.npos && !line.ends_with("{}]");
        if (isWanted) questions += line + "\n";
    }
    return questions;
}

const TextClassifier& LearnedQuestions() {
    static const TextClassifier classifier(QuestionsAmong(LoadExamples().usual), /*comparesLetters=*/true);
    return classifier;
}

}  // namespace server
