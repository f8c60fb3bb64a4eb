#pragma once

class GameChapter;
class UIMaskManager;
namespace engine {
class RawImage;
}  // namespace engine

// A chapter on the campaign map: the picture of its land, and the missions at their places.
class ExpeditionUIChapterMap : public Component {
public:
    // Draws the land and places the missions. `needShowDetial`: id of the mission that `ShowTips()` will open; -1 means
    // none.
    void Init(int needShowDetial);
    int Chapter() const { return chapter; }
    // Returns the mission; nothing if it isn't in this chapter.
    Handle<GameChapter> GetGameChapter(int missionId) const;
    void ShowTips();  // opens the mission that `Init()` has got, as a tap would; later calls do nothing
    void ClickChapterPart(GameChapter& node) const;
    static void SetLockedStutas(GameChapter& node, const Ref<Material>& iconMaterial,
                                const Ref<Material>& lineMaterial);

    // Hide and show the missions. The tutorial first shows the land without them.
    void HideDetail();
    void ShowDetail();

private:
    BOUND(ExpeditionUIChapterMap)
    Handle<UIMaskManager> MaskManager;  // keeps the other missions tappable while the details of one are open
    Handle<RawImage> land;
    Handle<SceneObject> detail;
    std::vector<Handle<GameChapter>> Chaptes;
    int chapter = 0;
    int _needShowDetial = -1;
};
