#include "tour/Tour.h"

namespace client {

TOUR(Profile, Own, Advanced) {
    game.Tap("HallView/ComPlayerIcon");
    tour.Look(UIID::PlayerInfoView, "own");
    game.Tap("RenameBtn");
    tour.Visit(UIID::RenameView);
    game.Tap("CurPlayerIcon");
    tour.Look(UIID::AvatarSettingMainView);
    game.Tap("AvatarSettingMainView/ListPlayerIcon/0");
    tour.Look(UIID::AvatarSettingMainView, "details");
}

} // namespace client
