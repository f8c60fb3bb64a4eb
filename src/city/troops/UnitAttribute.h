#pragma once
#include <string>

// The kinds of damage, movement, armour and targets of troops and towers, as a text with a value in it and an icon of
// the atlas "attribute_icon". Both are empty for a kind that nobody knows.
class UnitAttribute {
public:
    struct Look {
        std::string text, icon;
    };
    static Look GetDamageAttribute(int type, float attack);
    static Look GetMoveAttribute(int type, double speed);
    static Look GetProtectAttribute(int type, double health);
    static Look GetTargetAttribute(int type, double range);
};
