#pragma once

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

// Counts down a record's time until it can be placed again. It goes by the clock, for a row and a window may show the
// same record at once.
class Recovery {
public:
    void Begin(const Ref<Msg::AllianceBuilding>& record);
    std::string Tick();  // what to show; empty when the time is up

private:
    Ref<Msg::AllianceBuilding> record_;
    int64_t end_ = 0;
};

bool Stands(int building);
bool HeadquartersStands();
int BeaconsPlaced();
int BeaconsLeft();
void TellNoBeaconIsLeft();  // and offers the research that brings more
void ShowCoordinate(const Handle<InlineText>& text, const Ref<Msg::WPoint>& point);  // as a link to the map
void ShowIcon(const Handle<Image>& image, const Building& building);

}  // namespace TerritoryScreens
