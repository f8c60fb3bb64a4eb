#pragma once

class AllianceLogoImageGroup;
namespace engine {
class Text;
}

// The parts that rows and windows of an alliance share: its flag, names, size and power.
class AllianceCard {
protected:
    void ShowAlliance(const Msg::AllianceInfo& alliance);

    Handle<AllianceLogoImageGroup> Logo;
    Handle<Text> nameText, LeaderNameText, LanguageText, CountText, CombateText;
};
