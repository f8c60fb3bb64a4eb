#pragma once
#include "core/Singleton.h"

namespace Msg {
struct KickPlayer;
}  // namespace Msg

// Makes the game ready for a player who is about to log in.
class LoadingManager : public Singleton<LoadingManager> {
public:
    void Init();

private:
    BOUND(LoadingManager)
    static void RegisterServices();
    void KickByServer(const Msg::KickPlayer& kick);
};
