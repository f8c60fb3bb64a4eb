/*
 * Chooses the reaction to a content error: ignore it, announce a repair, or stop the orders and
 * ask the player, whose answer leads to TryAgain.
 */
#include "content/AppResource.h"

#include "content/AppAssetManager.h"
#include "content/AppResourceManager.h"
#include "content/LoadingErrorPanel.h"
#include "core/OvrenEventManager.h"

static void TryAgain(AppAssetManager& content) {
    const bool isWorthIt = content.HasGrown() || !AppResource::onStuck;
    isWorthIt ? content.RetryOrder() : AppResource::onStuck();
}

void AppResource::OpenErrorDialog(ErrorType type, const std::string& /*path*/) {
    if (LoadingErrorPanel::IsActive() || type == ErrorType::None || type == ErrorType::Abort) return;
    if (type == ErrorType::RePair) return OvrenEventManager::SendMessage(EventName::RepairBundle);
    const Handle<AppAssetManager> content = AppResourceManager::AssetManager();
    if (content) content->CancelOrder();
    // The handle is tested again on the press, since the manager may be gone by then.
    LoadingErrorPanel::OpenOneButton(type, [content] {
        if (content) TryAgain(*content);
    });
}
