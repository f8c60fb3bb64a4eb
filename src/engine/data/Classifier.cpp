#include "engine/data/Classifier.h"

#include <random>

namespace engine {

Classifier::Classifier(size_t kinds, size_t features, std::vector<Example> examples)
    : kinds_(kinds), weights_(kinds * features) {
    constexpr int kRounds = 8;
    constexpr float kFirstStep = 1;
    constexpr float kUnlikely = 7;  // classes that fit worse than the best one by this are left alone, to save time
    struct Correction {
        size_t kind;
        float amount;
    };
    std::vector<Correction> corrections;
    std::mt19937 random;  // its numbers are the same each time, so an example always has the same effect
    for (int round = 1; round <= kRounds; ++round) {
        // std::shuffle differs between libraries.
        for (size_t i = examples.size(); i > 1; --i) std::swap(examples[i - 1], examples[random() % i]);
        for (const Example& example : examples) {
            if (example.features.empty()) continue;
            const std::vector<float> fits = Fit(example.features);
            const float best = *std::ranges::max_element(fits);
            float sum = 0;
            corrections.clear();
            for (size_t kind = 0; kind < kinds; ++kind)
                if (kind == example.kind || fits[kind] > best - kUnlikely)
                    sum += corrections.emplace_back(kind, std::exp(fits[kind] - best)).amount;
            // Moves the weights towards the right class and away from the others, the more, the likelier they seemed.
            const float step =
                kFirstStep / static_cast<float>(round) / std::sqrt(static_cast<float>(example.features.size()));
            for (auto& [kind, amount] : corrections)
                amount = step * ((kind == example.kind ? 1.F : 0.F) - amount / sum);
            for (const size_t feature : example.features) {
                float* const weights = &weights_[feature * kinds];
                for (const auto& [kind, amount] : corrections) weights[kind] += amount;
            }
        }
    }
    examples_ = std::move(examples);
    owners_.resize(features);
    for (size_t i = 0; i < examples_.size(); ++i)
        for (const size_t feature : examples_[i].features) owners_[feature].push_back(i);
    for (const auto& owners : owners_)
        rarities_.push_back(std::log(static_cast<float>(examples_.size() + 1) / static_cast<float>(owners.size() + 1)));
    for (Example& example : examples_)
        for (const size_t feature : example.features) example.rarity += rarities_[feature];
}

std::vector<float> Classifier::Fit(const Features& features) const {
    std::vector<float> fits(kinds_);
    for (const size_t feature : features) {
        const float* const weights = &weights_[feature * kinds_];
        for (size_t kind = 0; kind < kinds_; ++kind) fits[kind] += weights[kind];
    }
    return fits;
}

std::vector<float> Classifier::VotesFor(const Features& features) const {
    constexpr size_t kVoters = 30;
    constexpr float kSharpness = 20;  // the higher, the less do examples count that are less similar than the best one
    float own = 0;
    std::vector<float> common(examples_.size());  // rarity of what each example has in common with `features`
    for (const size_t feature : features) {
        own += rarities_[feature];
        for (const size_t example : owners_[feature]) common[example] += rarities_[feature];
    }
    std::vector<std::pair<float, size_t>> similarities;  // up to 1, which stands for the same features; and the class
    for (size_t i = 0; i < examples_.size(); ++i)
        if (common[i] > 0)
            similarities.emplace_back(2 * common[i] / (own + examples_[i].rarity + 1), examples_[i].kind);
    if (similarities.empty()) return {};
    const auto end = similarities.begin() + std::min(kVoters, similarities.size());
    std::ranges::partial_sort(similarities, end, std::greater());
    std::vector<float> votes(kinds_);
    float sum = 0;
    for (const auto& [similarity, kind] : std::ranges::subrange(similarities.begin(), end)) {
        const float vote = std::exp(kSharpness * (similarity - similarities[0].first));
        votes[kind] += vote;
        sum += vote;
    }
    for (float& each : votes) each /= sum;
    return votes;
}

std::vector<float> Classifier::ProbabilitiesOf(const Features& features) const {
    std::vector<float> result = Fit(features);
    const float best = *std::ranges::max_element(result);
    float sum = 0;
    for (float& each : result) sum += each = std::exp(each - best);
    for (float& each : result) each /= sum;
    const std::vector<float> votes = VotesFor(features);
    for (size_t kind = 0; kind < votes.size(); ++kind) result[kind] = (result[kind] + votes[kind]) / 2;
    return result;
}

}  // namespace engine
