#pragma once
#include "ui/windows/BaseUI.h"

class Tiptip;
namespace engine {
class Text;
}

// Asks the king whether this player shall have the office. It stays until the board shows him there.
class OfficeConfirmUiInfo : public BaseUI {
public:
    static void OpenFor(int officeId, const std::string& name, int64_t uid);  // or tells that the office is taken

    void InitUIData(const Values& parameters) override;  // [office, name, uid]
    void Confirm();

private:
    BOUND(OfficeConfirmUiInfo)
    void UpdateOfficeState();

    Handle<Text> tipsText;
    std::vector<Handle<Tiptip>> bufEffect;
    int officeId = 0;
    int64_t playerId = 0;
};
