#pragma once
#include "engine/motion/Tweener.h"
#include "hero/campaign/ChapterModel.h"
#include "ui/widgets/BaseItemData.h"
#include "ui/windows/UIMaskManager.h"

namespace engine {
class CanvasGroup;
class Graphic;
class Image;
class Material;
class Text;
}  // namespace engine

// A mission on the map of the campaign, before the husks that hold it or the player's flag: its name, and the stars
// that he has won. A tap tells more of it.
class GameChapter : public BaseItemData {
public:
    int chapterId = 0, partId = 0;
    int Eid() const;

    void ChangeData(int index, const Value& item) override;  // reads neither: it shows how its mission stands
    void OnClickChapterLevel(const UIMaskManager::OvrenUiClickEvent& clickEvent);
    void ComeFrom(GameChapter& before);  // draws the line between the two, once both stand where they belong

    void SetName();
    void SetMaterial(const Ref<Material>& iconMaterial, const Ref<Material>& lineMaterial);
    void ActiveEffect();  // the player has come here for the first time
    void ShowHeroArchaeology();

    Handle<SceneObject> lockGo;  // with the stars, where he has won

private:
    BOUND(GameChapter)
    ChapterModel::Mission GetMission() const;
    int GetType() const { return GetMission()->GetType(); }
    void InitState(bool isCurrent);
    void ShowReached(bool isReached);
    void ShowIcon(const char* sprite);
    void ShowCurrentFlag();
    void StopGrowing();
    void Arrive();

    Handle<CanvasGroup> look;
    Handle<Text> partName;
    Handle<Image> icon;  // of those that are no ordinary fights
    std::vector<Handle<SceneObject>> stars;
    Handle<SceneObject> plate, currentPlate;  // behind the name
    Handle<Graphic> beforeLine, afterLine;
    Handle<SceneObject> growingLine_;
    Tweener growing_;
    Handle<SceneObject> nowExpGo;  // points at the current mission
    bool isShowGray = false;       // he has not won here, and not gone past it
};
