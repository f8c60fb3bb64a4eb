/*
 * Puts a poster with deliberate faults over the running game and compares what FindFaults reports
 * with a fixed list; any difference ends the stop with a PlayError. A second search gets a picture
 * of one colour and has to notice a text that can't be read on it. The poster has to stay up
 * during both searches and is destroyed after them.
 */
#include "engine/canvas/Canvas.h"
#include "engine/device/Screen.h"
#include "tests/tour/Looks.h"
#include "tests/tour/Tour.h"
#include "ui/windows/UIManager.h"

// Checks the search for faults itself: it has to find each fault on this poster, and nothing else.
TOUR_STOP(Faults) {
    tour.Start();
    // The text called "well" has no fault of its own: the first search must leave it out, the
    // second must report it.
    const auto poster = Template::Parse(R"(<object name="poster" fill="0">
        <backdrop><RoundedPanel color="ink" radius="0"/></backdrop>
        <text name="well" y="400" size="900 50" text="A text with all the room that it needs"/>
        <text name="wide" y="300" size="100 50" wrap="false" text="Wider than its room"/>
        <text name="below" y="200" size="600 50" text="Two texts"/>
        <text name="above" y="200" size="600 50" text="at one place"/>
        <text name="tiny" y="100" size="600 50" fontSize="12" text="For ants"/>
        <object name="hole" y="0" size="100 50"><RectMask/><text name="cut" size="600 50" style="center" text="Cut off at both ends"/></object>
        <object name="flat" y="-150" size="400 40"><Image sprite="theme/tick"/></object>
        <object name="speck" y="-300" size="20"><Image color="gold"/><Button/></object>
    </object>)",
                                        "poster.xml")
                            ->Instantiate(UIManager::GetGuideRoot());
    tour.Wait(0.1);
    const auto expect = [](const std::vector<std::string>& found, const std::vector<std::string>& wanted) {
        // The number and order of the reports have to match as well, but each report only needs to
        // contain its wanted part. A new fault on the poster therefore needs an entry at the right
        // place in the list.
        const bool isSame = std::ranges::equal(
            found, wanted, [](const auto& fault, const auto& part) { return fault.find(part) != std::string::npos; });
        if (!isSame) throw PlayError(fmt::format("found \"{}\"", fmt::join(found, "\", \"")));
    };
    expect(FindFaults(nullptr),
           {"hole/cut \"Cut off at both ends\" is cut off", "/below \"Two texts\" lies under",
            "/flat shows the picture", "/speck is hard to hit", "/tiny", "/wide \"Wider than its room\" is wider"});
    // On a picture of a single colour, every text has to be reported as unreadable.
    const auto night = MakeRef<engine::Texture>(Screen::Width(), Screen::Height());
    const auto faults = FindFaults(night);
    // Other reports are welcome here; only the lack of one that names "well" is an error.
    if (std::ranges::none_of(faults, [](const auto& fault) { return fault.find("well") != std::string::npos; }))
        throw PlayError("an invisible text was not noticed");
    poster->Destroy();
}
