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
    // ---- Start of the game. The loading screen calls these functions.

    void InitApp();             // creates the services; called before anything else
    void InitDataStatistics();  // called when the publisher's library is ready
    void StartGame();           // sets up storage, graphics quality, content and texts, then begins loading
    void TrustContent();        // clears the count of failed launches, so that the downloaded content is kept

    // ReLogin makes the loading screen begin with the login.
    static inline ReLoginType GameRelogin = ReLoginType::FirstLogin;
    // ReLogin, OnLoginOut and StartAgain end the player's session, at any time, and return to the loading screen.
    static void ReLogin();     // begins again with the login
    static void OnLoginOut();  // logs the player out of the account first
    static void StartAgain();  // repeats all requests of the launch, because an earlier response may have been wrong

    // ---- The account that is played

    static inline std::string accountId;
    static inline std::string ServerId = "-1";                 // id of the account's game server
    static inline LocalizedString::ServerURL CenterServerUrl;  // addresses of the service for accounts and servers
    Ref<AccountData> ServerAccountData;
    static Msg::Login GetLoginMsg(const std::string& account, bool IsFte);
    static int GetLanguage();  // returns the language's id in the table LanguageSet

    // ---- The back key (AppBackKey.cpp)

    void OnEscape(bool IsEscape);  // handles the back key in every frame; true: acts as if it had been pressed
    void SetCanQuitGame(bool cannot) { isCanNotQuit = cannot; }  // true: the back key does nothing
    static void ShowExitGame();

    // ---- State that the scenes use

    static void EnableInputSystem(bool enable);  // for patches: switches gestures in the scene on or off
    static bool IsShowAllianceRelation();        // whether this kingdom has relations between alliances
    // Components of GetOvrenManager stay for the whole run. Components of GetSession end with the login: they belong to
    // one player, but are kept when the scene changes.
    static SceneObject& GetOvrenManager() { return Instance()->Owner(); }
    static SceneObject& GetSession();

    static inline bool isFirstNotice = true;  // the city hasn't shown its popups since the login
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

    double _lastEscapeEndTime = 0;  // real time until which the back key does nothing, after a press
    bool isCanNotQuit = false;
};
