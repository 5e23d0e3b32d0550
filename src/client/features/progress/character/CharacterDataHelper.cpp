/*
 * Makes the text under which a player's name is shown. A given name is copied letter by letter up
 * to a cap, and an empty one is replaced by a localised pattern filled with the id in base 32. For
 * the logged-in player the passed name is ignored in favour of the one CharacterController holds.
 */
#include "client/features/progress/character/CharacterDataHelper.h"

#include "base/Utf8.h"
#include "client/features/progress/character/CharacterController.h"
#include "client/session/PlayerController.h"
#include "config/Global.h"
#include "config/records/GlobalDefine.h"
#include "framework/common/PlayerCode.h"
#include "framework/localization/LocalizationManager.h"

namespace client {

namespace {

// Names come from other players' clients.
std::string Presentable(std::string_view name) {
    constexpr int MostLetters = 50;
    std::string text;
    for (int i = 0; i < MostLetters && !name.empty(); i++) {
        const char32_t letter = base::TakeLetter(name);
        // Line breaks and tabs lie below the space character, so "A\nB" becomes "A B".
        base::AppendLetter(text, letter < U' ' ? U' ' : letter);
    }
    return text;
}

} // namespace

std::string CharacterDataHelper::GetNameNormalization(int64_t uid, std::string_view name) {
    if (!name.empty()) return Presentable(name);
    const config::I18n& pattern = config::Global::Define()->PlayerDefaultNameLoc;
    return pattern.ID == 0 ? "" : framework::LocalizedFormatStr(pattern, framework::LongToBase32(uid));
}

std::string CharacterDataHelper::GetDisplayName(int64_t uid, std::string_view name) {
    const bool isOwn = uid == PlayerController::Instance().PlayerID;
    return isOwn ? CharacterController::Instance().Name() : GetNameNormalization(uid, name);
}

} // namespace client
