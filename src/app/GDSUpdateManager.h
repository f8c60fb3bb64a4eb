#pragma once
#include "app/TextUpdate.h"

// A table that the server offers.
using GDSEntity = OfferedText;

// Downloads the server's tables that differ from those on the device.
class GDSUpdateManager : public TextUpdate {
public:
    GDSUpdateManager();
    void InitData(const Json& gdsData, Action handle);

    // Returns the newest text of a table: the downloaded one, or else the game's own. Passed to SetTableSource.
    static std::optional<std::string> ReadTable(const std::string& name);

private:
    std::string OwnMd5(const std::string& fileName) const override;
    void OnFailed(const GDSEntity& table, bool isDamaged) override;
};
