#pragma once

// A block or thing on land that the plain gets only later: it can be touched once that land is there.
class MainPlainExpandObjControll : public Component {
public:
    void OnStart() override;

private:
    BOUND(MainPlainExpandObjControll)
    void ExpandFinishCallback();

    int ExpandLocalSign = 0;  // the stage of the plain, from 1; 0: it has always been there
};
