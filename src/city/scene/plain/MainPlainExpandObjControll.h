#pragma once

// A block or object on land that opens later. It can be touched once that land is open.
class MainPlainExpandObjControll : public Component {
public:
    void OnStart() override;

private:
    BOUND(MainPlainExpandObjControll)
    void ExpandFinishCallback();

    int ExpandLocalSign = 0;  // stage of the plain that opens this land, from 1; 0 if it is always open
};
