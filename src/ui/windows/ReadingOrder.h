#pragma once

// Mirrors a window if the player's language is read from right to left.
class ReadingOrder : public Component {
public:
    void OnCreate() override;

private:
    BOUND(ReadingOrder)
};
