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
    bool ShowEffect(int effectId, float value);  // false, and nothing changes, for one that the tables lack

private:
    BOUND(AppointAttributeBase)
    Handle<Text> AttrName, AttrValue;
    Handle<SceneObject> upArrow, downArrow;  // may be left out
};

// What a hero's attributes give: [effect, value, the value that it replaces].
class AppointCellAttbuteInfo : public AppointAttributeBase {
public:
    void Init(const Values& list) override;

private:
    BOUND(AppointCellAttbuteInfo)
};

// What a skill of his gives: [Ref<AppointAttributeData>, perhaps the one that it replaces].
class AppointCellSkillAttbuteInfo : public AppointAttributeBase {
public:
    void Init(const Values& list) override;

private:
    BOUND(AppointCellSkillAttbuteInfo)
    Handle<Image> IconImages;
};

// A line of the proposal for all offices.
class HeroAppointOneKeyCellInfo : public AppointAttributeBase {
public:
    void ChangeData(int index, const Value& item) override;

private:
    BOUND(HeroAppointOneKeyCellInfo)
    Handle<SceneObject> Title, Info;
    Handle<Text> TitleText, AttriNewValue;
};

// An effect that an office has today, and where it comes from: a Ref<Msg::OfficialEffect>.
class AppointmentEffectCellInfo : public AppointAttributeBase {
public:
    void ChangeData(int index, const Value& item) override;

private:
    BOUND(AppointmentEffectCellInfo)
    std::vector<Handle<Image>> IconImages;
};
