#pragma once

// Sends messages to the native part of the app. That part holds two libraries: the publisher's, and the aggregator's,
// through which players log in. OvrenSDKListiner receives the answers.
class MsgSend {
public:
    virtual ~MsgSend() = default;

    virtual void InitSDK();
    virtual void Login();
    virtual void Logout();
    virtual void MessagingToken();  // requests the token by which push messages reach this device
    virtual void SubmitInfoQk();    // reports the player's name, level and server to the aggregator
    virtual void OpenUserCenter();  // lets the player choose another account

    // ClearToken to GetDeviceId send nothing, because the native part has no function for them. A patch or the sender
    // of another platform can implement them.
    virtual void ClearToken();
    virtual void GetAccountInfo();
    virtual void SwichAccount(int type);
    virtual void BlindAccount(int type);
    virtual void ShareToFBWithUrl(const std::string& url, const std::string& location);
    virtual void InviteFriends(bool isInvite);
    virtual void GetPlatformFriends(int type);
    virtual void GetFBAppJumpRequest();
    virtual void SendGameEventLog(const std::string& logType);
    virtual void ShowIOSRating(const std::string& appStoreID);
    virtual void GetIOSRatingTimes();
    virtual void GetSDKVersion();
    virtual void CallGCM();
    virtual void GetDeviceId();
};

// The sender of messages that the game uses on all platforms, in spite of its name.
class MsgSendToIOS : public MsgSend {};
