/*
 * Chooses the name under which a player is shown: the given one, or a default built from the
 * player's id.
 */
#include "client/features/character/CharacterDataHelper.h"

#include "client/features/character/CharacterController.h"
#include "client/session/PlayerController.h"
#include "config/Global.h"
#include "config/records/GlobalDefine.h"
#include "framework/common/PlayerCode.h"
#include "framework/localization/LocalizationManager.h"

namespace client {

std::string CharacterDataHelper::GetNameNormalization(int64_t uid, std::string_view name) {
    if (!name.empty()) return std::string(name);
    const config::I18n& pattern = config::Global::Define()->PlayerDefaultNameLoc;
    // A pattern id of 0 means that no default is configured and gives an empty name. Otherwise the
    // id is inserted in base 32.
    return pattern.ID == 0 ? "" : framework::LocalizedFormatStr(pattern, framework::LongToBase32(uid));
}

// For the player's own id the name argument is ignored in favour of the one CharacterController
// holds.
std::string CharacterDataHelper::GetDisplayName(int64_t uid, std::string_view name) {
    const bool isOwn = uid == PlayerController::Instance().PlayerID;
    return isOwn ? CharacterController::Instance().Name() : GetNameNormalization(uid, name);
}

} // namespace client
