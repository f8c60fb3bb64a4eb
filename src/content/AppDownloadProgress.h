#pragma once
#include "content/AppAssetOrder.h"
#include "core/Singleton.h"

// The progress of the downloads that are shown to the player. If no more data arrives for ten seconds, it reports an
// error.
class AppDownloadProgress : public Singleton<AppDownloadProgress> {
public:
    // Takes over the state of the downloads that are shown to the player, and updates their speed and timeout. Called
    // in each frame while they run.
    static void SetProgress(const AppAssetOrder::Info& info);
    static void Off();
    static void OnShort();  // keeps the screen on while the game is in the foreground

    std::optional<AppAssetOrder::Info> CurOrderInfo;
    bool IsDone = false;
    // Returns the download speed in bytes a second: twice what has arrived in the current half second. It is too low at
    // the beginning of each half second.
    uint32_t Speed() const { return static_cast<uint32_t>(m_totalSize * 2); }

private:
    BOUND(AppDownloadProgress)
    void UpdateSpeed(uint64_t size);
    void WatchForStall(uint64_t size);

    double m_oldSec = 0;
    float m_secSpeed = 0;  // seconds for which the bytes in m_totalSize have been counted
    uint64_t m_totalSize = 0, m_oldSize = 0;
    float m_secTimeout = 0;  // seconds since the last byte arrived
    uint64_t m_timeoutSize = 0;
};
