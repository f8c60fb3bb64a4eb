#pragma once
#include "ui/widgets/BaseItemData.h"

class UIMaskManager;
struct GachaResultInfo;
namespace engine {
class Animator;
class SpriteRenderer;
}  // namespace engine

// A cell that shows a result of a recruitment with at most five results. In the scene, it shows the hero's model or the
// item's picture in the light of its quality. On the screen above the scene, it shows the number and receives the tap.
class GachaResultItem : public BaseItemData {
public:
    void ChangeData(int index, const Value& item) override;  // `item`: a Ref<GachaResultInfo>
    void InitData(const Ref<GachaResultInfo>& info, bool IsShowEffect);
    void Init3DData(const GachaResultInfo& info);  // in the scene, shows only the item's picture and name
    void SetMask(Handle<UIMaskManager> mask);
    void ShowInfo();  // shows the tip of the result if it is an item
    const Ref<GachaResultInfo>& GetGachaResultInfo() const { return infoResultInfo; }

private:
    BOUND(GachaResultItem)
    void ShowHero(bool IsShowEffect);
    void ShowItem(bool IsShowEffect);
    void Celebrate(int quality, std::string_view sound);
    void ShowEffect();
    void SetTipsBag(bool isShow);
    void ResetAnimator();
    Handle<SceneObject> Spawn(const std::string& name, const char* folder);

    Handle<Text> itemName, itemCount, resourceCount;
    Handle<Text> rarity;  // in the scene: the hero's rarity
    Handle<Image> itemIcon, qualityIcon;
    Handle<SceneObject> tipsBg;
    Handle<SpriteRenderer> SpritIcon;

    Ref<GachaResultInfo> infoResultInfo;
    // The hero's model; the light from the sky; the glow of the platform.
    Handle<SceneObject> modelGo, effectObj, effectQuilty;
    Handle<Animator> animator;
    std::string effectName;
    Handle<UIMaskManager> maskManager;
};
