#pragma once
#include "core/Countdown.h"

class InlineText;
namespace Ovren::GDS {
class LeagueBuilding;
}

// Functions that the screens of an alliance's land share.
namespace TerritoryScreens {

using Building = Ref<Ovren::GDS::LeagueBuilding>;

// Tells which requirements for placing a building are fulfilled.
struct Prospects {
    explicit Prospects(const Building& building);
    bool IsUnlocked() const { return isOpen && isHadPre; }
    std::string WhyLocked() const;

    Building row;
    bool isOpen;    // whether the alliance has enough members and power for the building
    bool isHadPre;  // whether the building stands that has to be placed before this one
    bool hasRight;  // whether the player's rank is high enough to place the building
};

// The current condition of a building of the player's alliance, worked out from the last response of the server.
class Condition {
public:
    Condition() = default;
    // `record` has to come from AllianceModel's list of buildings: its times count from the moment when AllianceModel
    // fetched that list.
    Condition(const Building& building, const Ref<Msg::AllianceBuilding>& record);

    bool isFallen = false;
    // Time until the destroyed building can be placed again; time until its fire has burnt out.
    Countdown recovery, fire;
    // Returns the text of the time until the destroyed building can be placed again; empty if that is over.
    std::string WaitText() const;

    int most = 0;
    int Durability() const;
    std::string DurabilityText() const;  // returns the present and the maximum durability, such as "14,000/15,000"

private:
    Building building_;
    int durability_ = 0;  // durability at the server time `since_`
    int64_t since_ = 0;
};

bool Stands(int building);
bool HeadquartersStands();
int BeaconsPlaced();
int BeaconsLeft();
void TellNoBeaconIsLeft();  // offers the research that allows more beacons; if it is complete, only shows a notice
bool MayPlaceBeacon();      // returns whether a beacon can be placed; if not, a notice shows the reason
// Shows the tile as a link to the map.
void ShowCoordinate(const Handle<InlineText>& text, const Ref<Msg::WPoint>& point);
void ShowIcon(const Handle<Image>& image, const Building& building);

}  // namespace TerritoryScreens
