#pragma once

class Tiptip;
class TitanEquipmentCell;
struct TitanEquipmentData;

// A widget that shows an item that is needed to renew effects, with the needed and the available number.
class TitanMaterialCell : public Component {
public:
    void InitItem(int id, int needCount);
    void UpdateCount();

    int ItemId = 0, NeedCount = 0;
    bool IsEnough = false;

private:
    BOUND(TitanMaterialCell)
    Handle<Image> icoImage;
    Handle<Text> countText;
};

// The details of a piece of titan equipment, with buttons for everything that can be done with it.
class TitanEquipmentDetail : public Component {
public:
    void Init(const Handle<TitanEquipmentCell>& cell);
    void OnEquip();
    void OnRefresh();
    void OnDecompose();
    void OnCreate() override;

private:
    BOUND(TitanEquipmentDetail)
    void OnUpdateTitanEquip();
    void UpdateEquipBtn();
    void UpdateAttr();
    void UpdateMaterial();
    bool HasMaterials() const;

    Handle<TitanEquipmentCell> equipment;
    Handle<Text> nameText, qualityText, equipText;
    Handle<Button> decomposeBtn, refreshBtn, equipBtn;
    std::vector<Handle<Tiptip>> attrs;
    std::vector<Handle<TitanMaterialCell>> materialCells;
    Ref<TitanEquipmentData> piece_;
};
