#pragma once
#include "engine/Engine.h"
#include "engine/data/Json.h"

// Replaces the app's native part on a computer, where there is no platform to log in to. It creates its own accounts
// without asking the player: the usual one, and a second one for changing accounts. It answers calls to the help desk
// with a LocalSupportDesk. All messages are written to a file on the device, and none is sent.
class LocalPlatform : public Module {
public:
    static void StandIn();  // makes this class receive the game's messages, unless the app has a native part
    static LocalPlatform& Current() { return Engine::Get<LocalPlatform>(); }

    static std::string JournalFile();
    // Returns the latest messages that the game has sent to this method of the native part, the oldest first.
    std::vector<Json> Heard(std::string_view method) const;
    static void Answer(const Json& message);        // sends a message to the game, as the platform would
    std::pair<std::string, std::string> Account();  // name and token of the current account
    int loginsToCancel = 0;  // number of the next logins that fail as if the player had cancelled them

private:
    void OnMessage(const std::string& method, const std::string& text);
    const std::string& Secret();
    void Remember(const std::string& method, Json message);
    void OnAccountMessage(int function);
    void OfferOtherAccount();
    void Login();
    void Logout();

    std::string secret_;
    std::deque<std::pair<std::string, Json>> heard_;
};
