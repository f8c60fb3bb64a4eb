#pragma once
#include "core/Singleton.h"

// Opens the windows that appear by themselves when the player comes to the city, one after the other.
class AutomaticPopupManager : public Singleton<AutomaticPopupManager> {
public:
    // The lowest layer opens first. Each skin activity has its own layer: SkinActivity plus its id.
    enum class PopupLayer : int32_t { Notice = 0, DailySign = 1, DamageGift = 2, MonthCard = 3, SkinActivity = 4 };

    void AddPopup(PopupLayer layer, std::string_view uiName) { AddPopup(static_cast<int>(layer), uiName); }
    void AddPopup(int layer, std::string_view uiName) { popupLayers.try_emplace(layer, uiName); }
    void RemovePopup(int layer) { popupLayers.erase(layer); }
    // To be called when the player has opened this window: it needn't open by itself any more.
    void NoteSeen(std::string_view uiName) {
        std::erase_if(popupLayers, [&](const auto& waiting) { return waiting.second == uiName; });
    }
    void ShowPopup();  // opens the first waiting window

private:
    BOUND(AutomaticPopupManager)
    // Waiting windows, one for each layer. A later one for the same layer is ignored.
    std::map<int, std::string> popupLayers;
};
