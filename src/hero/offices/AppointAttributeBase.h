#pragma once
#include "ui/widgets/BaseItemData.h"

// Base class of the widgets that show an effect of an office, with arrows that tell whether a change would make it
// better or worse.
class AppointAttributeBase : public BaseItemData {
public:
    void ChangeData(int, const Value&) override {}
    virtual void Init(const Values& list);
    virtual void SetUpOrDown(float oldValue, float value);

protected:
    // Shows the effect's name and value; returns false if the tables lack the effect.
    bool ShowEffect(int effectId, float value);

private:
    BOUND(AppointAttributeBase)
    Handle<Text> AttrName, AttrValue;
    Handle<SceneObject> upArrow, downArrow;  // arrows for a better and a worse effect; may be missing in the template
};

// Shows an effect from a hero's attributes. Parameters of Init: [id of the effect, value, previous value].
class AppointCellAttbuteInfo : public AppointAttributeBase {
public:
    void Init(const Values& list) override;

private:
    BOUND(AppointCellAttbuteInfo)
};

// Shows an effect from a hero's skill. Parameters of Init: [Ref<AppointAttributeData>, optionally the
// Ref<AppointAttributeData> before the change].
class AppointCellSkillAttbuteInfo : public AppointAttributeBase {
public:
    void Init(const Values& list) override;

private:
    BOUND(AppointCellSkillAttbuteInfo)
    Handle<Image> IconImages;
};

// A list cell that shows a line of the changes that are proposed for all offices: the name of an office, or an effect.
// Its value is a Ref<HeroAppointOneKeyCellData>.
class HeroAppointOneKeyCellInfo : public AppointAttributeBase {
public:
    void ChangeData(int index, const Value& item) override;

private:
    BOUND(HeroAppointOneKeyCellInfo)
    Handle<SceneObject> Title, Info;
    Handle<Text> TitleText, AttriNewValue;
};

// A list cell that shows a current effect of an office, and its sources. Its value is a Ref<Msg::OfficialEffect>.
class AppointmentEffectCellInfo : public AppointAttributeBase {
public:
    void ChangeData(int index, const Value& item) override;

private:
    BOUND(AppointmentEffectCellInfo)
    std::vector<Handle<Image>> IconImages;
};
