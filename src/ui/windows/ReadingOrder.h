#pragma once

// Mirrors a window or another element if the player's language is read from right to left.
class ReadingOrder : public Component {
public:
    void OnCreate() override;

private:
    BOUND(ReadingOrder)
};
