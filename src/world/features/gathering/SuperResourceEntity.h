#pragma once
#include "world/map/entities/OvrenEntity.h"
#include "world/map/huds/BaseHUD.h"

// A great deposit, where the members of an alliance gather together.
class SuperResourceEntity : public OvrenEntity {
public:
    using OvrenEntity::OvrenEntity;

    void InitData(const Ref<Msg::WorldNodeData>& node) override;
    void ReLoadModel() override;
    void SetHUDInfo() override;
    void UpdateData(const Ref<Msg::WorldNodeData>& node, bool isUpdate) override;

private:
    void LoadModel();
    void SetBgEffectColor();
};

// The label of a great deposit: its name and level, and a bubble while a march gathers there.
class SuperResourceHUD : public BaseHUD {
public:
    void InitData(const Ref<Msg::WorldNodeData>& node) override;
    void UpdateData(const Ref<Msg::WorldNodeData>& node) override;
    bool UseConfigColor() const override { return state == kSelf; }
    void SetPlayerInfo(const std::string& name, int level);
    void SetFlag(std::string_view icon);

private:
    BOUND(SuperResourceHUD)
    enum Gatherer { kNobody = 0, kOthers = 1, kAllies = 2, kSelf = 3 };

    Handle<Image> flagImage;
    Handle<Text> nameText, levText;
    // Relation between the player and the gathering march, a value of Gatherer. It stays when the march has left.
    int state = kOthers;
};
