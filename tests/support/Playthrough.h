#pragma once
#include "engine/Engine.h"
#include "net/ModelManager.h"
#include "net/OvrenNetworkManager.h"
#include "server/host/GameServer.h"
#include "tests/support/AutoPlayer.h"
#include "ui/windows/UIName.h"

// The game as it ships, played from its first scene against a server in this process. Tests (GameTest), the tour and
// the random player are made of it. It asks the server for whatever player it needs, and adds nothing to the client.
class Playthrough : public AutoPlayer {
public:
    static constexpr int64_t kFirstMorning = 1'767'258'000;  // nine o'clock, when every play-through begins

    struct Phone {
        int width = 1920, height = 1080;
        int notch = 0;
        std::string language = "en_US";
        std::string texts;  // the file of that language, if the game has none
    };
    static Phone phone;  // the device that the game runs on

    Playthrough();
    virtual ~Playthrough();

    // ---- Launch and restart

    // Plays on until the city's main screen lies open. The player has done the tutorial, has seen his ship
    // grow, and closes what pops up.
    virtual void Start();
    void Launch();             // only loads the first scene
    void LaunchAsNewPlayer();  // like Launch, for a player who still has the opening and all guides ahead
    void ReachCity();          // continues from any point of the launch; leaves popups open
    void Restart();            // ends the program and starts it again; the device and the server keep what they have
    void Quit();               // the first half of that; Start is the second, or Launch

    // ---- The player on the server. What is asked for before the start is there when he first enters; afterwards the
    // client hears of it as of any other change.

    using PlayerChange = std::function<void(server::Player& player)>;
    void Change(PlayerChange change);
    void GiveRiches(int64_t resources = 5'000'000, int diamonds = 50'000);  // sets the amounts, it doesn't add them
    void GiveItem(int item, int count = 1);
    void GiveHero(int heroId, int level = 1);
    void GiveTroops(int kind, int count);
    // No message puts a building into a city that is on the screen: ask for these before the start, or Restart.
    void GiveBuilding(int block, int type, int level = 1);
    void GiveShipLevel(int level);
    void GiveFullCity();  // the buildings of FullCity.h

    // Returns a record as the server stores it now: OnServer<Msg::ResourceInfo>().money
    template <class Record>
    Record OnServer() {
        Record record;
        Server().Change(Uid(), [&](server::Player& player) { record = player.Get<Record>(); });
        return record;
    }
    int64_t Uid();
    server::GameServer& Server();

    // ---- Touching what stands in the scene. The view is dragged until nothing hides it.

    void TapObject(const Handle<SceneObject>& object);
    void TapPlot(int block);  // also waits until the camera has stopped
    void DragView(Vector2 way);
    void TapOffer(const std::string& entry);  // unfolds the offers on the main screen first

    // ---- Windows

    void Back();  // the back key, and the time that a window takes to close
    void BackToMainScreen();
    void WaitForWindow(std::string_view uiName);  // until it is on top and takes touches
    static std::string TopWindow();
    std::string TextOf(std::string_view element);  // the element's text, or the first text inside it
    // Into build/pictures/NAME.png, to look at while a test is written. Nothing but pictures is ever drawn.
    void TakePicture(const std::string& name);

    // ---- Time

    void Pass(double seconds);  // hours and days in a few frames, while the game stays open
    void PassUntilHour(int hour);
    void Settle();  // delivers all messages between client and server; no game time passes

    // ---- The connection

    void Push(Msg::MessageView message);
    void CutConnection();
    void StopServer();
    void StartServer();
    void RestartServer();
    void WaitUntilOnline();
    void DelayServer(double seconds);         // delays everything that the server sends
    void PushAfterAnswers(bool isSo = true);  // usually what a request changes arrives before its answer
    void RefuseNext(std::string_view route, int errorCode);

    // The requests that have reached the server, the oldest first.
    template <Msg::Message Request>
    std::vector<Ref<Request>> Sent(std::string_view route) const {
        std::vector<Ref<Request>> found;
        for (const auto& [heard, body] : requests_)
            if (heard == route) found.push_back(Msg::ParseFrom<Request>(body));
        return found;
    }
    int CountSent(std::string_view route) const;
    // Sends a request that no button would send, to see what the server says.
    template <Msg::Message Answer = Msg::Result, Msg::Message Request>
    Answer Ask(std::string_view route, const Request& request) {
        const auto answer = std::make_shared<std::optional<Answer>>();
        OvrenNetworkManager::Instance()->SendMessageByWebSocket(route, request,
                                                                [answer](const Answer& given) { *answer = given; });
        Settle();
        WaitUntil([&] { return answer->has_value(); }, fmt::format("the answer to {}", route));
        return **answer;
    }

    // ---- The log. Any other error in it, also the server's, is a failure.

    void ExpectError(std::string part);  // an error that contains this text has to be logged
    void AllowError(std::string part);   // may come
    std::vector<std::string> Complaints() const;
    std::string LastLog() const;

protected:
    static void OpenScreen();

private:
    struct KnownError {
        std::string part;
        bool isMissing;
    };

    void LoadUntil(bool (*isSo)());
    void SwitchOn();
    void SwitchOff();
    void ListenToServer();
    void MakeWaitingChanges();
    bool IsOnline();
    void Hear(LogLevel level, std::string_view line);

    const std::string folder_;
    LogSink usualLog_;
    std::unique_ptr<Engine> engine_;
    std::vector<PlayerChange> waitingChanges_;
    std::vector<std::pair<std::string, std::string>> requests_;
    std::map<std::string, int, std::less<>> refusals_;
    std::vector<KnownError> knownErrors_;
    std::vector<std::string> errors_;
    std::deque<std::string> lastLines_;
};
