#pragma once
#include "engine/Prelude.h"

namespace engine {

// Learns from examples to tell some classes apart, by features such as the words of a text. Half of each probability
// comes from softmax regression, which weighs all features. The other half is a vote of the most similar examples:
// regression alone overrates a single feature of something that resembles no example.
class Classifier {
public:
    using Features = std::vector<size_t>;  // indices of the features that something has
    struct Example {
        size_t kind;  // index of its class
        Features features;
        float rarity = 0;  // of all its features; set by the classifier
    };

    Classifier() = default;
    Classifier(size_t kinds, size_t features, std::vector<Example> examples);

    // Returns the probability of each class for something with these features.
    std::vector<float> ProbabilitiesOf(const Features& features) const;

private:
    // Returns how well each class fits by regression: the logarithm of its probability, plus a constant.
    std::vector<float> Fit(const Features& features) const;
    // Returns the share of each class among the most similar examples. Returns nothing if no example is similar at all.
    std::vector<float> VotesFor(const Features& features) const;

    size_t kinds_ = 0;
    std::vector<float> weights_;  // for each feature, how much it speaks for each class
    std::vector<Example> examples_;
    std::vector<std::vector<size_t>> owners_;  // for each feature, the indices of the examples that have it
    std::vector<float> rarities_;              // for each feature, how much it counts when examples are compared
};

}  // namespace engine
