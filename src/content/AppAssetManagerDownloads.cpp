/*
 * Queues downloads, advances them frame by frame and works out their common progress. A requested
 * address becomes an order at the end of the queue, and UpdateOrders later sends it. Callbacks may
 * change the queue while orders are updated or aborted, so those loops run over a copy or over a
 * list taken out of the member. The count of finished orders must be reset whenever the queue is
 * emptied.
 */
#include "content/AppAssetDownload.h"
#include "content/AppAssetManager.h"
#include "content/AppDownloadProgress.h"
#include "core/OvrenDebug.h"

Ref<ContentRequest> AppAssetManager::Download(std::string_view path, std::string_view tag, Finished finished) {
    const auto asset = getAsset(path);
    // For an unknown key `finished` is dropped without being called, so the caller has to check
    // the result.
    if (!asset) return nullptr;
    if (const auto bundle = Cast<AppAssetBundle>(asset))
        return m_bundleManager.Download(tag, *bundle, std::move(finished));
    return asset->Download(tag, std::move(finished));
}

Ref<ContentRequest> AppAssetManager::DownloadUrl(const std::string& url, const std::string& pathStorage,
                                                 std::string_view tag, Finished finished) {
    return OrderUrl(url, pathStorage, tag, false, std::move(finished));
}
Ref<ContentRequest> AppAssetManager::DownloadUrlNoUI(const std::string& url, const std::string& pathStorage,
                                                     std::string_view tag, Finished finished) {
    return OrderUrl(url, pathStorage, tag, true, std::move(finished));
}

Ref<ContentRequest> AppAssetManager::OrderUrl(const std::string& url, const std::string& pathStorage,
                                              std::string_view tag, bool isNoUI, Finished finished) {
    OvrenDebug::Log("downloadUrl:" + url);
    // Each call makes its own order, even if the same address is already queued.
    const auto order = MakeRef<AppAssetDownload>(url, pathStorage, isNoUI);
    AddOrder(order);
    return order->Add(tag, std::move(finished));
}

// ---- The queue ----

// Updates the running orders. Sends at most one new order in each frame, and none if another order has just ended.
void AppAssetManager::UpdateOrders() {
    if (m_orders.empty()) return;
    const auto isDone = [](const auto& order) { return order->IsDone(); };
    for (const auto& order : std::vector(m_orders))
        if (order->IsSend()) order->Update();

    const auto done = std::ranges::count_if(m_orders, isDone);
    // Compares with the count of the previous frame and stores the new one. If it rises from 1 to
    // 2, this frame sends nothing; the next finds 2 again and sends. Running orders don't hold
    // back waiting ones, so several can run at once.
    if (done == std::exchange(m_doneOrders, done)) {
        const auto next =
            std::ranges::find_if(m_orders, [](const auto& order) { return !order->IsDone() && !order->IsSend(); });
        // The extra reference keeps the order alive during Send, even if a callback removes it
        // from the queue.
        if (next != m_orders.end()) Ref<AppAssetOrder>(*next)->Send();
    }
    // Also holds for a queue that a callback has emptied, so the counters are reset then, too.
    if (std::ranges::all_of(m_orders, isDone)) {
        m_orders.clear();
        m_doneOrders = 0;
        m_sizeBefore = 0;
    }
    // Taken after the clearing: an empty queue has a uiCount of 0, which turns the display off.
    const AppAssetOrder::Info info = GetOrderInfo();
    info.uiCount > 0 ? AppDownloadProgress::SetProgress(info) : AppDownloadProgress::Off();
}

AppAssetOrder::Info AppAssetManager::GetOrderInfo() const {
    AppAssetOrder::Info info;
    // An empty queue must stop here, because the code below divides by the count and reads the
    // last order.
    if (m_orders.empty()) return info;
    info.totalCount = static_cast<int>(m_orders.size());
    const AppAssetOrder* current = nullptr;
    for (const auto& order : m_orders) {
        if (order->IsDone()) ++info.finishCount;
        // Only unfinished orders that the player may see count here, but the totals below include
        // the hidden ones as well.
        if (!order->IsDone() && !order->IsNoUI()) ++info.uiCount;
        if (!order->IsDone() && !current) current = order.Get();
        // Two orders at 1.0 and 0.5 without known sizes give 0.75 in the end. With known sizes
        // this sum is discarded: 30 of 120 bytes give 0.25.
        info.totalProgress += order->Progress();
        info.totalSize += order->Size();
        info.totalSizeMax += order->SizeMax();
    }
    // If no manifest lists the files, their sizes are unknown. The total progress is then the average of the orders'
    // progress.
    info.totalProgress = info.totalSizeMax == 0
                             ? info.totalProgress / static_cast<float>(info.totalCount)
                             : static_cast<float>(info.totalSize) / static_cast<float>(info.totalSizeMax);
    // Once all orders are done, the last one stands for the current one.
    if (!current) current = m_orders.back().Get();
    info.nowProgress = current->Progress();
    info.nowSize = current->Size();
    info.nowSizeMax = current->SizeMax();
    return info;
}

bool AppAssetManager::HasGrown() {
    const uint64_t size = GetOrderInfo().totalSize;
    // The stored size is replaced even if the total has shrunk: totals of 100, 80 and 90 give
    // true, false and true.
    return size > std::exchange(m_sizeBefore, size);
}

// FreezeOrder, CancelOrder, RetryOrder and AbortNoUIAll go through a copy of the queue, because an order's callback may
// change the queue.
void AppAssetManager::FreezeOrder() {
    for (const auto& order : std::vector(m_orders)) order->Freeze();
}
void AppAssetManager::CancelOrder() {
    for (const auto& order : std::vector(m_orders)) order->Cancel();
}
void AppAssetManager::RetryOrder() {
    for (const auto& order : std::vector(m_orders)) order->Retry();
}
void AppAssetManager::AbortNoUIAll() {
    for (const auto& order : std::vector(m_orders))
        if (order->IsNoUI()) order->Abort();
}
void AppAssetManager::AbortAll() {
    m_bundleManager.AbortAll();
    // The queue is emptied before the first abort, so orders that a callback adds land in the new
    // queue and aren't aborted here.
    for (const auto& order : std::exchange(m_orders, {})) order->Abort();
    m_doneOrders = 0;
}
