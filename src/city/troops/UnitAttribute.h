#pragma once
#include <string>

namespace engine {
class Image;
class Text;
}  // namespace engine

// The kinds of damage, movement, armour and targets of troops and towers, as a text with a value in it and an icon of
// the atlas "ui_btn". Both are empty for a kind that nobody knows.
class UnitAttribute {
public:
    struct Look {
        std::string text, icon;
    };
    static Look GetDamageAttribute(int type, float attack);
    static Look GetMoveAttribute(int type, double speed);
    static Look GetProtectAttribute(int type, double health);
    static Look GetTargetAttribute(int type, double range);

    // The same, shown at once. The image may be nothing.
    static void GetDamageAttribute(int type, float attack, const Handle<Text>& text, const Handle<Image>& image);
    static void GetMoveAttribute(int type, double speed, const Handle<Text>& text, const Handle<Image>& image);
    static void GetProtectAttribute(int type, double health, const Handle<Text>& text, const Handle<Image>& image);
    static void GetTargetAttribute(int type, double range, const Handle<Text>& text, const Handle<Image>& image);
};
