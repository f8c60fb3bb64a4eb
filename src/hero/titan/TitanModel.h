#pragma once
#include "city/bag/ItemInfoEntity.h"
#include "core/OvrenUtils.h"
#include "gds/TitanAppearance.h"
#include "gds/TitanEquipment.h"
#include "gds/TitanLevelUp.h"
#include "net/BaseModel.h"
#include "rules/HeroValues.h"
#include "ui/tips/Tiptip.h"

class TitanSkin;

enum class EquipmentType : int32_t { All = 0, LeftHand = 1, RightHand = 2, Armor = 3, NuclearPower = 4 };

// A piece of the titan's equipment that the player has.
struct TitanEquipmentData {
    bool IsNew = false;  // whether the piece has come since the player last closed the list of equipment
    Ref<Ovren::GDS::TitanEquipment> EquipData;
    Ref<Msg::TitanEquipData> EquipMsg;
};

// The data of EventName::QuickSelectEquipment: the indices of the levels and qualities whose toggles are on. If the
// lists are missing, the player no longer selects equipment for dismantling.
struct QuickSelect {
    std::optional<std::vector<int>> levIndex, typeIndex;
};

// The player's titan with level, energy, skins and equipment. All changes arrive as pushes; only dismantled pieces are
// already removed when the server agrees.
class TitanModel : public BaseModel {
public:
    static constexpr int TITANID = HeroValues::kTitan;
    using Level = Ref<Ovren::GDS::TitanLevelUp>;
    using Piece = Ref<TitanEquipmentData>;
    using Ids = std::vector<int64_t>;
    using Effects = OrderedMap<int32_t, int32_t>;
    using Lines = std::vector<TipTipString>;
    using Action = Delegate<void()>;

    // ---- Level and energy (TitanModel.cpp)

    const Ref<Msg::TitanInfo>& TitanData() const { return titanData; }  // nothing until the server has sent the titan
    bool TitanIsOpen() const { return titanData && titanData->level != 0; }
    static std::string HowToWake();  // returns a text for players whose titan still sleeps
    int GetTitanCurEnergy() const { return titanData ? titanData->energy : 0; }
    int MaxEnergy() const { return maxEnergy; }
    static int TitanEnergyRefreshTime();  // seconds in which the titan regains one point of energy
    int64_t GetTitanPower() const { return titanData ? titanData->power : 0; }
    // Table row of the titan's level plus `above`; nothing without a titan or beyond the table.
    Level GetLevelRow(int above = 0) const;
    static void ShowIcon(const Handle<Image>& image);    // shows any player's titan, without its plating
    void ShowOwnIcon(const Handle<Image>& image) const;  // shows the player's titan in the plating that it wears

    Effects GetTitanEquipAttr() const;                                     // effects of all worn equipment
    Effects GetTitanInfoAttr() const;                                      // effects of the equipment and of the level
    static Lines TitanAttr(const Level& levelUp, const Level& nextLevUp);  // attributes at one level and at the next
    static Lines TitanLevelUpAttr(const Level& levelUp, const Level& nextLevUp);  // gains between two levels
    Lines GetLevelLines() const;  // the titan's level and its attributes

    void OnLevelUp(int id, int count, Delegate<void()> answered = {});
    void OnLevelUp(const std::vector<ItemInfoEntity>& entities);

    // ---- Skins

    int GetCurTitanSkin() const {
        return CurTitanSkin == 0 || CurTitanSkin == kNoSkin ? TitanDefaultSkin() : CurTitanSkin;
    }
    int TitanDefaultSkin() const;
    Ref<Ovren::GDS::TitanAppearance> GetCurTitanSkinData() const;
    // Returns the skin that is being tried on, otherwise the worn one.
    Ref<Ovren::GDS::TitanAppearance> GetDisplayTitanSkinData() const;
    Ref<TitanSkin> GetTitanSkin(int id) const;
    int GetActiveTime(int id) const;
    void UpdateTitanSkins(int id);
    void UpdateAllTitanSkins();
    void OnChangeTitanSkin(int id);
    static void ShowModel();  // shows the titan behind the windows

    static constexpr int kNoSkin = -1;
    static int SkinOfItem(int item);  // returns the skin that the item activates, or kNoSkin
    int SetDisplayTitanSkinID = kNoSkin;
    std::map<int, Ref<TitanSkin>> TitanSkins;

    // ---- Equipment (TitanModelEquipment.cpp). Parts count from 1; 0 stands for all of them.

    static constexpr int kParts = static_cast<int>(EquipmentType::NuclearPower);
    Piece GetTitanEquipment(int64_t id) const;
    std::vector<Piece> GetEquipments(int type) const;
    void PutTitanEquipment(int64_t equipid);  // puts the piece on or takes it off
    void RefreshTitanEquipment(int64_t equipId);
    std::array<Piece, kParts + 1> titanPutEquipment;

    void DecompseTitanEquipment(const Ids& ids, bool onSingle);  // dismantles the pieces; asks first if one is precious
    bool CheckHightQuality(const Ids& ids) const;
    static void ShowDecompseEquipTips(Action confirm, Action cancel);
    void SureToDecomposeTitanEquipment(const Ids& ids);
    // Returns the items that the player gets for dismantling the pieces.
    std::vector<Ref<ItemInfoEntity>> GetResidue(const Ids& ids) const;

    void SetDecomposeChoose(int64_t id, bool IsChoose);
    bool GetDecomposeChoose(int64_t id) const { return std::ranges::count(decomposeChooseDic, id) > 0; }
    bool IsHasDecomposedChoose() const { return !decomposeChooseDic.empty(); }
    const Ids& GetChosen() const { return decomposeChooseDic; }
    void ClearAllSelect() { decomposeChooseDic.clear(); }
    void QuickSetDecompose(int type, const std::vector<int>& quality, const std::vector<int>& lev);
    static void EndChoosing();  // ends the equipment window's mode in which taps select pieces for dismantling
    bool ShowDecomposeChoose = false, NotComfirDecompose = false;

    bool IsEquipPartNew(int part) const { return newTitanEquip.at(part) != 0; }
    void ClearAllEquipPart() { newTitanEquip = {}; }
    void RemoveNewState(int64_t id);
    void RemoveAllNew();

    static std::string GetEquipType(int quality);
    static std::string GetEquipTypeColor(int quality);
    static std::string GetEquipAttrTypeColor(int quality, const std::string& pattern);
    static std::string GetEquipPart(int part);
    static std::string GetDefaultIcon(int part);

    void InitAddServerMsgHandler() override;

private:
    void InitTitanInfo(const Ref<Msg::TitanInfo>& info);
    void UpdateTitanInfo(const Msg::UpdateTitanData& news);
    void UpdateTitanEquip(const Msg::GetTitanEquip& news);
    void UpdatePower(const Msg::UpdateTitanPower& news);
    void UpdateEnergy(const Msg::UpdateTitanEnergy& news);
    void ResetMaxEnergy();
    void InitTitanSkins();
    void InitTitanSkinData(const Msg::TitanInfo& titan);
    void TitanSkinChange(int curSkinID);
    static void ChangeCityModel();
    void ForgetEquipment(const Msg::TitanInfo& titan);  // removes the pieces that the player no longer has
    void UpateTitanEquipment(const Ref<Msg::TitanEquipData>& equipment, bool IsInit);
    void DecomposeSuc(const Ids& ids);
    void CheckNewPart();

    Ref<Msg::TitanInfo> titanData;
    int maxEnergy = 0;
    int CurTitanSkin = kNoSkin;
    mutable int defaultSkin = kNoSkin;
    std::map<int64_t, Piece> equipmentDic;
    Ids decomposeChooseDic;
    // For each part, the id of the newest piece that has come since the titan's window was closed last. 0 means none,
    // or that the titan wears it.
    std::array<int64_t, kParts + 1> newTitanEquip{};
};
