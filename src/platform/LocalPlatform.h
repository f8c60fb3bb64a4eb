#pragma once
#include <deque>
#include <string>

#include "engine/Engine.h"
#include "engine/data/Json.h"

// Takes the place of the app's native part on a computer, where there is no platform to log in to. It has accounts of
// its own, which nobody has to make or to remember: the player's usual one, and a second one when he wants to change.
// What the game tells the other libraries goes into a file on the device, and no further.
class LocalPlatform : public Module {
public:
    static void StandIn();  // does nothing where there is a native part
    static LocalPlatform& Current() { return Engine::Get<LocalPlatform>(); }

    static std::string JournalFile();
    std::vector<Json> Heard(std::string_view method) const;  // its latest messages, the oldest first
    static void Answer(const Json& message);                 // says it to the game, as the platform would
    std::pair<std::string, std::string> Account();           // whom it logs in: his name and his token
    int loginsToCancel = 0;                                  // so often the player turns the login down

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
