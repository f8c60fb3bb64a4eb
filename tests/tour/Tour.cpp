/*
 * Collects the stops, plays one of them and judges what its pictures show. Stops register
 * themselves before main through Add; Play then runs the visit function of one stop, which calls
 * Start and TakePicture as it needs. Each picture also notes the objects on the screen and looks
 * for faults, and Play turns these findings and the complaints of the playthrough into its result.
 * Names are given markup beforehand, so that a text which draws a name unescaped gives itself
 * away.
 */
#include "tests/tour/Tour.h"

#include <filesystem>

#include "core/PlayerPreferenceData.h"
#include "engine/canvas/Canvas.h"
#include "engine/device/Files.h"
#include "engine/render/Window.h"
#include "rules/NameRules.h"
#include "server/alliance/Alliance.h"
#include "tests/support/KeyLanguage.h"
#include "tests/tour/Looks.h"
#include "ui/windows/BaseUI.h"

// The tour begins where the game does, and so does the folder of its pictures.
static constexpr std::string_view kFirstStop = "FirstMinutes";

// A tag in all names that others read. Nothing else in the game has it. Letters behind it make the name as long as one
// may be.
static constexpr std::string_view kMarkup = "<i>", kShownMarkup = "‹i›";
static constexpr char kFiller = 'm';

// With a limit of 12, "Ada" becomes "Ada<i>" and is then filled up to "Ada<i>mmmmmm". A name that
// is too long already with the tag stays longer than the limit, because cutting it could break the
// tag.
static void Mark(std::string& name, int longest) {
    name += kMarkup;
    name.resize(std::max<size_t>(name.size(), longest), kFiller);
}

// Changes the server's data, so it has to run before a stop reads any names. A tag keeps its first
// letter, "ADA" becoming "A<i>", and must not be empty, or replace throws.
static void MarkNames(server::Player& player) {
    server::World& world = player.world;
    for (const server::Alliance& alliance : server::Alliance::All(world)) {
        Mark(alliance.Get().name, NameRules::kOfAlliance.most);
        alliance.Get().tag.replace(1, std::string::npos, kMarkup);  // about as wide as before
    }
    for (const int64_t uid : world.Ids<Msg::PlayerInfo>()) {
        Mark(world.Get<Msg::PlayerInfo>(uid).name, NameRules::kOfPlayer.most);
        // The name is stored twice, and both copies have to agree.
        world.Get<Msg::PlayerBaseInfo>(uid).name = world.Get<Msg::PlayerInfo>(uid).name;
    }
}

// Months of play: what anybody has becomes as long as numbers get in the game.
static void GiveMonths(server::Player& player) {
    constexpr int kMore = 123, kFarMore = 1'234;
    auto& purse = player.Get<Msg::ResourceInfo>();
    // Multiplies instead of setting, so what is zero stays zero and different amounts stay
    // different: 1'000 becomes 1'234'000.
    for (int64_t& amount : purse.resources) amount *= kFarMore;
    purse.money *= kMore;
    auto& army = player.Get<Msg::SoldierList>();
    for (auto* soldiers : {&army.soldiers, &army.WoundedSoldiers})
        for (const auto& [kind, count] : OrderedMap(*soldiers)) soldiers->Set(kind, count * kMore);
    for (const int64_t uid : player.world.Ids<Msg::PlayerInfo>()) {
        // The compound assignment yields the new value, which goes into the second copy of the
        // power as well.
        const int64_t power = player.world.Get<Msg::PlayerInfo>(uid).FightPower *= kFarMore;
        player.world.Get<Msg::PlayerBaseInfo>(uid).fightPower = power;
    }
}

// Lets the tour find texts by their words alone, without the markup in them.
static void ReadOverMarkup() {
    // Wraps the comparison used so far, which is kept in the lambda and asked last.
    // "[A‹i›]Ada‹i›mmm" is read as "[A]Ada": each mark goes together with the fillers right behind
    // it.
    AutoPlayer::means = [usual = AutoPlayer::means](std::string shown, std::string_view wanted) {
        const size_t length = shown.size();
        // The position is not moved on after erasing, since the rest of the text slides down to
        // it.
        for (size_t at = 0; (at = shown.find(kShownMarkup, at)) != shown.npos;) {
            const size_t end = shown.find_first_not_of(kFiller, at + kShownMarkup.size());
            shown.erase(at, end == shown.npos ? end : end - at);
        }
        // An exact match counts here only if markup was taken out; otherwise the usual comparison
        // decides alone.
        return (shown.size() < length && shown == wanted) || (usual && usual(shown, wanted));
    };
}

// The list is a local static because stops are added while globals of other files are being
// initialized, in no fixed order. The first call creates it in time.
std::vector<Tour::Stop>& Tour::Stops() {
    static std::vector<Stop> stops;
    return stops;
}

// The default argument is evaluated where Add is called, so place is the file of the stop, and its
// folder becomes the group: tests/tour/alliance/KingdomStops.cpp gives "alliance". The result is
// there to initialize a static constant, which makes the call happen.
bool Tour::Add(const char* name, void (*visit)(Tour& tour), std::source_location place) {
    Stops().insert(name == kFirstStop ? Stops().begin() : Stops().end(),
                   {std::filesystem::path(place.file_name()).parent_path().filename(), name, visit});
    return true;
}

// Keeps a reference to the stop. If it comes from Stops(), nothing may be added while the tour
// lives, as the vector could move its elements.
Tour::Tour(const Stop& stop, std::string folder) : stop_(stop), folder_(std::move(folder)) {
    if (folder_.empty()) return;
    OpenScreen();
    // Without a graphics card, the game would choose the quality of an old phone.
    PlayerPreferenceData::GetImageQuality.Set(3);
}

bool Tour::Play() {
    // Pictures are for people, who would wonder.
    if (folder_.empty() || isOld) {
        // Both must be done before the visit: once names carry markup, taps by plain words need
        // the changed comparison.
        Change(&MarkNames);
        ReadOverMarkup();
    }
    Guarded("the stop ends early", [&] { stop_.visit(*this); });
    std::vector<std::string> complaints = Complaints();
    for (const std::string& text : drawnMarkup_) complaints.push_back("a name's markup is drawn: " + text);
    for (const std::string& complaint : complaints) fmt::print("{}/{}: {}\n", stop_.group, stop_.name, complaint);
    // The result is certain to be false by now, so faults found in this last picture change
    // nothing but the printed lines.
    if (!complaints.empty()) TakePicture("went wrong");
    return complaints.empty() && !hasFaults_;
}

void Tour::Start() {
    // The exchange makes sure that a second Start does not multiply again. What a stop gives
    // before its first Start is multiplied too; what it gives later keeps its value.
    if (isOld && !std::exchange(hasMonths_, true)) Change(&GiveMonths);
    Playthrough::Start();
}

void Tour::TakePicture(const std::string& name) {
    for (const SceneObject* root : SceneRoots()) NoteSeen(*root);
    Ref<Texture> picture;
    // Without a folder there is no image, but the canvases are still brought up to date, and
    // FindFaults gets a null picture.
    if (folder_.empty()) {
        Canvas::UpdateAll();
    } else {
        picture = Window::Current().TakePicture();
        // The group is the beginning of the file name, not a folder, as in "alliance King 01 the
        // war for the crown.png". "0" puts the first stop ahead of the others when sorted by name.
        const std::string shelf = stop_.name == kFirstStop ? "0" : stop_.group;
        Files::Write(fmt::format("{}/{} {} {:02} {}.png", folder_, shelf, stop_.name, ++pictures_, name),
                     picture->EncodePng());
    }
    // In this language the texts are listed and the search for faults is left out.
    if (phone.language == KeyLanguage::kCode) return ListTexts(name);
    for (const std::string& fault : FindFaults(picture)) {
        fmt::print("{}/{}, {}: {}\n", stop_.group, stop_.name, name, fault);
        hasFaults_ = true;
    }
}

// Writes one line for each text that is not empty, as "window/object: text"; outside a window the
// part before the slash is empty. Lists are appended, so the file grows with each picture.
void Tour::ListTexts(const std::string& picture) const {
    std::string list = fmt::format("\n{}/{}, {}\n", stop_.group, stop_.name, picture);
    for (const SceneObject* root : SceneRoots())
        for (const auto& text : root->GetComponentsInChildren<Text>()) {
            const auto window = text->GetComponentInParents<BaseUI>();
            if (!text->GetText().empty())
                list += fmt::format("  {}/{}: {}\n", window ? window->Owner().Name() : "", text->Owner().Name(),
                                    text->GetText());
        }
    if (!folder_.empty()) Files::Append(folder_ + "/texts.txt", list);
}

// An inactive object ends the walk for its whole branch, so hidden children do not count as seen.
void Tour::NoteSeen(const SceneObject& object) {
    if (!object.IsActive()) return;
    const std::string name = object.Name().substr(0, object.Name().find("(Clone)"));
    seen_.insert(name);
    // Only rich text would take the raw tag for markup. A name that was escaped shows ‹i› instead
    // and is not caught here.
    if (const auto text = object.GetComponent<Text>(); text && text->HasRichText())
        if (text->GetText().find(kMarkup) != std::string::npos) drawnMarkup_.insert(name + ": " + text->GetText());
    for (const SceneObject* child : object.Children()) NoteSeen(*child);
}
