#pragma once
#include "hero/recruit/GachaModel.h"
#include "ui/windows/BaseUI.h"

class DrawCardGroupItem;
class DrawCardResultItem;
namespace engine {
class RoundedPanel;
}

// Where heroes are called. Light comes down in the colour of the best that a call has brought, new heroes step forward
// one by one, and then all of it lies there.
class DrawCardGroupList : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;
    void OnResume() override;
    void OnClickIgnoreEffect();  // does not wait for the light
    void SureResult();           // back to the pools

private:
    BOUND(DrawCardGroupList)
    enum class View { Pools, Light, Results };
    void Show(View view);
    void ShowResult(const GachaModel::Results& results);
    void ShowNewHero();
    void CheckOtherHeroShow();
    void ShowMoreResults();

    std::vector<Handle<DrawCardGroupItem>> GroupItems;  // the pools
    Handle<SceneObject> DrawCardNode, lightGo, resultGo;
    std::vector<Handle<RoundedPanel>> beams;
    std::vector<Handle<DrawCardResultItem>> ResultItems;

    GachaModel::Results results_, newHeroes_;
    size_t HeroIndex = 0;  // the next of them
};
