#include "player/PlayerInfoModel.h"

std::string PlayerInfoModel::GetRouteName(std::string_view route) {
    return (areaId_ == -1 ? "Login." : "Area.") + std::string(route);
}
