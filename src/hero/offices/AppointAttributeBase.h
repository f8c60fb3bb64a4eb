#pragma once
#include "ui/widgets/BaseItemData.h"

namespace engine {
class Image;
class Text;
}  // namespace engine

// An effect of an office, with arrows that tell whether a change would make it better or worse.
class AppointAttributeBase : public BaseItemData {
public:
    void ChangeData(int, const Value&) override {}
    virtual void Init(const Values& list);
    virtual void SetUpOrDown(float oldValue, float value);

protected:
    bool ShowEffect(int effectId, float value);  // changes nothing and returns false if the tables lack the effect

private:
    BOUND(AppointAttributeBase)
    Handle<Text> AttrName, AttrValue;
    Handle<SceneObject> upArrow, downArrow;  // may be missing in the template
};

// An effect from a hero's attributes: [effect, value, previous value].
class AppointCellAttbuteInfo : public AppointAttributeBase {
public:
    void Init(const Values& list) override;

private:
    BOUND(AppointCellAttbuteInfo)
};

// An effect from a hero's skill: [Ref<AppointAttributeData>, optionally the previous one].
class AppointCellSkillAttbuteInfo : public AppointAttributeBase {
public:
    void Init(const Values& list) override;

private:
    BOUND(AppointCellSkillAttbuteInfo)
    Handle<Image> IconImages;
};

// A row in the list of changes that are proposed for all offices: a title, or an effect.
class HeroAppointOneKeyCellInfo : public AppointAttributeBase {
public:
    void ChangeData(int index, const Value& item) override;

private:
    BOUND(HeroAppointOneKeyCellInfo)
    Handle<SceneObject> Title, Info;
    Handle<Text> TitleText, AttriNewValue;
};

// An effect that an office currently has, and its sources: a Ref<Msg::OfficialEffect>.
class AppointmentEffectCellInfo : public AppointAttributeBase {
public:
    void ChangeData(int index, const Value& item) override;

private:
    BOUND(AppointmentEffectCellInfo)
    std::vector<Handle<Image>> IconImages;
};
