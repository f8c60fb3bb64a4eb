#pragma once
#include "core/Singleton.h"

// Makes the game ready for a player who is about to log in.
class LoadingManager : public Singleton<LoadingManager> {
public:
    void Init();
    static void ReleaseHotFix();  // removes the patches from all functions of the game

    void OnFrame() override;
    void OnApplicationQuit() override;

private:
    BOUND(LoadingManager)
    static void RegisterServices();
};
