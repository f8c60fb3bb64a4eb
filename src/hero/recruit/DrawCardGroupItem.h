#pragma once
#include "hero/recruit/GachaModel.h"
#include "ui/windows/UISounds.h"

namespace engine {
class Button;
class Image;
class Text;
}  // namespace engine

// One of the pools: who may come, what a call costs, and when the next one is free.
class DrawCardGroupItem : public UISounds {
public:
    // `called` gets what a call brings.
    void Show(GachaModel::Pool pool, Delegate<void(const GachaModel::Results&)> called);
    void GachaNow();
    void GachaTimes();
    void ShowCardInfo();  // all that can come

private:
    BOUND(DrawCardGroupItem)
    void Refresh();
    void ShowCd();
    void ShowPrice(const GachaModel::Call& call, const Handle<Image>& picture, const Handle<Text>& text) const;
    void Gacha(const GachaModel::Call& call);
    void Send(const GachaModel::Call& call);

    std::vector<Handle<Image>> faces;
    Handle<Text> CdText, promise;
    Handle<Button> OneButton;
    Handle<SceneObject> MoreGroup;  // the button for several, with its price
    Handle<Image> OneCostImage, MoreCostImage;
    Handle<Text> OneCostText, MoreCostText, MoreDescText;

    GachaModel::Pool pool_ = GachaModel::Common;
    Delegate<void(const GachaModel::Results&)> called_;
};
