#pragma once

// The mark of a city or a troop on the mini map of the main screen. `Tags` contains a picture for each type, beginning
// with type 1. The mark shows that of its own type.
class MiniMapEntity : public Component {
public:
    void Init(int type, const Msg::WPoint& grid, bool beingAttack, Delegate<void()> cb);

protected:
    virtual int FirstType() const { return 1; }

    Msg::WPoint _grid;
    Delegate<void()> _btnCallback;

private:
    BOUND(MiniMapEntity)
    std::vector<Handle<SceneObject>> Tags, BeingAttackTags;
};

// The mark of a city or a troop in the window of the mini map. Here, `Tags` begins with type 0, not 1. A tap moves the
// camera to the place.
class MiniMapTagCell : public MiniMapEntity {
public:
    void OnClickBtn();

private:
    BOUND(MiniMapTagCell)
    int FirstType() const override { return 0; }
};

// A castle on the mini map.
class MiniMapStarInfoUI : public Component {
public:
    void Init(const std::string& starName, const std::string& allianceName);
    void SetWorldPos(int x, int y) { WorldPos = {.x = x, .y = y}; }
    void OnClickStar();

    Delegate<void()> tapped;  // called after the camera has jumped to the castle
    int ID = 0;               // id of the castle in the table CastleDefense

private:
    BOUND(MiniMapStarInfoUI)
    Handle<Text> StarName, AllianceName;
    Msg::WPoint WorldPos;
};

// Fits an object of the scene to the size of the map: moves selfTrans and scales childTrans.
class MiniMapScale : public Component {
public:
    void ResetScale();
    void OnCreate() override;
    void OnEnable() override { ResetScale(); }

private:
    BOUND(MiniMapScale)
    Handle<SceneObject> selfTrans, childTrans;
    float orginScale = 1;
};

// Fetches the nodes around a tile and moves the camera there at once. `interruptsGlide` also ends a movement of the
// camera that is still going on.
void JumpFromMiniMap(const Msg::WPoint& tile, bool interruptsGlide);
