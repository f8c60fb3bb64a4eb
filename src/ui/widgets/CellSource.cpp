/*
 * Lends out copies of a template and takes them back. Get fills the store when it is empty, and
 * Return puts a copy at its end, where the next Get finds it first.
 */
#include "ui/widgets/CellSource.h"

#include "content/AssetManager.h"
#include "core/OvrenDebug.h"
#include "ui/widgets/BaseItemData.h"

Handle<SceneObject> CellSource::Get(const Handle<SceneObject>& parent) {
    if (!store_) {
        store_ = SceneObject::Create("Free cells", parent->Parent());
        store_->SetActive(false);
    }
    if (store_->Children().empty()) {
        const auto cell = AssetManager::Instance()->LoadPrefab(templateName_);
        if (!cell) {
            OvrenDebug::LogError("there is no template for cells " + templateName_);
            return nullptr;
        }
        for (int i = 0; i < std::max(size_, 1); ++i) cell->Instantiate(store_);
        // With size 5, the first call creates five copies and leaves four; later shortages add one
        // at a time.
        size_ = 1;
    }
    const Handle<SceneObject> cell = store_->Children().back();
    cell->SetParent(parent);
    cell->SetActive(true);
    return cell;
}

void CellSource::Return(const Handle<SceneObject>& cell) {
    // Without a store there is nowhere to keep the copy.
    if (!store_) return cell->DestroyNow();
    if (cell->Parent() == store_) return;
    if (const auto data = cell->GetComponent<BaseItemData>()) data->ScrollCellReturn();
    cell->SetActive(false);
    cell->SetParent(store_);
}
