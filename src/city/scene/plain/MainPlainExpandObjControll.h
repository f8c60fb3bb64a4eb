#pragma once

// A block or object on land that opens later. It can be touched once that land is open.
class MainPlainExpandObjControll : public Component {
public:
    void OnStart() override;

private:
    BOUND(MainPlainExpandObjControll)
    void ExpandFinishCallback();

    int ExpandLocalSign = 0;  // the stage of the plain, from 1; 0: it has always been there
};
