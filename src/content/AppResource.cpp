#include "content/AppResource.h"

#include "content/AppAssetManager.h"
#include "content/AppResourceManager.h"
#include "content/LoadingErrorPanel.h"
#include "core/OvrenEventManager.h"

void AppResource::OpenErrorDialog(ErrorType type, const std::string& /*path*/) {
    if (LoadingErrorPanel::IsActive() || type == ErrorType::None || type == ErrorType::Abort) return;
    if (type == ErrorType::RePair) return OvrenEventManager::SendMessage(EventName::RepairBundle);
    const Handle<AppAssetManager> content = AppResourceManager::AssetManager();
    if (type == ErrorType::Hash) {
        if (content) content->FreezeOrder();
        return LoadingErrorPanel::OpenOneButton(type, nullptr);
    }
    if (content) content->CancelOrder();
    LoadingErrorPanel::OpenOneButton(type, {content, &AppAssetManager::RetryOrder});
}
