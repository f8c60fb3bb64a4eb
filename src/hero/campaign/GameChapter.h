#pragma once
#include "ui/widgets/BaseItemData.h"

namespace engine {
class CanvasGroup;
class Image;
class Text;
}  // namespace engine

// A mission on the map of the campaign, before the husks that hold it or the player's flag: its name, and the stars
// that he has won. A tap tells more of it.
class GameChapter : public BaseItemData {
public:
    void ChangeData(int index, const Value& item) override;  // the mission's number
    void OnClick() override;
    int Eid() const { return eid; }

    // The player has come here from `before`, for the first time.
    void ActiveEffect(const Vector3& before);

private:
    BOUND(GameChapter)
    void Arrive();

    Handle<CanvasGroup> look;
    Handle<Text> partName;
    Handle<Image> icon;  // of those where nobody fights
    Handle<SceneObject> starsGo;
    std::vector<Handle<Image>> stars;
    Handle<SceneObject> plate, currentPlate;  // behind the name
    Handle<SceneObject> nowExpGo;             // points at the current mission
    int eid = 0;
};
