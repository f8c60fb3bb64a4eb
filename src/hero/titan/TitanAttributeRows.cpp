/*
 * Fills a list of names and values, reusing the rows that earlier calls have left under `parent`.
 */
#include "hero/titan/TitanAttributeRows.h"

#include "content/AssetManager.h"
#include "core/OvrenUtils.h"
#include "ui/tips/Tiptip.h"
#include "ui/widgets/CellName.h"

void ShowTitanAttributes(const Handle<SceneObject>& parent, const std::vector<TipTipString>& lines) {
    for (size_t made = parent->Children().size(); made < lines.size(); ++made)
        AssetManager::Instance()->LoadPrefab(CellName::TitanAttr_cell)->Instantiate(parent);
    // With 5 rows and 3 lines, rows 0 to 2 are filled and rows 3 and 4 are hidden, ready for a
    // longer list later.
    for (size_t i = 0; i < parent->Children().size(); ++i) {
        SceneObject* row = parent->Children()[i];
        row->SetActive(i < lines.size());
        if (const auto texts = row->GetComponent<Tiptip>(); texts && i < lines.size())
            texts->SetValue(lines[i].first, OvrenUtils::GetStrForNumber(lines[i].second));
    }
    Layout::Rebuild(*parent);
}
