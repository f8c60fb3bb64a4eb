#pragma once

class GDSUpdateManager;
class LanguageUpdateManager;
class NoticeOutGame;
class TextUpdate;
class VideoUpdateManager;
namespace engine {
class InputField;
class SceneLoad;
}  // namespace engine

// Settings of a splash, one of the pictures that the game shows before anything else.
class AppSplashConfig : public Component {
public:
    float Duration = 1;  // seconds for which the splash is shown
    bool ShowBG = true;  // true: the background is white

private:
    BOUND(AppSplashConfig)
};

// The loading screen: it takes the player from the first frame into the game. docs/launch.md describes its steps.
class GameLoading : public Component {
public:
    // ---- Operations of the screen's buttons

    void StartUpdateResource();  // downloads the content; called when the player agrees, or need not be asked
    void UpdateResQuitGame();
    void ShowRepairConfirm();
    void ShowFAQ();
    void ShowDeviceId();  // shows the device's id and copies it to the clipboard, for the support
    void ShowCid();       // shows the player's id at the publisher and copies it to the clipboard
    void QuitGame();

    // ---- For developers, who type an account into `loginPanel`; the game itself never shows it

    void LoginGame();         // connects to the server whose address the developer has typed
    void CenterServerTest();  // connects to the server that the configuration service names for the typed account

    void OnCreate() override;
    void OnStart() override;

private:
    BOUND(GameLoading)

    // ---- The addresses of the services and their settings for the game (GameLoadingRequests.cpp)

    struct Question;
    static const Question kCenterServer, kServerConfig;
    struct Asking;
    Routine GetCenterServer();
    Routine GetServerConfig();
    Routine Ask(const Question& question);
    void Send(const Question& question, const Ref<Asking>& asking);
    void ShowHttpRequestError(int retryCount, const char* errorCode);
    void ShowRetryHint();
    void ReceiveCenterServer(const std::string& body);
    void ReceiveServerConfig(const std::string& body);
    Routine Warning();
    Routine ShowSplashes();

    // ---- The content (GameLoadingContent.cpp)

    Routine StartInitConfig();
    Routine FindNetwork();
    Routine QueryManifestVersion();
    Routine DownloadManifest();
    Routine DownloadLocalAsset();
    void ShowNextPanel();
    Routine DownloadContent();
    Routine DownloadFilms();
    void OfferToSkipFilms();
    void ShowUpdateProgress(uint64_t videoBytes);
    void RepairDLC();
    void ShowRepair();
    void RefreshClientVersionText();

    // ---- The player (GameLoading.cpp)

    void Login();
    void SdkAutoLogin(bool isForce);
    // Repeats the login if it has begun. Called when another player has signed in at the platform, or the same one with
    // a new token.
    void ReLogin();
    Routine WaitForToken();
    Routine GetGameServer();
    void UpdateGdsProgress();
    void UpdateLanguageProgress();
    void StartConnectServer();
    void ConnectAgain();
    void RestartTimeout();
    void OnTimeout();
    void SendLoginGame();
    void ReceiveLogin(const Msg::LoginResult& login);
    static void InitModelData();
    void ReceiveEnter(int errorCode);
    void ShowRefusal(int errorCode);
    void ShowWebError();
    void ShowKickPlayer(const Value& type);
    Routine LoadMainScene();
    int Begin(Routine step);  // starts a routine, and shows an error if the routine throws; returns the routine's id
    Routine Watch(Routine step);
    void ShowProgress(int percent);
    void ShowProgressOf(const TextUpdate& update);  // advances the progress bar after a file of the update has arrived

    std::vector<Handle<SceneObject>> splashes;
    Handle<SceneObject> whiteBg, video_bg;  // white background of the splashes, and the background after them
    Handle<NoticeOutGame> noticeOut;
    Handle<Text> PopupLabel;  // hint that a request to the configuration service is being repeated

    Handle<SceneObject> download_panel, dl_progress_bar_node, dl_confirm_node, dl_repair_dlc, faq_btn;
    Handle<Slider> dl_progress, loginProgress;
    Handle<Text> dl_label_progress, dl_label_tips, dl_confirm_tips, client_version_label, ovrenDeviceId, cid;

    Handle<SceneObject> loginPanel;
    Handle<InputField> uid, url;
    Handle<Toggle> toggle;  // in loginPanel; on: a new player starts without the tutorial

    bool GetServerConfigOK = false;
    int GetResourceVersionRetryCount = 0;
    bool hasNewManifest_ = false;
    bool isLogin = false;    // whether the content is up to date and the login has begun
    bool enterGame = false;  // whether the server has accepted the login
    bool isInGame_ = false;  // whether the server has accepted the request Enter after the last login
    bool hasRenewedToken_ = false, hasConnectedAgain_ = false;
    int login_ = 0, mainScene_ = 0;  // ids of the routines that find the account's server and load the first scene
    Ref<SceneLoad> op;               // load of the first scene; kept, so that a second login doesn't start another one
    int displayProgress = 0;
    std::string originUid;

    // Bytes to download at this launch, for bundles and for films.
    uint64_t bundleTotalSizeMax = 0, videoTotalSizeMax = 0;
    Ref<GDSUpdateManager> gdsUpdate;
    Ref<LanguageUpdateManager> languageUpdate;
    Ref<VideoUpdateManager> videoUpdate;
};
