#pragma once
#include "engine/Prelude.h"

namespace engine {

// Learns from examples to tell some classes apart, by features such as the words of a text (softmax regression).
class Classifier {
public:
    using Features = std::vector<size_t>;  // indices of the features that something has
    struct Example {
        size_t kind;  // index of its class
        Features features;
    };

    Classifier() = default;
    Classifier(size_t kinds, size_t features, std::vector<Example> examples);

    // Returns the probability of each class for something with these features.
    std::vector<float> ProbabilitiesOf(const Features& features) const;

private:
    std::vector<float> Fit(const Features& features) const;  // returns the logarithms of these, plus a constant

    size_t kinds_ = 0;
    std::vector<float> weights_;  // for each feature, how much it speaks for each class
};

}  // namespace engine
