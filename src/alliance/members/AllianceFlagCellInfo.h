#pragma once
#include "ui/widgets/BaseItemDataCanSelect.h"

namespace engine {
class Image;
}

// A part of a flag by its number: the name of a picture, or a colour.
struct FlagChoice {
    int id = 0;
    std::string value;
};

// Something that a flag can be made of.
class AllianceFlagCellInfo : public BaseItemDataCanSelect {
public:
    void ChangeData(int index, const Value& item) override;  // a FlagChoice
    const FlagChoice& GetChoice() const { return choice_; }

private:
    BOUND(AllianceFlagCellInfo)
    Handle<Image> Icon;
    bool isColour_ = false;
    FlagChoice choice_;
};
