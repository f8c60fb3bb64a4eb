#pragma once

class AllianceLogoImageGroup;

// Base class of list rows and windows that show an alliance with its flag, names, size and power.
class AllianceCard {
protected:
    void ShowAlliance(const Msg::AllianceInfo& alliance);

    Handle<AllianceLogoImageGroup> Logo;
    Handle<Text> nameText, LeaderNameText, LanguageText, CountText, CombateText;
};
