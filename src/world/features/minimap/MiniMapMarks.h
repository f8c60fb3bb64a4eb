#pragma once
#include "engine/text/Text.h"
#include "msg/all.h"

// A city or a troop on the panel of the mini map. It has a tag for each type of node, from 1 on.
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

// A city or a troop in the window of the mini map. Here types count from 0, and a tap moves the camera there.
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
    int ID = 0;               // row of CastleDefense

private:
    BOUND(MiniMapStarInfoUI)
    Handle<Text> StarName, AllianceName;
    Msg::WPoint WorldPos;
};

// Scales an object of the scene to the size of the map.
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

// Asks for the view of a tile, and puts the camera over it.
void JumpFromMiniMap(const Msg::WPoint& tile, bool interruptsGlide);
