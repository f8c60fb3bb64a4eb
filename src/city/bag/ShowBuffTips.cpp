#include "city/bag/ShowBuffTips.h"

#include "city/bag/BuffDescTips.h"
#include "city/bag/BuffModel.h"
#include "content/AssetManager.h"
#include "net/ModelManager.h"

BIND(ShowBuffTips, bg, itemParent)

namespace {
// In a longer list half of the next row is visible, which shows that the list can be scrolled.
constexpr float kMaxRowsInView = 3.5f;
constexpr float kMargins = 60;  // above and below the rows, in canvas units
}  // namespace

void ShowBuffTips::ShowRows(const ShowItemTipsEntity&) {
    const auto running = Model<BuffModel>()->GetAllOpenBuff();
    while (rows_.size() < running.size()) {
        const auto row = AssetManager::Instance()->LoadPrefab("HaveBuff_cell")->Instantiate(itemParent);
        rows_.push_back(row->GetComponent<BuffDescTips>());
    }
    for (size_t i = 0; i < rows_.size(); ++i) {
        rows_[i]->Owner().SetActive(i < running.size());
        if (i < running.size()) rows_[i]->Init(running[i]);
    }
    const float rowHeight = rows_.empty() ? 0 : rows_.front()->Owner().Rect()->Height();
    bg->SetHeight(std::min(static_cast<float>(running.size()), kMaxRowsInView) * rowHeight + kMargins);
}
