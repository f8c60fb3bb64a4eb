#pragma once

// What the game tells the native part of the app, which holds the platform's own libraries. OvrenSDKListiner hears the
// answers.
class MsgSend {
public:
    static void Login();
    static void Logout();
    static void OpenUserCenter();  // there the player chooses another account
    static void SubmitInfoQk();    // who plays, and how far he is
    static void MessagingToken();  // asks where push messages can be sent
};
