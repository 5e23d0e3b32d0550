/*
 * Fills the account's character from the login data and keeps the opening-story flag, which comes
 * from the player's archive instead.
 */
#include "client/features/progress/character/CharacterModel.h"

#include "client/features/progress/character/CharacterDataHelper.h"
#include "client/session/PlayerController.h"
#include "protocol/Types.h"

namespace client {

MODEL(CharacterModel)

namespace {
constexpr std::string_view OpeningStoryLabel = "_playedOpeningStory";
}

CharacterData::CharacterData(const protocol::GlobalData& globalData)
    : CharacterLv(globalData.CharacterLv),
      TopWorldLv(globalData.TopWorldLv),
      WorldLv(globalData.WorldLv),
      HeadID(globalData.CharacterPortrait),
      AvatarFrameID(globalData.CharacterAvatarFrame),
      PlayerBindTime(globalData.PlayerBindTime),
      HaveRenamed(globalData.AlreadyRename) {
    // The setter supplies the default name if the server sends none. It reads PlayerController's
    // PlayerID, which must therefore be set before this runs.
    SetCharacterName(globalData.PlayerName);
}

void CharacterData::SetCharacterName(std::string_view characterName) {
    CharacterName = CharacterDataHelper::GetNameNormalization(PlayerController::Instance().PlayerID, characterName);
}

void CharacterModel::SetPlayedOpeningStory(bool isPlayed) {
    playedOpeningStory_ = isPlayed;
    // Table, label and archive type must match those in ArchiveFields, or the saved flag wouldn't
    // be found again.
    Archive::SaveValue(isPlayed, ArchiveTableName::PlayerData, OpeningStoryLabel, ArchiveType::Player);
}

// Clears memory only; the archived flag stays.
void CharacterModel::Reset() {
    Character = {};
    playedOpeningStory_ = false;
}

void CharacterModel::ArchiveFields(ArchiveWalk& walk) {
    walk.Value(playedOpeningStory_, OpeningStoryLabel, ArchiveTableName::PlayerData, ArchiveType::Player, false);
}

} // namespace client
