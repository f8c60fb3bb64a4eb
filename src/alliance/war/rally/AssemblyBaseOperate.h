#pragma once

class AssemblyOperate;

// Fills the head of the window of a rally or a garrison. Base class of RallyInfoOperate and GarrisonInfoOperate.
class AssemblyBaseOperate {
public:
    using Marches = std::vector<Ref<Msg::MarchBaseInfo>>;
    enum GroupState { kGathering = 0, kMarching = 1 };

    explicit AssemblyBaseOperate(AssemblyOperate& head) : operate(head) {}
    virtual ~AssemblyBaseOperate() = default;

    void Init(const Ref<Msg::RallyBaseInfo>& info, const Marches& rows);
    void UpdateCount(const Ref<Msg::RallyBaseInfo>& info, const Marches& rows);

    Ref<Msg::RallyBaseInfo> rallyInfo;

protected:
    virtual void ShowLeftDescribe() = 0;
    virtual void ShowTargetPos() = 0;
    virtual void UpdateButtonState() = 0;
    virtual void UpdateTime();
    void ShowPlaces(const Msg::WPoint& leader, const Msg::WPoint& from, const Msg::WPoint& to);

    AssemblyOperate& operate;
    Marches marchs;

private:
    void UpdateCount();
};

// Fills the head of a rally's window. Its timer shows the waiting time, then the march.
class RallyInfoOperate : public AssemblyBaseOperate {
public:
    using AssemblyBaseOperate::AssemblyBaseOperate;

private:
    void ShowLeftDescribe() override;
    void ShowTargetPos() override;
    void UpdateButtonState() override;
};

// Fills the head of a garrison's window. Its timer shows the attack that threatens the garrison.
class GarrisonInfoOperate : public AssemblyBaseOperate {
public:
    using AssemblyBaseOperate::AssemblyBaseOperate;
    void InitDesTips(int state);

private:
    void ShowLeftDescribe() override;
    void ShowTargetPos() override;
    void UpdateButtonState() override;
    void UpdateTime() override;
    bool IsOfAllianceBuilding() const;
};
