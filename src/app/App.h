#pragma once
#include "core/AppState.h"
#include "core/LocalizedString.h"
#include "core/Singleton.h"

class AccountData;
namespace Msg {
struct Login;
}  // namespace Msg

enum class ReLoginType : int32_t { FirstLogin = 0, ReLogin = 1 };

// The root of the running game: it stays while scenes come and go, and carries the services that do the same.
class App : public Singleton<App>, public AppState {
public:
    // ---- Beginning. The loading screen calls these.

    void InitApp();             // the services, before anything else
    void InitDataStatistics();  // the publisher's library is ready
    void StartGame();           // storage, quality, content and texts
    void TrustContent();        // the game goes on with what it has downloaded

    // These end all that belongs to the player, whatever is going on, and lead back to the loading screen.
    static inline ReLoginType GameRelogin = ReLoginType::FirstLogin;
    static void ReLogin();     // begins again with the login
    static void OnLoginOut();  // the same, after the player has left his account
    static void StartAgain();  // with the first question: an answer may have been wrong

    // ---- The account that is played

    static inline std::string accountId;
    static inline std::string ServerId = "-1";                 // its game server
    static inline LocalizedString::ServerURL CenterServerUrl;  // tells about accounts and servers
    Ref<AccountData> ServerAccountData;
    static Msg::Login GetLoginMsg(const std::string& account, bool IsFte);
    static int GetLanguage();  // its number in the table of languages

    // ---- The back key (AppBackKey.cpp)

    void OnEscape(bool IsEscape);                                // in every frame; true: as if the key had been pressed
    void SetCanQuitGame(bool cannot) { isCanNotQuit = cannot; }  // something is shown that must not be left
    static void ShowExitGame();

    // ---- For the scenes

    static void EnableInputSystem(bool enable);  // for patches: whether gestures in the scene count
    static bool IsShowAllianceRelation();        // this kingdom has them
    // What is added to the one stays for the whole run. What is added to the other ends with the login: all that
    // belongs to one player and outlives his scenes.
    static SceneObject& GetOvrenManager() { return Instance()->Owner(); }
    static SceneObject& GetSession();

    static inline bool isFirstNotice = true;  // since the login, the city has not looked for what pops up
    static inline bool isFirstGetMsg = true;  // the pushes that follow a login are still coming
    static inline bool OpenDebugTools = true;

    void OnCreate() override;
    void OnFrame() override;
    void OnApplicationPause(bool paused) override;
    void OnApplicationQuit() override { TrustContent(); }

private:
    BOUND(App)
    void BuildGameRoot();
    void SetUpServices();
    static void LeaveForLoading();
    static void EndSession();
    static void ExpectPlayer();
    static void VerifyAppVersion();
    void DoubtContent();
    static void AskServerTime();
    bool IsCanNotQuit() const;
    void GoBack();

    static inline Handle<SceneObject> session_;
    bool _isInitialized = false, isPublisherReady_ = false, hasDoubted_ = false;
    float _gcTimeCount = 0;
    int64_t _pauseTimestamp = 0;

    double _lastEscapeEndTime = 0;  // real time; until then, the back key does nothing
    bool isCanNotQuit = false;
};
