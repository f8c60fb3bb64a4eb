#pragma once

// A service that measures which advertisements bring players to the game, in addition to the one of
// OvrenAppsFlyerManager. This build has none; one can be put into DataStatisticsManager::AdSDK.
class ISecondAttribution {
public:
    enum class Event {
        Start,
        Open,
        Login,
        Registration,
        FirstTutorial,
        TutorialFinished,
        LevelUp,
        Rename,
        CityMove,
        Task,
        Chapter,
        PushToken,
        Share,
        Join,
        Session
    };

    virtual ~ISecondAttribution() = default;
    virtual void Report(Event event, const std::string& value) = 0;
};

// Reports the player's actions to the attribution services, which measure which advertisements bring players to the
// game. Each service gets only the events that it counts.
class DataStatisticsManager {
public:
    static void Init(const Handle<SceneObject>& parent);
    static inline Handle<ISecondAttribution> AdSDK;

    // Sets the player of the following events for OvrenAppsFlyerManager. The second service, AdSDK, only gets another
    // start event.
    static void SetUid(const std::string& uid);
    static std::string GetAppsFlyerId();

    static void SdkStartEvent();
    static void AppOpenEvent();
    static void LoginEvent();
    static void ChatEvent(const std::string& uid);
    static void ShareEvent();
    static void ChangeHeadEvent(int id);
    static void FinishFTUE(int fteStep, bool IsLastStep);

    // ---- Events that only the second service (AdSDK) counts

    static void RegistEvent(const std::string& channel);
    static void StartFirstFTUEEvent();
    static void LevelUpEvent(const std::string& level);  // `level`: new level of the main ship
    static void ChangeNameEvent();
    static void ChangeCityEvent();
    static void TaskEvent(int taskId);
    static void StartChapter(int id);
    static void UpdatePushToken(const std::string& token);
    static void FaceBookShare();
    static void JoinAlliance();
    static void SetSession(const std::string& key, const std::string& value);
};
