#include "hero/campaign/ExpeditionUIChapterMap.h"

#include "core/OvrenUtils.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/RawImage.h"
#include "hero/campaign/ChapterPicture.h"
#include "hero/campaign/GameChapter.h"
#include "net/ModelManager.h"

BIND(ExpeditionUIChapterMap, MaskManager, chapter, land, detail, Chaptes)

void ExpeditionUIChapterMap::Init(int needShowDetial) {
    _needShowDetial = needShowDetial;
    const UIRect& rect = *Owner().Rect();
    const ChapterPicture picture = DrawChapter(chapter, needShowDetial, rect.Size() * rect.GetCanvas()->ScaleFactor());
    land->SetTexture(picture.texture);
    land->Owner().SetActive(true);

    MaskManager->ClearAllClickArea();
    auto mission = picture.missions.begin();
    for (Handle<GameChapter> before; const auto& node : Chaptes) {
        node->Owner().SetActive(false);
        if (mission == picture.missions.end()) continue;
        const auto& [id, place] = *mission++;
        node->chapterId = chapter;
        node->partId = id - OvrenUtils::GetExpeditionIdForChapter(chapter, 0);
        node->Owner().Rect()->SetAnchoredPosition((place - 0.5f) * rect.Size());
        node->handlerItemData = {this, [this, node](Handle<BaseItemData>) { ClickChapterPart(*node); }};
        node->ComeFrom(before && !IsRematch(id) ? *before : *node);
        node->SetItem(0, {});
        MaskManager->AddClickArea(node->Owner().Rect());
        before = node;
    }
}

Handle<GameChapter> ExpeditionUIChapterMap::GetGameChapter(int missionId) const {
    // All rematches of a chapter have the same place.
    const auto isThere = [=](const auto& node) {
        return node->Owner().IsActive() &&
               (node->Eid() == missionId || (IsRematch(missionId) && IsRematch(node->Eid())));
    };
    const auto found = std::ranges::find_if(Chaptes, isThere);
    return found == Chaptes.end() ? nullptr : *found;
}

void ExpeditionUIChapterMap::ShowTips() {
    if (_needShowDetial > Model<ChapterModel>()->GetCurrentExpeditionId()) return;
    if (const auto node = GetGameChapter(std::exchange(_needShowDetial, -1))) ClickChapterPart(*node);
}

void ExpeditionUIChapterMap::ClickChapterPart(GameChapter& node) const {
    node.OnClickChapterLevel(MaskManager->GetClickEvent());
}

void ExpeditionUIChapterMap::SetLockedStutas(GameChapter& node, const Ref<Material>& iconMaterial,
                                             const Ref<Material>& lineMaterial) {
    node.SetMaterial(iconMaterial, lineMaterial);
}

void ExpeditionUIChapterMap::HideDetail() {
    if (detail) detail->SetActive(false);
}

void ExpeditionUIChapterMap::ShowDetail() {
    static constexpr float kFadeTime = 3;
    if (!detail) return;
    detail->SetActive(true);
    const auto group = detail->GetOrAddComponent<CanvasGroup>();
    group->SetAlpha(0);
    Tweener::Fade(group, 1, kFadeTime);
}
