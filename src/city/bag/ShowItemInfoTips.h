#pragma once
#include "city/bag/TipsBubble.h"

// The tip that explains items or soldiers beside the tapped element:
//
//     ShowItemInfoTips::Show(ShowItemTipsEntity::At(*box->Rect(), contents));
class ShowItemInfoTips : public TipsBubble {
public:
    static void Show(const Ref<ShowItemTipsEntity>& request);

private:
    BOUND(ShowItemInfoTips)
    void ShowRows(const ShowItemTipsEntity& request) override;
    void ShowTitle(const ShowItemTipsEntity& request);
    Handle<SceneObject> Row(const std::string& templateName, size_t index);

    Handle<Text> title;
    Handle<SceneObject> itemParent;
    // The rows created so far, by the name of their XML file; they are reused for new content.
    std::map<std::string, std::vector<Handle<SceneObject>>> rows_;
};
