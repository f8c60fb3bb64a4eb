#pragma once
#include "alliance/members/AllianceModel.h"
#include "ui/widgets/BaseItemData.h"
#include "ui/windows/BaseUI.h"

class LoopScrollRect;

// The window in which officers order goods for the alliance's shop. A button opens the list of past orders.
class AllianceShopSupplement : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;
    void OnResume() override;
    void OpenSupplementItem();  // opens the list of past orders

private:
    BOUND(AllianceShopSupplement)
    void Refresh();
    void CloseDisplayInterface() { CloseImmediate(true); }
    void GetAllianceShopInfo(const std::map<int, int>& stock);

    Handle<Text> AllianceScore;
    Handle<LoopScrollRect> LoopScroll;
};

// The window that lists the past orders by the alliance's officers.
class AllianceShopSupplementRecord : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;

private:
    BOUND(AllianceShopSupplementRecord)
    void GetSupplementRecord(const std::vector<AllianceModel::Order>& orders);

    Handle<LoopScrollRect> LoopScroll;
    Handle<SceneObject> noOrders;
};

// A cell that shows a past order: the officer, the goods and the time.
class AllianceItemShopRecordCell : public BaseItemData {
public:
    void ChangeData(int index, const Value& item) override;  // shows `item`, an AllianceModel::Order

private:
    BOUND(AllianceItemShopRecordCell)
    Handle<Text> Desc, TimeDesc;
};
