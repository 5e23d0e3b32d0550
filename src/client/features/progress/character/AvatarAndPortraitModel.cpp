/*
 * Applies clearing, archiving and channel checks to both collections alike.
 */
#include "client/features/progress/character/AvatarAndPortraitModel.h"

namespace client {

MODEL(AvatarAndPortraitModel)

bool AvatarAndPortraitModel::CheckPortraitValidInCurAppChannel(int32_t id) {
    return ProfileCollection<CharacterPortrait>::IsValidInChannel(id);
}

bool AvatarAndPortraitModel::CheckAvatarFrameValidInCurAppChannel(int32_t id) {
    return ProfileCollection<CharacterAvatarFrame>::IsValidInChannel(id);
}

void AvatarAndPortraitModel::Reset() {
    Portraits.Clear();
    AvatarFrames.Clear();
}

// The collections archive just their sets of new ids; the owned counts are set from the server's
// data at login.
void AvatarAndPortraitModel::ArchiveFields(ArchiveWalk& walk) {
    walk.Deep(Portraits);
    walk.Deep(AvatarFrames);
}

} // namespace client
