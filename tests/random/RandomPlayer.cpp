#include "tests/random/RandomPlayer.h"

#include "app/App.h"
#include "engine/canvas/Canvas.h"
#include "engine/controls/InputField.h"
#include "engine/device/Screen.h"
#include "engine/input/Input.h"
#include "engine/input/TouchRouter.h"
#include "engine/physics/Collider.h"
#include "engine/render/Camera.h"
#include "tests/support/Pupil.h"
#include "ui/text/LocalizationMgr.h"

namespace {

constexpr size_t kDeedsKept = 30;
constexpr int kTriesToLeave = 200;  // enough for a battle to end by itself

bool IsOnScreen(Vector2 point) { return Rect{0, 0, Screen::Size().x, Screen::Size().y}.Contains(point); }
Vector2 MiddleOf(const SceneObject& object) {
    return object.Rect()->LocalToScreen(object.Rect()->LocalRect().Center());
}

void CollectControls(const SceneObject& object, std::vector<const SceneObject*>& found) {
    if (!object.IsActive()) return;
    if (object.Rect() && object.GetComponent<Control>() && IsOnScreen(MiddleOf(object))) {
        const auto top = Canvas::GraphicAt(MiddleOf(object));
        if (top && top->Owner().IsInside(object)) found.push_back(&object);
    }
    for (const SceneObject* child : object.Children()) CollectControls(*child, found);
}

void CollectScenery(const SceneObject& object, std::vector<const SceneObject*>& found) {
    if (!object.IsActive()) return;
    if (object.GetComponent<Collider>()) {
        const Vector3 point = Camera::Main()->WorldToScreen(object.Position());
        if (point.z > 0 && IsOnScreen(point) && !Canvas::GraphicAt(point)) found.push_back(&object);
    }
    for (const SceneObject* child : object.Children()) CollectScenery(*child, found);
}

bool IsAtMainScreen() { return Playthrough::TopWindow() == UIName::UI_City && TouchRouter::IsOn() && !Pupil::IsLed(); }

}  // namespace

void RandomPlayer::Act() {
    static constexpr std::pair<int, void (RandomPlayer::*)()> kWays[] = {
        {520, &RandomPlayer::TapControl},   {80, &RandomPlayer::TapControlTwice}, {40, &RandomPlayer::TapAnywhere},
        {100, &RandomPlayer::TapScenery},   {50, &RandomPlayer::DragAnywhere},    {20, &RandomPlayer::TypeSomething},
        {80, &RandomPlayer::GoBack},        {60, &RandomPlayer::WaitAMoment},     {20, &RandomPlayer::WaitLong},
        {6, &RandomPlayer::LoseConnection}, {16, &RandomPlayer::ChangeTheLine},   {4, &RandomPlayer::LoseAnswers},
        {2, &RandomPlayer::LoseServer},     {2, &RandomPlayer::StartAgain},
    };
    // After a change of the account, the game loads again.
    if (App::GetGameMode() == GameMode::StartLoading) ComeBack();
    if (game_.Sees(LocalizationMgr::GetTextForKey("Tips.QuitGame"))) {
        game_.Wait(0.6);
        return game_.Back();
    }
    // If a guide allows only one thing, the random player often does it.
    if ((Pupil::IsLed() || Clock::TimeScale() == 0) && Below(2) == 0 && Pupil(game_).Act())
        return Note("follows the hand");
    int lot = Below(1000);
    const auto way = std::ranges::find_if(kWays, [&](const auto& one) { return (lot -= one.first) < 0; });
    (this->*way->second)();
    game_.Step(Below(4) == 0 ? 1 : 12);  // now and then the player is in a hurry
}

// A new account begins with the opening.
void RandomPlayer::ComeBack() {
    Pupil(game_).FollowUntil([] { return App::GetGameMode() == GameMode::City; }, "the city");
    game_.Wait(3);
}

// ---- The player's random actions ----

std::optional<Vector2> RandomPlayer::ChooseControl() {
    std::vector<const SceneObject*> controls;
    for (const SceneObject* root : SceneRoots()) CollectControls(*root, controls);
    if (controls.empty()) return std::nullopt;
    const SceneObject& control = *controls[Below(controls.size())];
    Note("touches " + control.Path());
    return MiddleOf(control);
}

Vector2 RandomPlayer::AnyPoint() {
    const int x = Below(Screen::Width());
    return Vector2(x, Below(Screen::Height()));
}

void RandomPlayer::TapControl() {
    if (const auto point = ChooseControl()) game_.Tap(*point);
}

void RandomPlayer::TapControlTwice() {
    const auto point = ChooseControl();
    if (!point) return;
    Note("and again");
    game_.Tap(*point);
    game_.Tap(*point);
}

void RandomPlayer::TapAnywhere() {
    const Vector2 point = AnyPoint();
    Note(fmt::format("taps at {}, {}", point.x, point.y));
    game_.Tap(point);
}

// A plot in the city, a node or a march on the map, a unit in a battle.
void RandomPlayer::TapScenery() {
    std::vector<const SceneObject*> things;
    if (Camera::Main())
        for (const SceneObject* root : SceneRoots()) CollectScenery(*root, things);
    if (things.empty()) return TapControl();
    const SceneObject& thing = *things[Below(things.size())];
    Note("taps " + thing.Path());
    game_.Tap(Vector2(Camera::Main()->WorldToScreen(thing.Position())));
    game_.Wait(0.6);
}

void RandomPlayer::DragAnywhere() {
    const Vector2 from = AnyPoint(), to = AnyPoint();
    Note(fmt::format("drags from {}, {} to {}, {}", from.x, from.y, to.x, to.y));
    game_.Swipe(from, to - from);
}

void RandomPlayer::TypeSomething() {
    static constexpr const char* kTexts[] = {"AdaFrost", "7", "-1", "99999999999", " ", "<b>{0}%s", "مرحبا"};
    if (!Input::Current().isEditingText) return TapControl();
    const char* text = kTexts[Below(std::size(kTexts))];
    Note(fmt::format("types \"{}\"", text));
    Input::Current().PutText(text);
    game_.Press("Return");
}

void RandomPlayer::GoBack() {
    Note("goes back");
    game_.Press("Escape");
}

void RandomPlayer::WaitAMoment() { game_.Wait(1.5); }

void RandomPlayer::WaitLong() {
    // With a slow connection, or during the login, a leap of the clock would count as a timeout.
    if (game_.Server().faults.delay > 0 || App::GetGameMode() == GameMode::SwitchLoading) return WaitAMoment();
    const int seconds = 60 << Below(10);
    Note(fmt::format("waits {} s", seconds));
    game_.Pass(seconds);
}

void RandomPlayer::LoseConnection() {
    Note("loses the connection");
    game_.CutConnection();
}

// The connection is dead for a while before either side notices: the server carries out requests, but its responses
// are lost.
void RandomPlayer::LoseAnswers() {
    Note("hears nothing from the server");
    game_.Server().faults.drop = 1;
    KeepTapping();
    game_.Server().faults.drop = 0;
    LoseConnection();
}

void RandomPlayer::LoseServer() {
    Note("loses the server");
    game_.StopServer();
    KeepTapping();
    Note("has a server again");
    game_.StartServer();
}

void RandomPlayer::KeepTapping() {
    for (int taps = Below(4); taps >= 0; --taps) {
        TapControl();
        game_.Wait(0.4);
    }
}

void RandomPlayer::StartAgain() {
    Note("ends the game and starts it again");
    game_.Quit();
    game_.LaunchAsNewPlayer();  // the server knows the progress
    ComeBack();
}

void RandomPlayer::ChangeTheLine() {
    const double delay = Below(3) == 0 ? 0.4 : 0;
    Note(fmt::format("has a line of {} s", delay));
    game_.Wait(0.5);  // nothing overtakes what is on its way
    game_.DelayServer(delay);
}

// ---- Return to the main screen, and the last actions for an error's message ----

void RandomPlayer::FindWayBack() {
    Note("looks for the way back");
    game_.Wait(0.5);
    game_.DelayServer(0);
    for (int tries = 0; !IsAtMainScreen(); ++tries) {
        if (tries == kTriesToLeave)
            throw PlayError(
                fmt::format("\"{}\" cannot be left. On the screen: {}", game_.TopWindow(), game_.Describe()));
        const auto mode = App::GetGameMode();  // after a change of the account, the opening battle may be running
        if (mode == GameMode::StartLoading || mode == GameMode::VideoBattle) ComeBack();
        Pupil(game_).FollowUntil([] { return !Pupil::IsLed(); }, "the guide's end");
        if (IsAtMainScreen()) break;
        const std::string before = game_.TopWindow();
        game_.Back();
        if (game_.TopWindow() != before) continue;
        TapControl();
        game_.Wait(0.6);
    }
    game_.WaitUntilOnline();
    game_.Wait(1);
}

void RandomPlayer::Note(std::string deed) {
    deeds_.push_back(std::move(deed));
    if (deeds_.size() > kDeedsKept) deeds_.pop_front();
}

std::string RandomPlayer::LastDeeds() const { return fmt::format("    {}\n", fmt::join(deeds_, "\n    ")); }
