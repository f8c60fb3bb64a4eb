/*
 * Answers which combo a set of heroes forms or could still form. OpenFor picks the window, the
 * list or a notice, and passes the heroes on as ids, from which InitUIData finds the combos again.
 * Each row gets Close as its callback, so the list closes as soon as a hero was added from it.
 */
#include "hero/roster/combos/HeroComboTips.h"

#include "city/bag/ShowItemTipsEntity.h"
#include "content/AssetManager.h"
#include "core/AudioManager.h"
#include "gds/HeroCombo.h"
#include "hero/roster/HeroModel.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

BIND(HeroComboTipsItem, label_name, li_item)
BIND(HeroComboTips, bg, itemParent)

static constexpr float kHeroRow = 70, kAroundRows = 190, kPopTime = 0.2f;
static constexpr float kSmallest = 0.01f;  // scale of the opening list; with a scale of 0, it would lose its position

void HeroComboTipsItem::Init(const Ovren::GDS::HeroCombo& combo, HeroComboSource source, const Delegate<void()>& cb) {
    label_name->SetText(Word(combo.GetComboName()));
    ShowComboHeroes(li_item, combo.GetHeroList(), source, cb);
}

void HeroComboTips::OpenFor(const std::vector<int>& heros, HeroComboSource source, const UIRect& button, Holes holes) {
    if (HeroModel::GetHerosCombo(heros)) return void(UIManager::OpenMenuUI(UIName::UI_HeroCombo, {Value(heros)}));
    if (HeroModel::GetHerosPerhapsCombo(heros).empty()) return UIManager::ShowNoticeByLangueKey("UI.NoHeroCombo");
    const auto place = ShowItemTipsEntity::At(button, {});
    place->ShowType = ShowType::NoItemIcon;
    place->clickEvent = std::move(holes);
    UIManager::OpenMenuUI(UIName::UI_HeroCombo_tips, {place, heros, source});
}

void HeroComboTips::InitUIData(const Values& parameters) {
    const auto place = parameters[0].As<Ref<ShowItemTipsEntity>>();
    const auto combos = HeroModel::GetHerosPerhapsCombo(parameters[1].As<std::vector<int>>());
    const auto source = parameters[2].As<HeroComboSource>();
    clickEvent = place->clickEvent;
    AudioManager::PlaySfx(AudioManager::TipsOpenSound);
    const auto row = AssetManager::Instance()->LoadPrefab("HeroCombo_Tips_cell");
    for (const auto& combo : combos)
        row->Instantiate(itemParent)
            ->GetComponent<HeroComboTipsItem>()
            ->Init(*combo, source, {this, &HeroComboTips::Close});
    // Only a single combo sets the height: with three heroes, it is 3 * 70 + 190 = 400. Longer
    // lists keep the height of the template.
    if (combos.size() == 1) bg->SetHeight(static_cast<float>(combos[0]->GetHeroList().size()) * kHeroRow + kAroundRows);
    PointAt(place->position, place->sizeDelta, /*isBeside=*/true);

    SceneObject& panel = bg->Owner();
    // Reads the final position as the target before SetPosition below moves the panel to the
    // button. With the two calls swapped, the panel would stay at the button instead of growing
    // out of it.
    Tweener::MoveLocal(&panel, panel.LocalPosition(), kPopTime).SetEase(Ease::OutQuart);
    Tweener::Scale(&panel, 1, kPopTime).SetEase(Ease::OutQuart);
    panel.SetPosition(place->position);
    panel.SetLocalScale(Vector3(kSmallest));
}

void HeroComboTips::OnPointerUp(const PointerEvent& event) {
    const auto point = bg->ScreenToLocal(event.position);
    // A release within the panel keeps it open, and so does one that ClickThrough accepts. A point
    // that can't be converted counts as outside.
    if (!(point && bg->LocalRect().Contains(*point)) && !ClickThrough(event.position)) Close();
}

void HeroComboTips::Close() {
    AudioManager::PlaySfx(AudioManager::TipsCloseSound);
    CloseImmediate(false);
}
