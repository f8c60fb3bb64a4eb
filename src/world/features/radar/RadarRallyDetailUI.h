#pragma once
#include "ui/windows/BaseUI.h"

// The window about a rally and all its members. Parameters: [Ref<Msg::RaderInfo>] for a rally on the radar, or
// [Ref<Msg::S2CWorldGetMarch>, start, end] for a rally on the map, with the server times of its departure and arrival.
class RadarRallyDetailUI : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;
    void MoveToPoint();

private:
    BOUND(RadarRallyDetailUI)
    using Army = Ref<Msg::MarchDetail>;

    void RedarMassDetails(const Msg::RebarArmyInfo& answer);
    void MarchTroopDetail(const Msg::S2CWorldGetMarch& march, int64_t startTime, int64_t endTime);
    void SetNumScore(const Msg::MarchDetail& detail);
    void InitMarchDetail(int head, int level);
    void SetMarchName(const std::string& allianceName, const std::string& name);
    void SetMarchPoint(int x, int y, std::string_view key);
    void UpdateTroopNumbers(const Army& detail);
    void UpdateTroop(const Army& detail, bool showsEffects);
    void StartCountdown(int64_t start, int64_t seconds);
    void Time();
    void DeleteRaderData(const Value& marchId);

    Handle<Image> HeadIcon, fillImg;
    Handle<Text> Name, Level, Desc, coordina, Number, Score, time;
    Handle<Slider> slider;
    Handle<SceneObject> NumberPeople, TroopRallyDetail;
    Ref<Msg::RaderInfo> raderInfo;
    int64_t StarTime = 0, NeedTime = 0;
    int GridX = 0, GridY = 0;
};
