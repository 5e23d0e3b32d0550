/*
 * Gets a user's name from the UID and chosen name through CharacterDataHelper.
 */
#include "client/features/friends/UserBaseInfo.h"

#include "client/features/character/CharacterDataHelper.h"

namespace client {

std::string UserBaseInfo::Name() const {
    return CharacterDataHelper::GetNameNormalization(UID, ChosenName);
}

} // namespace client
