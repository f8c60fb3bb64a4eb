#pragma once
#include "ui/widgets/BaseItemDataCanSelect.h"

namespace Ovren::GDS {
class LeagueColorManager;
class LeagueFlag;
}  // namespace Ovren::GDS

// A cell that shows a pattern or a background that a flag can be made of.
class AllianceFlagCellInfo : public BaseItemDataCanSelect {
public:
    void ChangeData(int index, const Value& item) override;  // shows `item`, a row of the table LeagueFlag
    void ChangeBeforeColor(const Ovren::GDS::LeagueColorManager& colour);
    void ChangeBgColor(const Ovren::GDS::LeagueColorManager& colour);
    const Ref<Ovren::GDS::LeagueFlag>& GetLeagueFlag() const { return imageLeagueFlag; }

private:
    BOUND(AllianceFlagCellInfo)
    Handle<Image> Icon, Bg;
    Ref<Ovren::GDS::LeagueFlag> imageLeagueFlag;
};

// A cell that shows a colour for a flag's pattern or background.
class AllianceFlagButtonInfo : public BaseItemDataCanSelect {
public:
    void ChangeData(int index, const Value& item) override;  // shows `item`, a row of the table LeagueColorManager
    const Ref<Ovren::GDS::LeagueColorManager>& GetLeagueFlag() const { return color; }

private:
    BOUND(AllianceFlagButtonInfo)
    Handle<Image> ImageColor;
    Ref<Ovren::GDS::LeagueColorManager> color;
};
