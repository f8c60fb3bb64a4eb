#pragma once
#include "alliance/members/AllianceModel.h"
#include "ui/windows/BaseUI.h"

namespace engine {
class Text;
class Toggle;
}  // namespace engine

// Gives a member of the alliance another rank, below the player's own.
class AllianceJobChangeUi : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;  // [Ref<Msg::AlliancePlayerInfo>]
    void SureToChangeJob();

private:
    BOUND(AllianceJobChangeUi)
    bool CanGive(int position) const;
    void SetThePosition(int position);

    Handle<Text> NameText;
    std::vector<Handle<Toggle>> JobToggles;  // by rank, from 0
    std::vector<Handle<Text>> JobTexts;      // on them
    AllianceModel::Member info;
    int currentPos = 0;
};
