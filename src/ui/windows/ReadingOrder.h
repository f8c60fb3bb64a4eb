#pragma once

// Mirrors a window or another element if the player's language is read from right to left. `isPicture`: turns only a
// picture, whose calm side lies behind the texts.
class ReadingOrder : public Component {
public:
    void OnCreate() override;

private:
    BOUND(ReadingOrder)

    bool isPicture = false;
};
