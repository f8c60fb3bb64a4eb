#pragma once
#include "city/tech/TechModel.h"
#include "ui/widgets/BaseItemData.h"

namespace engine {
class Image;
class Text;
}  // namespace engine

// A technology with its group, its level, and what it is good for. What its template has no place for is left out.
class TechRecommendInfo : public BaseItemData {
public:
    void ChangeData(int index, const Value& item) override;  // TechModel::Tech
    TechModel::Tech GetTech() const { return tech; }

private:
    BOUND(TechRecommendInfo)
    Handle<Image> Icon;
    Handle<Text> TechGroupNameText, NameText, DescText, TechLevelText;
    TechModel::Tech tech;
};
