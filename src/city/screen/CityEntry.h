#pragma once
#include <string>

#include "engine/render/Sprite.h"
#include "ui/windows/UISounds.h"

namespace engine {
class Image;
class Text;
}  // namespace engine

// A way from the main screen to something that waits: a gift, an offer, news.
class CityEntry : public UISounds {
public:
    void Show(bool isOffered);
    void ShowReady(bool isReady);            // the player can take something: a red point
    void ShowText(const std::string& text);  // none: its place goes as well
    void SetPicture(const Ref<Sprite>& picture);
    void Open();  // for those that the main screen need not open itself

    static bool HasComeWith(int shipLevel);  // a new player meets one after another

private:
    BOUND(CityEntry)
    std::string window;
    int page = -1;     // of the window; -1: it has none
    int fromShip = 1;  // the level of the main ship with which it comes

    Handle<Image> icon;
    Handle<Text> label;
    Handle<SceneObject> ready;
};
