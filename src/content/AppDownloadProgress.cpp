/*
 * Keeps the numbers for the download display: the caller passes in the state of the orders, from
 * which the speed and the time without new data are worked out. Without an instance, SetProgress
 * and Off do nothing.
 */
#include "content/AppDownloadProgress.h"

#include "core/OvrenDebug.h"
#include "engine/device/Device.h"

BIND(AppDownloadProgress)

static constexpr float kSecTimeout = 10, kSecSpeedInterval = 0.5f;

void AppDownloadProgress::SetProgress(const AppAssetOrder::Info& info) {
    AppDownloadProgress* progress = Instance().Get();
    if (!progress) return;
    progress->IsDone = false;
    progress->CurOrderInfo = info;
    progress->UpdateSpeed(info.totalSize);
    progress->WatchForStall(info.totalSize);
}

void AppDownloadProgress::Off() {
    if (!Instance()) return;
    Instance()->IsDone = true;
}

void AppDownloadProgress::OnShort() { Device::Current().KeepScreenOn(true); }

void AppDownloadProgress::UpdateSpeed(uint64_t size) {
    const double now = Clock::RealTime();
    m_secSpeed += static_cast<float>(now - std::exchange(m_oldSec, now));
    if (m_secSpeed >= kSecSpeedInterval) {
        // m_oldSize stays as it is here, so bytes that came with this call are counted by the next
        // one.
        m_secSpeed = 0;
        m_totalSize = 0;
        return;
    }
    // A total that has shrunk adds nothing; the unsigned difference would wrap around.
    if (size > m_oldSize) m_totalSize += size - m_oldSize;
    m_oldSize = size;
}

void AppDownloadProgress::WatchForStall(uint64_t size) {
    m_secTimeout = size == std::exchange(m_timeoutSize, size) ? m_secTimeout + Clock::RealDeltaTime() : 0;
    if (m_secTimeout < kSecTimeout) return;
    // Starting again from zero puts ten more seconds before the next report.
    m_secTimeout = 0;
    OvrenDebug::LogWarning("Client TimeOut");
    AppResource::OpenErrorDialog(AppResource::ErrorType::TimeOut, "");
}
