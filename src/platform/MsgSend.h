#pragma once
#include <string>

// What the game tells the native part of the app, which holds the libraries of the publisher and of the aggregator with
// whom players log in. OvrenSDKListiner hears the answers.
class MsgSend {
public:
    virtual ~MsgSend() = default;

    virtual void InitSDK();
    virtual void Login();
    virtual void Logout();
    virtual void MessagingToken();  // asks where push messages can be sent
    virtual void SubmitInfoQk();    // who plays, and how far he is
    virtual void OpenUserCenter();  // there the player chooses another account

    // The native part has no function for these, so they send nothing. The game calls them where they belong, and a
    // patch or the sender of another platform can give them a meaning.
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

// The sender that is used, on every platform.
class MsgSendToIOS : public MsgSend {};
