#pragma once

namespace engine {
class Json;
}

// The functions of the publisher's library that can report an error.
enum class SDKFuncType : int32_t {
    Init = -1,
    Login = 0,
    Logout = 1,
    ClearMsg = 2,
    swichAccount = 3,
    getAccount = 4,
    blindAccount = 5,
    FaceBookShare = 11,
    FaceBookShareToFriend = 12,
    GetFriendList = 13,
    GetFBRequest = 14,
    SendLocationLog = 15,
    ShowIOSRating = 16,
    CalIOSRatingTimes = 17,
    GetSDKVersion = 18,
    CallGCM = 25,
    MessagingToken = 26,
    GetDeviceId = 27,
};

// Receives the messages of the app's native part, which finds this component by the name of its object. The object
// stays for the whole run.
class OvrenSDKListiner : public Component {
public:
    static constexpr const char* kObject = "OvrenSDKListiner";
    using SDKFunc = void (OvrenSDKListiner::*)(const engine::Json& message);

    void AndroidMsg(std::string json);
    void IOSMsg(std::string json);
    void PlatformMsg(const std::string& json);

    // Allows the native part to call one more function, which belongs to the publisher's library. At first it can call
    // only those of the aggregator, the service through which players log in.
    void Register(const std::string& func);

    void OnQKLogoutFinished(const engine::Json& message);
    void OnCreate() override;

private:
    BOUND(OvrenSDKListiner)
    void OnQKLoginFinished(const engine::Json& message);
    void OnQKLoginCancel(const engine::Json& message);

    void DeviceIdCallBack(const engine::Json& message);
    void DeviceToken(const engine::Json& message);
    void SDKVersion(const engine::Json& message);
    void FCMessagingToken(const engine::Json& message);
    void LoginResult(const engine::Json& message);
    void AccountInfo(const engine::Json& message);
    void ErrorMsgWithCode(const engine::Json& message);
    void ErrorMsg(const engine::Json& message);

    std::map<std::string, SDKFunc> funcs;
};
