#pragma once
#include "ui/windows/BaseUI.h"

class GameChapter;
class UIMaskManager;
namespace engine {
class ScrollView;
}  // namespace engine

// The earlier window with the map of the campaign; the game opens ExpeditionUI_newC instead. All missions are on one
// strip, in front of layers that move at different speeds. Only the XML template "Expedition" still uses this class.
class ExpeditionUI : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;  // `parameters`: [id of the mission to be opened], or nothing
    void ClickChapterPart(GameChapter& node);
    void OpenAddOLDetail();
    void ScrollViewChanged();
    static void SetLockedStutas(GameChapter& node, const Ref<Material>& iconMaterial,
                                const Ref<Material>& lineMaterial);

private:
    BOUND(ExpeditionUI)
    float GetChapterOffset(int chapterId) const;
    void SelectChapter(float value);

    std::vector<Handle<GameChapter>> chaptes;
    std::vector<Handle<SceneObject>> goArray;
    std::vector<float> speeds;
    Handle<UIMaskManager> maskManager;
    Handle<ScrollView> scrollRect;
};
