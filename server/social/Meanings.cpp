#include "server/social/Meanings.h"

#include "server/social/TextClassifier.h"

namespace server {

// Returns the index of the text's meaning among `names`, the topics of the classifier. Returns 0, which stands for
// None, if the meaning isn't sure.
static size_t MeaningIn(const std::string& text, const TextClassifier& classifier,
                        std::span<const std::string_view> names) {
    constexpr double kSure = 0.5;
    // If an example stands in two sections, such as "Should I tell my mom?", it isn't None.
    for (const auto& [topic, probability] : classifier.ProbabilitiesFor(text))
        if (topic != names[0] && probability >= kSure)
            return static_cast<size_t>(std::ranges::find(names, topic) - names.begin());
    return 0;
}

// Learns the meanings of lines after a cry or a death. These examples share the groups of words in BotExamples.txt. A
// part of the examples there shows what players write at other times: None.
static TextClassifier LearnMeanings(const std::string& meanings) {
    constexpr unsigned kShare = 20;  // about each 20th example is used, always the same ones
    const std::string& usual = LoadExamples().usual;
    const size_t end = usual.find("\n[") + 1;
    std::string all = usual.substr(0, end) + meanings + "[None]\n";
    std::istringstream examples(usual.substr(end));
    for (std::string line; std::getline(examples, line);) {
        const unsigned sum = std::accumulate(line.begin(), line.end(), 0U, [](unsigned before, char letter) {
            return before + static_cast<unsigned char>(letter);
        });
        const bool hasMeaning = meanings.find("\n" + line + "\n") != meanings.npos;
        if (!line.empty() && line[0] != '[' && sum % kShare == 0 && !hasMeaning) all += line + "\n";
    }
    return TextClassifier(all);
}

FollowUp FollowUpIn(const std::string& text) {
    static const TextClassifier classifier = LearnMeanings(LoadExamples().afterCry);
    static constexpr std::string_view kNames[] = {"None",    "HasTold",     "WillTell", "IsBetter",    "IsHelped",
                                                  "IsNear",  "WasJoke",     "IsDenied", "WantsNumber", "WantsSecrecy",
                                                  "MayObey", "WantsAdvice", "Suspects", "WantsHope",   "Refuses",
                                                  "Excuses", "Plans",       "Farewell", "MeansGame"};
    return static_cast<FollowUp>(MeaningIn(text, classifier, kNames));
}

Mourning MourningIn(const std::string& text) {
    static const TextClassifier classifier = LearnMeanings(LoadExamples().afterDeath);
    static constexpr std::string_view kNames[] = {"None",      "WantsToFollow", "Prepares", "Misses",
                                                  "Remembers", "Plays",         "Leaves",   "FearsOthers"};
    return static_cast<Mourning>(MeaningIn(text, classifier, kNames));
}

static const TextClassifier& LearnedEvents() {
    static const TextClassifier classifier = LearnMeanings(LoadExamples().life);
    return classifier;
}

LifeEvent LifeEventIn(const std::string& text) {
    LifeEvent likeliest;
    for (const auto& [topic, probability] : LearnedEvents().ProbabilitiesFor(text))
        if (probability > likeliest.certainty) likeliest = {topic, probability};
    return likeliest;
}

const std::vector<std::string>& LifeEvents() { return LearnedEvents().Topics(); }

}  // namespace server
