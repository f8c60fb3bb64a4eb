#include "hero/campaign/ExpeditionUIChapterMap.h"

#include "core/OvrenUtils.h"
#include "core/PlayerPreferenceData.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/RawImage.h"
#include "engine/canvas/UIRect.h"
#include "engine/render/Texture.h"
#include "engine/text/Text.h"
#include "hero/campaign/ChapterModel.h"
#include "hero/campaign/ChapterPicture.h"
#include "hero/campaign/GameChapter.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIMaskManager.h"

BIND(ExpeditionUIChapterMap, land, ChapterName, starCount, Chaptes)

void ExpeditionUIChapterMap::Init(int chapter) {
    chapter_ = chapter;
    const UIRect& rect = *Owner().Rect();
    const ChapterPicture picture = DrawChapter(chapter, rect.Size() * rect.GetCanvas()->ScaleFactor());
    land->SetTexture(picture.texture);
    ChapterName->SetText(LocalizationMgr::GetTextForKey(fmt::format("Chapter{}Name", chapter)));

    // While a mission is shown beside the map, the others can still be tapped.
    const auto mask = GetComponent<UIMaskManager>();
    auto mission = picture.missions.begin();
    for (int index = 0; const auto& node : Chaptes) {
        node->Owner().SetActive(mission != picture.missions.end());
        if (mission == picture.missions.end()) continue;
        UIRect& place = *node->Owner().Rect();
        place.SetAnchors(mission->second, mission->second);
        place.SetAnchoredPosition(Vector2(0));
        mask->AddClickArea(&place);
        node->ChangeData(index++, (mission++)->first);
    }
    CountStars();
}

void ExpeditionUIChapterMap::CountStars() {
    const auto chapters = Model<ChapterModel>();
    int won = 0, all = 0;
    for (const auto& [id, mission] : ExpeditionMissionManager::Instance()->GetAllDataDict()) {
        if (OvrenUtils::GetExpeditionChapterId(id) != chapter_) continue;
        if (MissionType(mission->GetType()) == MissionType::Exploration) continue;
        won += chapters->CountStars(id);
        all += ChapterModel::kGoals;
    }
    starCount->SetText(fmt::format("{}/{}", won, all));
}

Handle<GameChapter> ExpeditionUIChapterMap::GetGameChapter(int missionId) const {
    const auto found = std::ranges::find_if(
        Chaptes, [=](const auto& node) { return node->Owner().IsActive() && node->Eid() == missionId; });
    return found == Chaptes.end() ? nullptr : *found;
}

void ExpeditionUIChapterMap::ShowTips(int missionId) {
    if (const auto node = GetGameChapter(missionId)) node->OnClick();
}

void ExpeditionUIChapterMap::ShowNews() {
    const int current = Model<ChapterModel>()->GetCurrentExpeditionId();
    const auto node = GetGameChapter(current), before = GetGameChapter(current - 1);
    if (!node || !before || !PlayerPreferenceData::IsShowHeroArchaeologyEffect(current)) return;
    PlayerPreferenceData::SetShowHeroArchaeologyEffect(current);
    node->ActiveEffect(before->Owner().Position());
}
