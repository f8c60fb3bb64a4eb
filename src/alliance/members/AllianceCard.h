#pragma once

class AllianceLogoImageGroup;
namespace engine {
class Text;
}

// What rows and windows tell first of an alliance: its flag, its names, and how large and strong it is.
class AllianceCard {
protected:
    void ShowAlliance(const Msg::AllianceInfo& alliance);

    Handle<AllianceLogoImageGroup> Logo;
    Handle<Text> nameText, LeaderNameText, LanguageText, CountText, CombateText;
};
