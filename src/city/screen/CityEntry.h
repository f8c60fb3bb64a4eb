#pragma once
#include "ui/windows/UISounds.h"

// A button on the main screen that leads to a gift, an offer or news.
class CityEntry : public UISounds {
public:
    void Show(bool isOffered);
    bool IsReady() const;
    void ShowReady(bool isReady);            // shows or hides the red point, which means that something new is waiting
    void ShowText(const std::string& text);  // shows the label; an empty text hides it with its background
    void SetPicture(const Ref<Sprite>& picture);
    void Open();  // opens `window`, for entries without an action in the main screen

    // Returns whether the main ship has reached this level. The entries appear one after the other as the ship grows.
    static bool HasComeWith(int shipLevel);
    // Returns whether the main ship is still small. In these first days, the story leads the player, and the main
    // screen shows no marks and idle crews that would draw the player elsewhere.
    static bool IsPlayerNew();
    // Returns whether no red point may draw the player away from the story: in the first days, and on the second
    // morning until the hero who joins then has won a battle.
    static bool IsQuiet();

private:
    BOUND(CityEntry)
    std::string window;
    int page = -1;     // page at which `window` opens; -1 if it has no pages
    int fromShip = 1;  // the main ship's level that unlocks the entry

    Handle<Image> icon;
    Handle<Text> label;
    Handle<SceneObject> ready;
};
