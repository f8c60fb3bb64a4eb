#include "city/bag/ShowBuffTips.h"

#include "city/bag/BuffDescTips.h"
#include "city/bag/BuffModel.h"
#include "content/AssetManager.h"
#include "engine/canvas/UIRect.h"
#include "engine/content/Template.h"
#include "net/ModelManager.h"

BIND(ShowBuffTips, bg, itemParent)

namespace {
constexpr size_t kMaxBuffsInView = 3;
constexpr float kBuffRow = 100, kBuffMargins = 60;
// Height of a tip with more than kMaxBuffsInView rows, in canvas units. Half of the next row is visible, which shows
// that the list can be scrolled.
constexpr float kScrollingHeight = 410;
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
    bg->SetHeight(running.size() > kMaxBuffsInView ? kScrollingHeight
                                                   : static_cast<float>(running.size()) * kBuffRow + kBuffMargins);
}
