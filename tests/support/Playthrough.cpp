#include "tests/support/Playthrough.h"

#include <chrono>
#include <filesystem>

#include "app/App.h"
#include "city/buildings/BuildingInfoModel.h"
#include "city/scene/CityManager.h"
#include "core/OvrenUtils.h"
#include "core/PlayerPreferenceData.h"
#include "engine/canvas/Canvas.h"
#include "engine/content/Assets.h"
#include "engine/content/Scenes.h"
#include "engine/data/Crypto.h"
#include "engine/device/Device.h"
#include "engine/device/Files.h"
#include "engine/device/Screen.h"
#include "engine/input/TouchRouter.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "engine/render/Window.h"
#include "gds/GuideType.h"
#include "gds/MainPlainExpand.h"
#include "player/DataBaseService.h"
#include "rules/BuildType.h"
#include "rules/GuideId.h"
#include "server/city/Bag.h"
#include "server/city/City.h"
#include "server/city/Troops.h"
#include "server/hero/Heroes.h"
#include "tables/TableSource.h"
#include "tests/support/FullCity.h"
#include "tests/support/ServerBeside.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/BaseUI.h"
#include "ui/windows/UIManager.h"

namespace {

constexpr int kTutorialIsOver = -1;
constexpr double kLoadingFrame = 0.05;  // seconds
constexpr size_t kLinesKept = 15;
constexpr const char* kLostConnection = "network is error";

// Calls `action` in each frame, even if the test doesn't run the frames itself.
struct FrameWatch : Module {
    std::function<void()> action;
    void OnPhase(Phase phase) override {
        if (phase == Phase::Draw) action();
    }
};

bool IsCityFilled() { return CityManager::GetInstance() && CityManager::GetInstance()->IsFilled(); }

void FinishForcedGuides(server::Player& player) {
    player.Get<Msg::PlayerInfo>().fteStep = kTutorialIsOver;
    auto& done = player.Get<Msg::GuidTypeData>().guidType;
    if (!done.empty()) return;  // the player has been here before
    for (const auto& [id, guide] : GuideTypeManager::Instance()->GetAllDataDict())
        if (guide->GetCompulsionType() || GuideId::IsChoice(id)) done.push_back(id);
}

// A device on which the ship has grown has celebrated that, and the new land that came with it.
void RememberGrowth() {
    const int level = Model<BuildingInfoModel>()->GetShipLevel();
    PlayerPreferenceData::SaveIntToPref(PlayerPreferenceData::SaveBuildingLevel + std::to_string(BuildType::Ship),
                                        level);
    for (const auto& [id, land] : MainPlainExpandManager::Instance()->GetAllDataDict())
        if (land->GetShipLevel() <= level)
            PlayerPreferenceData::SaveIntToPref(PlayerPreferenceData::MainPlainExpand, id);
}

// ---- Finding a point where a finger reaches an object of the scene

Vector3 MiddleOnScreen(const SceneObject& object) {
    const auto body = object.GetComponentInChildren<Collider>();
    return Camera::Main()->WorldToScreen(body ? body->Owner().PointToWorld(body->center) : object.Position());
}

bool IsUncovered(Vector2 point) {
    return Rect{0, 0, Screen::Size().x, Screen::Size().y}.Contains(point) && !Canvas::GraphicAt(point);
}

bool IsInFront(const SceneObject& object, Vector2 point) {
    const auto body = object.GetComponentInChildren<Collider>();
    if (!body) return true;
    const auto hits =
        Physics::RayCastAll(Camera::Main()->ScreenRay(point), Physics::kUnlimited, 1u << body->Owner().Layer());
    return !hits.empty() && hits.front().Object().IsInside(object);
}

// The nearest one to `middle` that will do.
std::optional<Vector2> PointAround(Vector2 middle, float step, const std::function<bool(Vector2)>& willDo) {
    for (int ring = 0; ring < 8; ++ring)
        for (int eighth = 0; eighth < (ring == 0 ? 1 : 8); ++eighth) {
            const float angle = glm::radians(45.0f * eighth);
            const Vector2 point = middle + Vector2(std::cos(angle), std::sin(angle)) * (step * ring);
            if (willDo(point)) return point;
        }
    return std::nullopt;
}

}  // namespace

// ---- Launch and restart ----

Playthrough::Phone Playthrough::phone;

Playthrough::Playthrough()
    : folder_(std::filesystem::temp_directory_path() / fmt::format("karnvelde-{}", ToHex(RandomBytes(8)))),
      usualLog_(SetLogSink([this](LogLevel level, std::string_view line) { Hear(level, line); })) {
    SwitchOn();
    Clock::SetManual(kFirstMorning);
}

Playthrough::~Playthrough() {
    SwitchOff();
    SetLogSink(std::move(usualLog_));
    std::filesystem::remove_all(folder_);
}

void Playthrough::SwitchOn() {
    engine_ = std::make_unique<Engine>();
    Files::SetDeviceFolder(folder_);
    Screen::SetSize(phone.width, phone.height);
    Screen::SetNotch(phone.notch);
    Device::Current().facts.language = phone.language;
    App::accountId.clear();
    if (!phone.texts.empty()) {
        Files::Write(fmt::format("{}/own/language/lang_{}.txt", folder_, phone.language), phone.texts);
        Assets::Current().AddFolder(folder_ + "/own");
    }
    // The game begins in English or Arabic, so the player must have chosen any other language.
    if (!phone.language.starts_with("en") && phone.language != "ar") LocalizationMgr::SetCode(phone.language);
    LocalizationMgr::StartLoad();
    Engine::Get<FrameWatch>().action = [this] { MakeWaitingChanges(); };
    ListenToServer();
}

// Ends by hand the parts that end with the process in the real game.
void Playthrough::SwitchOff() {
    App::SetGameMode(GameMode::StartLoading);
    DataBaseService::GetInstance().CloseConnection();
    SingleManager::InitSingles();
    ModelManager::GetInstance().UnRegisterModel();
    ForgetTables();
    engine_.reset();
}

void Playthrough::LaunchAsNewPlayer() { Scenes::Current().Load("Loading"); }

void Playthrough::Launch() {
    if (App::accountId.empty()) waitingChanges_.insert(waitingChanges_.begin(), &FinishForcedGuides);
    LaunchAsNewPlayer();
}

void Playthrough::Start() {
    Launch();
    LoadUntil([] { return Model<BuildingInfoModel>() && Model<BuildingInfoModel>()->GetBuildCount() > 0; });
    RememberGrowth();
    ReachCity();
    BackToMainScreen();
}

void Playthrough::ReachCity() {
    LoadUntil(&IsCityFilled);
    Wait(1.5);
}

// Connections are made in real time, of which a busy machine needs more.
void Playthrough::LoadUntil(bool (*isSo)()) {
    const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(60);
    while (!isSo()) {
        if (std::chrono::steady_clock::now() > end)
            throw PlayError("the city is not reached. On the screen: " + Describe());
        engine_->Frame(kLoadingFrame);
    }
}

void Playthrough::Quit() {
    const double now = Clock::UnixTime();
    const bool hasScreen = Window::Current().IsOpen();
    engine_->Quit();
    SwitchOff();
    SwitchOn();
    Clock::SetManual(now);
    if (hasScreen) OpenScreen();
}

void Playthrough::Restart() {
    Quit();
    Start();
}

// ---- The player on the server ----

server::GameServer& Playthrough::Server() { return Engine::Get<ServerBeside>().server.value(); }

int64_t Playthrough::Uid() {
    const auto account = Server().GetAccounts().Find(App::accountId);
    if (!account) throw PlayError("no player has logged in yet");
    return account->uid;
}

void Playthrough::Change(PlayerChange change) {
    if (App::accountId.empty()) return waitingChanges_.push_back(std::move(change));
    Server().Change(Uid(), change);
    Settle();
}

// The server has just answered the login, and has not yet heard that the player enters.
void Playthrough::MakeWaitingChanges() {
    if (App::accountId.empty()) return;
    for (const PlayerChange& change : std::exchange(waitingChanges_, {})) Server().Change(Uid(), change);
}

void Playthrough::GiveRiches(int64_t resources, int diamonds) {
    Change([=](server::Player& player) {
        auto& purse = player.Get<Msg::ResourceInfo>();
        std::ranges::fill(purse.resources, resources);
        purse.money = diamonds;
    });
}

void Playthrough::GiveItem(int item, int count) {
    Change([=](server::Player& player) { server::Bag(player).Give(item, count); });
}

void Playthrough::GiveHero(int heroId, int level) {
    Change([=](server::Player& player) {
        server::Heroes heroes(player);
        if (!heroes.Has(heroId)) heroes.Join(heroId);
        heroes.Get(heroId).level = level;
    });
}

void Playthrough::GiveTroops(int kind, int count) {
    Change([=](server::Player& player) { server::AddTroops(player, kind, count); });
}

void Playthrough::GiveBuilding(int block, int type, int level) {
    Change([=](server::Player& player) {
        server::City city(player);
        city.Open({block});
        if (!city.IsUnlocked(type)) player.Get<Msg::BuildingTypeUnlockList>().BuildTypes.push_back(type);
        city.SetLevelId(block, type * 100 + level);
    });
}

void Playthrough::GiveShipLevel(int level) { GiveBuilding(kShipBlock, BuildType::Ship, level); }

void Playthrough::GiveFullCity() {
    for (const auto& [block, row] : FullCity::kBuildings) GiveBuilding(block, row / 100, row % 100);
}

// ---- Touching ----

void Playthrough::TapObject(const Handle<SceneObject>& object) {
    if (!object) throw PlayError("what is to be tapped is not there");
    WaitUntil([] { return TouchRouter::IsOn(); }, "touches to be taken");
    for (int drags = 0; drags < 12; ++drags) {
        const Vector3 middle = MiddleOnScreen(*object);
        const auto reaches = [&](Vector2 point) { return IsUncovered(point) && IsInFront(*object, point); };
        if (const auto point = middle.z > 0 ? PointAround(middle, 12, reaches) : std::nullopt) return Tap(*point);
        DragView((Screen::Size() / 2.0f - Vector2(middle)) * (middle.z > 0 ? 1.0f : -1.0f));
    }
    throw PlayError(fmt::format("no finger reaches {}. On the screen: {}", object->Path(), Describe()));
}

void Playthrough::DragView(Vector2 way) {
    const float farthest = Screen::Size().y / 2;
    if (glm::length(way) > farthest) way = glm::normalize(way) * farthest;
    const auto from = PointAround((Screen::Size() - way) / 2.0f, 40, &IsUncovered);
    if (!from) throw PlayError("the scene is covered. On the screen: " + Describe());
    Drag(*from, *from + way);
    Wait(0.5);
}

void Playthrough::TapOffer(const std::string& entry) {
    WaitFor("offersFold");
    if (!Sees(entry)) Tap("offersFold");
    Tap(entry);
}

void Playthrough::TapPlot(int block) {
    const auto land =
        CityManager::GetInstance() ? CityManager::GetInstance()->GetMainPlainLandByBlockId(block) : nullptr;
    if (!land) throw PlayError(fmt::format("there is no plot {} to be seen", block));
    TapObject(&land->Owner());
    Wait(1.2);
}

// ---- Windows ----

std::string Playthrough::TopWindow() { return UIManager::GetCurrentUIName(); }

void Playthrough::Back() {
    Press("Escape");
    Wait(0.8);
}

void Playthrough::BackToMainScreen() {
    for (int presses = 0; TopWindow() != UIName::UI_City; ++presses) {
        if (presses == 12)
            throw PlayError(fmt::format("{} cannot be left. On the screen: {}", TopWindow(), Describe()));
        // These windows don't react to the back key.
        if (TopWindow() == UIName::UI_Gacha && Sees("backBtn")) Tap("backBtn");
        if (TopWindow() == UIName::UI_ExpeditionPlot && Sees("Skip")) Tap("Skip");
        Back();
    }
}

void Playthrough::WaitForWindow(std::string_view uiName) {
    const auto isReady = [&] {
        const auto top = UIManager::GetCurrentUI();  // asleep while the one that lay over it still leaves
        return TopWindow() == uiName && top->IsDoneInit() && top->Owner().IsActiveInScene();
    };
    WaitUntil(isReady, fmt::format("the window {}", uiName));
}

std::string Playthrough::TextOf(std::string_view element) {
    const auto text = Find(element)->GetComponentInChildren<Text>();
    if (!text) throw PlayError(fmt::format("\"{}\" shows no text", element));
    return text->GetText();
}

void Playthrough::OpenScreen() {
    if (Window::Current().IsOpen()) return;
    setenv("SDL_VIDEODRIVER", "offscreen", 1);
    Window::Current().Open("Karnvelde", Screen::Width(), Screen::Height());
    Engine::Current().Frame(0);
}

void Playthrough::TakePicture(const std::string& name) {
    OpenScreen();
    Files::CreateFolder("build/pictures");
    AutoPlayer::TakePicture(fmt::format("build/pictures/{}.png", name));
}

// ---- Time ----

void Playthrough::Settle() {
    for (int frames = 0; frames < 4; ++frames) engine_->Frame(0);
}

// The last moments go by as usual, for whatever looks at the clock only now and then.
void Playthrough::Pass(double seconds) {
    const double calm = std::min(seconds, 1.5);
    const int leaps = std::min(static_cast<int>(std::ceil(seconds - calm)), 12);
    for (int leap = 0; leap < leaps; ++leap) {
        engine_->Frame((seconds - calm) / leaps);
        Settle();
    }
    Wait(calm);
}

void Playthrough::PassUntilHour(int hour) {
    const double sinceThen = std::fmod(Clock::UnixTime() - hour * 3600, server::kDay);
    Pass(server::kDay - sinceThen);
}

// ---- The connection ----

void Playthrough::ListenToServer() {
    Server().refuseForTest = [this](std::string_view route, std::string_view body) {
        requests_.emplace_back(route, body);
        const auto refusal = refusals_.find(route);
        return refusal == refusals_.end() ? 0 : refusals_.extract(refusal).mapped();
    };
}

int Playthrough::CountSent(std::string_view route) const {
    return static_cast<int>(std::ranges::count(requests_, route, [](const auto& one) -> auto& { return one.first; }));
}

void Playthrough::RefuseNext(std::string_view route, int errorCode) {
    AllowError(fmt::format("error code ==== {}", errorCode));
    refusals_[std::string(route)] = errorCode;
}

void Playthrough::DelayServer(double seconds) { Server().faults.delay = seconds; }
void Playthrough::PushAfterAnswers(bool isSo) { Server().faults.pushDelay = isSo ? 0.2 : 0; }

void Playthrough::Push(Msg::MessageView message) {
    Server().Change(Uid(), [&](server::Player& player) { player.Push(message); });
    Settle();
}

void Playthrough::CutConnection() {
    AllowError(kLostConnection);
    Server().CutAll();
}

void Playthrough::StopServer() {
    AllowError(kLostConnection);
    Engine::Get<ServerBeside>().Kill();
}

void Playthrough::StartServer() {
    Engine::Get<ServerBeside>().Start();
    ListenToServer();
}

void Playthrough::RestartServer() {
    StopServer();
    StartServer();
    WaitUntilOnline();
}

bool Playthrough::IsOnline() { return Server().IsInGame(Uid()); }

void Playthrough::WaitUntilOnline() {
    WaitUntil([this] { return IsOnline(); }, "the player to be back in the game");
    Settle();
}

// ---- The log ----

void Playthrough::ExpectError(std::string part) { knownErrors_.push_back({std::move(part), true}); }
void Playthrough::AllowError(std::string part) { knownErrors_.push_back({std::move(part), false}); }

void Playthrough::Hear(LogLevel level, std::string_view line) {
    static const bool isShown = std::getenv("KARNVELDE_LOG") != nullptr;
    if (isShown) fmt::print("{:9.2f} {}\n", Clock::RealTime(), line);
    lastLines_.emplace_back(line);
    if (lastLines_.size() > kLinesKept) lastLines_.pop_front();
    if (level != LogLevel::Error) return;
    bool isKnown = false;
    for (KnownError& known : knownErrors_) {
        if (line.find(known.part) == std::string_view::npos) continue;
        isKnown = true;
        known.isMissing = false;
    }
    if (!isKnown && std::ranges::find(errors_, line) == errors_.end()) errors_.emplace_back(line);
}

std::vector<std::string> Playthrough::Complaints() const {
    std::vector<std::string> complaints;
    for (const std::string& error : errors_) complaints.push_back("an error was logged: " + error);
    for (const KnownError& known : knownErrors_)
        if (known.isMissing) complaints.push_back("an expected error did not come: " + known.part);
    return complaints;
}

std::string Playthrough::LastLog() const {
    std::string text;
    for (const std::string& line : lastLines_) text += fmt::format("    {}\n", line);
    return text;
}
