#pragma once

// White noise that is the same at each start.
class Noise {
public:
    explicit Noise(uint32_t seed = 0x9E3779B9) : state_(seed) {}
    // Returns a number from -1 to 1.
    float Next() {
        state_ ^= state_ << 13;
        state_ ^= state_ >> 17;
        state_ ^= state_ << 5;
        return static_cast<float>(state_) / 2147483648.0f - 1;
    }

private:
    uint32_t state_;
};
