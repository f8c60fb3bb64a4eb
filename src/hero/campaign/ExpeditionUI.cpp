#include "hero/campaign/ExpeditionUI.h"

#include "core/OvrenUtils.h"
#include "engine/controls/ScrollView.h"
#include "hero/campaign/AddExpeditionEnergyInfoUI.h"
#include "hero/campaign/GameChapter.h"
#include "net/ModelManager.h"
#include "ui/windows/UIManager.h"

BIND(ExpeditionUI, chaptes, goArray, speeds, maskManager, scrollRect, OpenAddOLDetail, ScrollViewChanged)

void ExpeditionUI::InitUIData(const Values& parameters) {
    const int current = Model<ChapterModel>()->GetCurrentExpeditionId(), needShowDetial = parameters[0].Or(-1);
    SelectChapter(GetChapterOffset(OvrenUtils::GetExpeditionChapterId(current)));
    for (Handle<GameChapter> before; const auto& node : chaptes) {
        node->handlerItemData = {this, [this, node](Handle<BaseItemData>) { ClickChapterPart(*node); }};
        node->ComeFrom(before ? *before : *node);
        before = node;
        maskManager->AddClickArea(node->Owner().Rect());
        node->SetItem(node->Eid(), {});
    }
    const auto wanted = std::ranges::find(chaptes, needShowDetial, [](const auto& node) { return node->Eid(); });
    if (wanted == chaptes.end() || needShowDetial > current) return;
    SelectChapter(GetChapterOffset((*wanted)->chapterId));
    ClickChapterPart(**wanted);
}

void ExpeditionUI::ClickChapterPart(GameChapter& node) {
    Model<ChapterModel>()->BattleExpeditionId = node.Eid();
    UIManager::OpenMenuUI("ExpeditionCustomInfo_tips",
                          {node.Owner().Position(), node.Eid(), maskManager->GetClickEvent()});
}

void ExpeditionUI::OpenAddOLDetail() { AddExpeditionEnergyInfoUI::OpenForMissions(); }

void ExpeditionUI::SetLockedStutas(GameChapter& node, const Ref<Material>& iconMaterial,
                                   const Ref<Material>& lineMaterial) {
    node.lockGo->SetActive(false);
    node.SetMaterial(iconMaterial, lineMaterial);
    node.SetName();
}

float ExpeditionUI::GetChapterOffset(int chapterId) const {
    const auto first = std::ranges::find(chaptes, chapterId, [](const auto& node) { return node->chapterId; });
    return first == chaptes.end() ? 1
                                  : static_cast<float>(first - chaptes.begin()) / static_cast<float>(chaptes.size());
}

void ExpeditionUI::SelectChapter(float value) {
    scrollRect->SetPositionAlong(Axis::Horizontal, value);
    ScrollViewChanged();
}

void ExpeditionUI::ScrollViewChanged() {
    const float currentX = scrollRect->Content()->AnchoredPosition().x;
    for (size_t i = 0; i < std::min(goArray.size(), speeds.size()); ++i) {
        const Vector3 place = goArray[i]->LocalPosition();
        goArray[i]->SetLocalPosition({speeds[i] * currentX, place.y, place.z});
    }
}
