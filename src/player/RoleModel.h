#pragma once
#include "msg/dataModel.h"
#include "net/BaseModel.h"

namespace engine {
class Image;
class Sprite;
}  // namespace engine

// The portraits of players, and which of them this one may use.
class RoleModel : public BaseModel {
public:
    static constexpr int DefaultHeadIcon = 100000000;  // nobody

    static Ref<Sprite> GetHeadIconSprite(int id);
    static void SetHeadImage(const Handle<Image>& image, int id);

    const std::vector<int>& GetPlayerIcon() const { return HeadID; }

    void InitAddServerMsgHandler() override;

private:
    void ReceivePlayerHeadIcon(const Msg::HeadInfoS2C& heads);

    std::vector<int> HeadID;
};
