#pragma once
#include "core/Countdown.h"

class InlineText;
namespace engine {
class Image;
}
namespace Msg {
struct AllianceBuilding;
struct WPoint;
}  // namespace Msg
namespace Ovren::GDS {
class LeagueBuilding;
}

// What the screens about an alliance's land have in common.
namespace TerritoryScreens {

using Building = Ref<Ovren::GDS::LeagueBuilding>;

// Whether a building that does not stand may be placed.
struct Prospects {
    explicit Prospects(const Building& building);
    bool IsUnlocked() const { return isOpen && isHadPre; }
    std::string WhyLocked() const;

    Building row;
    bool isOpen;    // the alliance is large and strong enough
    bool isHadPre;  // what comes before it stands
    bool hasRight;  // the player's rank is high enough
};

// How a building of his alliance fares by now. The server has told it when the list was asked for.
class Condition {
public:
    Condition() = default;
    Condition(const Building& building, const Ref<Msg::AllianceBuilding>& record);  // of the list that the model has

    bool isFallen = false;
    Countdown recovery, fire;      // until a fallen one can be placed again, and until it has burnt out
    std::string WaitText() const;  // for its recovery; empty when that is over

    int most = 0;
    int Durability() const;
    std::string DurabilityText() const;  // "14000/15000"

private:
    Building building_;
    int durability_ = 0;  // at that time
    int64_t since_ = 0;
};

bool Stands(int building);
bool HeadquartersStands();
int BeaconsPlaced();
int BeaconsLeft();
void TellNoBeaconIsLeft();  // and offers the research that brings more
bool MayPlaceBeacon();      // if not, he is told why
void ShowCoordinate(const Handle<InlineText>& text, const Ref<Msg::WPoint>& point);  // as a link to the map
void ShowIcon(const Handle<Image>& image, const Building& building);

}  // namespace TerritoryScreens
