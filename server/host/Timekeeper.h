#pragma once
#include <optional>

namespace server {

// Keeps the world's time steady when somebody sets the machine's clock. Only a change that lasts is taken over.
class Timekeeper {
public:
    void Look();

private:
    static constexpr double kSmall = 30, kLasts = 600;  // seconds

    double ahead_ = 0;  // of the machine's clock, when it was last set
    std::optional<double> since_;
};

}  // namespace server
