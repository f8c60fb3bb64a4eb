#pragma once
#include "core/AppState.h"
#include "core/LocalizedString.h"
#include "core/Singleton.h"

class AccountData;
namespace Msg {
struct Login;
}  // namespace Msg

enum class ReLoginType : int32_t { FirstLogin = 0, ReLogin = 1 };

// The root object of the running game. It stays when the scene changes, and with it the services that are its
// components.
class App : public Singleton<App>, public AppState {
public:
    // ---- Start of the game

    void InitApp();             // creates the services that the loading screen needs; called before anything else
    void InitDataStatistics();  // logs that the publisher's library is ready
    void StartGame();           // sets up storage, graphics quality, content and texts
    void TrustContent();        // clears the count of failed launches, so that the downloaded content is kept

    // With ReLoginType::ReLogin, the loading screen begins with the login and leaves out the steps before it.
    static inline ReLoginType GameRelogin = ReLoginType::FirstLogin;
    // ReLogin, OnLoginOut and StartAgain end the player's session. They can be called at any time.
    static void ReLogin();     // returns to the loading screen, which then begins with the login
    static void OnLoginOut();  // logs the player out of the account, then returns to the loading screen
    // Returns to the loading screen, which then repeats all requests of the launch: an earlier response may have been
    // wrong.
    static void StartAgain();

    // ---- The account that is played

    static inline std::string accountId;
    static inline std::string ServerId = "-1";  // id of the account's game server
    // Addresses of the service that names the game's settings and each account's game server.
    static inline LocalizedString::ServerURL CenterServerUrl;
    Ref<AccountData> ServerAccountData;
    static Msg::Login GetLoginMsg(const std::string& account, bool IsFte);
    static int GetLanguage();  // returns the id of the player's language in the table LanguageSet

    // ---- The back key (AppBackKey.cpp)

    // If the back key has been pressed or `IsEscape` is true, closes the top window or menu, returns from the world map
    // to the city, or asks whether to quit. Called in every frame.
    void OnEscape(bool IsEscape);
    void SetCanQuitGame(bool cannot) { isCanNotQuit = cannot; }  // true: the back key does nothing
    static void ShowExitGame();

    // ---- State that the scenes use

    static void EnableInputSystem(bool enable);  // switches gestures in the scene on or off
    static bool IsShowAllianceRelation();        // whether alliances can declare each other friends or enemies
    // Components of GetOvrenManager stay for the whole run. Components of GetSession end with the login: they belong to
    // one player, but are kept when the scene changes.
    static SceneObject& GetOvrenManager() { return Instance()->Owner(); }
    static SceneObject& GetSession();

    static inline bool isFirstNotice = true;  // whether the city still has to show the popups that follow a login
    static inline bool isFirstGetMsg = true;  // whether the pushes that follow a login are still coming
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

    double _lastEscapeEndTime = 0;  // real time until which the back key does nothing, after a press
    bool isCanNotQuit = false;
};
