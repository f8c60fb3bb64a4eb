/*
 * Turns the number of a damage, movement, armour or target type into a text and an icon name. The
 * overloads with handles write the same result straight into widgets. The position in each list is
 * the type's number, so reordering or inserting entries changes what existing numbers mean.
 */
#include "city/troops/UnitAttribute.h"

#include "content/AssetManager.h"
#include "ui/text/LocalizationMgr.h"

// Returns the text and the icon for entry `type` of `names`, counted from 1. The text's key and the icon's name contain
// the entry. For a number beyond the list, both are empty.
static UnitAttribute::Look Find(std::initializer_list<const char*> names, int type, const Value& value) {
    if (type < 1 || type > static_cast<int>(names.size())) return {};
    const std::string name = names.begin()[type - 1];
    // Type 2 in GetMoveAttribute gives the key "Attribute.MoveMoter" and the icon
    // "Attribute_ico_MoveMoter". The entries' spelling is thus part of both names and can't be
    // changed here alone.
    return {LocalizationMgr::GetTextForKey("Attribute." + name, {value}), "Attribute_ico_" + name};
}

UnitAttribute::Look UnitAttribute::GetDamageAttribute(int type, float attack) {
    return Find({"HurtKinetic", "HurtExplosive", "HurtBurn"}, type, attack);
}

UnitAttribute::Look UnitAttribute::GetMoveAttribute(int type, double speed) {
    return Find({"MoveWalk", "MoveMoter", "MoveFly"}, type, speed);
}

UnitAttribute::Look UnitAttribute::GetProtectAttribute(int type, double health) {
    return Find({"AmorLight", "AmorHeavy", "AmorEnergy"}, type, health);
}

UnitAttribute::Look UnitAttribute::GetTargetAttribute(int type, double range) {
    // This list has four entries, so type 4 is valid here but gives an empty look in the other
    // three.
    return Find({"TargetLand", "TargetSky", "TargetAll", "TargetBuilding"}, type, range);
}

static void ShowLook(const UnitAttribute::Look& look, const Handle<Text>& text, const Handle<Image>& image) {
    text->SetText(look.text);
    // An unknown type clears the text but keeps the previous picture. The image may be left out;
    // the text may not.
    if (image && !look.icon.empty())
        image->SetSprite(AssetManager::Instance()->LoadSpriteFromAtlas(look.icon, "ui_btn"));
}

void UnitAttribute::GetDamageAttribute(int type, float attack, const Handle<Text>& text, const Handle<Image>& image) {
    ShowLook(GetDamageAttribute(type, attack), text, image);
}

void UnitAttribute::GetMoveAttribute(int type, double speed, const Handle<Text>& text, const Handle<Image>& image) {
    ShowLook(GetMoveAttribute(type, speed), text, image);
}

void UnitAttribute::GetProtectAttribute(int type, double health, const Handle<Text>& text, const Handle<Image>& image) {
    ShowLook(GetProtectAttribute(type, health), text, image);
}

void UnitAttribute::GetTargetAttribute(int type, double range, const Handle<Text>& text, const Handle<Image>& image) {
    ShowLook(GetTargetAttribute(type, range), text, image);
}
