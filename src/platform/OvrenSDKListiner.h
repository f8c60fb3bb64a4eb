#pragma once
#include <string>

namespace engine {
class Json;
}

// Hears what the native part of the app has to say. It is called by the name of its object, which stays for the whole
// run.
class OvrenSDKListiner : public Component {
public:
    static constexpr const char* kObject = "OvrenSDKListiner";

    void AndroidMsg(std::string json);

private:
    BOUND(OvrenSDKListiner)
    void LoginFinished(const engine::Json& message);
    void LoginCancel(const engine::Json& message);
    void LogoutFinished(const engine::Json& message);
    Routine ReLogin();

    int relogin_ = 0;  // the routine
};
