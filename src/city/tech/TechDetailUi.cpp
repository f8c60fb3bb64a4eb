/*
 * Lists the levels of a talent, an alliance technology or a laboratory technology, with the effect
 * of each. InitUIData finds out which kind it was given, shows its name, text and picture, and
 * passes its effect and current level to ShowLevels. One overload of ShowLevels turns a table of
 * values into a function, and the other builds the rows from such a function and hands them to the
 * list. The cells only display these finished rows and ask no model.
 */
#include "city/tech/TechDetailUi.h"

#include "alliance/members/AllianceModel.h"
#include "city/screen/EffectModel.h"
#include "city/tech/StrategyUpdateUi.h"
#include "city/tech/TechModel.h"
#include "content/AssetManager.h"
#include "gds/Effect.h"
#include "gds/LeagueTech.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/LoopScrollRect.h"

BIND(TechDetailCellInfo, TechLevelText, DescText, EffecText, LockedObj)
BIND(TechDetailUi, Icon, NameText, DescText, LoopScroll)

void TechDetailCellInfo::ChangeData(int, const Value& item) {
    const auto row = item.As<TechLevel>();
    TechLevelText->SetText(LocalizationMgr::GetTextForKey("UI.Level", {row.level}));
    DescText->SetText(row.effectName);
    EffecText->SetText(row.value);
    LockedObj->SetActive(row.isCurrent);
}

void TechDetailUi::InitUIData(const Values& parameters) {
    const auto icon = [](const std::string& name, const char* atlas) {
        return AssetManager::Instance()->LoadSpriteFromAtlas(name, atlas);
    };
    // The type of the parameter selects the source of the texts, the atlas and the current level.
    // Whatever is neither a talent nor an alliance technology is taken for a TechModel::Tech, so a
    // further kind needs its own branch before the last one.
    if (parameters[0].Is<TechModel::Talent>()) {
        const auto talent = parameters[0].As<TechModel::Talent>();
        Show(talent->GetPlayerTechName(), StrategyUpdateUi::TextOf(*talent, talent->GetPlayerTechDesc()),
             icon(talent->GetIcon(), AssetManager::Atlas_SkillIcon));
        ShowLevels(talent->GetEffectId(), talent->GetEffectValue(),
                   Model<TechModel>()->GetStrategyLevleById(talent->GetID()));
    } else if (parameters[0].Is<AllianceModel::Tech>()) {
        const auto tech = parameters[0].As<AllianceModel::Tech>();
        Show(tech->GetLeagueTechName(), Word(tech->GetLeagueTechDes()),
             icon(tech->GetIcon(), AssetManager::Atlas_Tech));
        const auto alliance = Model<AllianceModel>();
        // Alliance technologies have no list of values here: their number of levels comes from the
        // table, and the alliance's model gives the text for each level.
        ShowLevels(tech->GetEffectId(), tech->GetMaxLevel(), alliance->GetTechState(tech->GetID()).level,
                   [&](int level) { return alliance->GetTechEffect(tech, level); });
    } else {
        const auto tech = parameters[0].As<TechModel::Tech>();
        Show(tech->GetLibiaryTechName(), Word(tech->GetLibiaryTechDesc()),
             icon(tech->GetIcon(), AssetManager::Atlas_Tech));
        ShowLevels(tech->GetEffectId(), tech->GetEffectValue(),
                   Model<TechModel>()->GetCurrentTechLevelById(tech->GetID()));
    }
}

void TechDetailUi::Show(const std::string& name, const std::string& description, const Ref<Sprite>& icon) {
    NameText->SetText(LocalizationMgr::GetTextForKey(name));
    DescText->SetText(description);
    Icon->SetSprite(icon);
}

void TechDetailUi::ShowLevels(int effect, const std::vector<int32_t>& values, int current) {
    // `effect` is 0 for talents that bring an active skill. These have no levels to show.
    const int count = effect > 0 ? static_cast<int>(values.size()) : 0;
    // Levels count from 1 and values from 0, so level 1 reads values[0]. The function refers to
    // `values` and `effect` by reference, which is fine because the other overload calls it only
    // before it returns.
    ShowLevels(effect, count, current,
               [&](int level) { return Model<EffectModel>()->GetEffectValueForType(effect, values[level - 1]); });
}

void TechDetailUi::ShowLevels(int effect, int count, int current,
                              const std::function<std::string(int level)>& valueAt) {
    // Without a row for the effect, the name stays empty. With a `count` of 0, the loop adds
    // nothing and the list is filled with no rows, so `valueAt` isn't called.
    const auto row = EffectManager::Instance()->GetDataByID(effect);
    const std::string name = row ? LocalizationMgr::GetTextForKey(row->GetName()) : "";
    std::vector<TechLevel> levels;
    for (int level = 1; level <= count; ++level)
        levels.push_back(
            {.level = level, .effectName = name, .value = "+" + valueAt(level), .isCurrent = level == current});
    FillCells(LoopScroll, levels);
    // Rows count from 0, so current level 4 scrolls to row 3. At level 0 no row is marked as
    // current, and the list starts at the first one.
    LoopScroll->ScrollToShowIndex(std::max(0, current - 1));
}
