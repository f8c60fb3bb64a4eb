#pragma once

// The kinds of damage, movement, armour and targets of troops and towers: a text with the value, and an icon of the
// atlas "ui_btn". Both are empty if the type is unknown.
class UnitAttribute {
public:
    struct Look {
        std::string text, icon;
    };
    static Look GetDamageAttribute(int type, float attack);
    static Look GetMoveAttribute(int type, double speed);
    static Look GetProtectAttribute(int type, double health);
    static Look GetTargetAttribute(int type, double range);

    // Each of these functions shows an attribute in `text` and its icon in `image`, which may be nothing.
    static void GetDamageAttribute(int type, float attack, const Handle<Text>& text, const Handle<Image>& image);
    static void GetMoveAttribute(int type, double speed, const Handle<Text>& text, const Handle<Image>& image);
    static void GetProtectAttribute(int type, double health, const Handle<Text>& text, const Handle<Image>& image);
    static void GetTargetAttribute(int type, double range, const Handle<Text>& text, const Handle<Image>& image);
};
