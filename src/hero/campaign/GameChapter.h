#pragma once
#include "hero/campaign/ChapterModel.h"
#include "ui/widgets/BaseItemData.h"
#include "ui/windows/UIMaskManager.h"

// A mission on the campaign map, with its name and the player's stars. A tap opens its details.
class GameChapter : public BaseItemData {
public:
    int chapterId = 0, partId = 0;
    int Eid() const;

    // Ignores its parameters and shows the mission's current state.
    void ChangeData(int index, const Value& item) override;
    void OnClickChapterLevel(const UIMaskManager::OvrenUiClickEvent& clickEvent);
    // Draws the line from `before` to this mission; call this when both have been placed.
    void ComeFrom(GameChapter& before);

    void SetName();
    void SetMaterial(const Ref<Material>& iconMaterial, const Ref<Material>& lineMaterial);
    void ActiveEffect();  // animates the line that leads to this mission, after the player has newly reached it
    void ShowHeroArchaeology();

    Handle<SceneObject> lockGo;  // the stars of a battle; hidden until the player has won it or reached a later mission

private:
    BOUND(GameChapter)
    ChapterModel::Mission GetMission() const;
    int GetType() const { return GetMission()->GetType(); }
    // Returns whether the map shows a gift here. It does so at missions that can be won once, but not at rematches.
    bool BringsGift() const { return GetType() == ExpeditionMissionType::Once && !IsRematch(Eid()); }
    bool HasBoss() const;
    void InitState(bool isCurrent);
    void ShowReached(bool isReached);
    void ShowIcon(const char* sprite);
    void ShowCurrentFlag();
    void StopGrowing();
    void Arrive();

    Handle<Text> partName;
    Handle<Image> icon;  // icon of a mission that isn't an ordinary battle
    std::vector<Handle<SceneObject>> stars;
    Handle<SceneObject> closed;               // a lock; shown until the player has reached the mission
    Handle<SceneObject> plate, currentPlate;  // the name with its background, and the background of the current mission
    Handle<Graphic> beforeLine, afterLine;
    Handle<SceneObject> growingLine_;
    Tweener growing_;
    Handle<SceneObject> nowExpGo;  // flag at the current mission; created when it is first needed
    bool isShowGray = false;       // whether the mission hasn't been won, and lies at or beyond the current one
};
