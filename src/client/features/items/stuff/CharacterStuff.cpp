/*
 * Connects portraits and avatar frames to their own tables. Each constructor looks up its row and
 * hands it to CharacterStuff, which answers almost everything else.
 */
#include "client/features/items/stuff/CharacterStuff.h"

#include "battle/config/ConfigData.h"
#include "client/features/items/stuff/StuffKinds.h"

namespace client {

STUFF_KIND(CharacterPortrait, .Make = &MakeStuff<CharacterPortrait>)
STUFF_KIND(CharacterAvatarframe, .Make = &MakeStuff<CharacterAvatarFrame>)

CharacterPortrait::CharacterPortrait(int32_t id)
    : CharacterStuff(config::GoodsType::CharacterPortrait, id, battle::ConfigData().GetCharacterPortraitByID(id)) {
    // The object keeps a null row in this case, so callers must check IsConfigured before they use
    // the getters.
    if (!Config) GAME_ERROR("配置表中CharacterPortrait无ID{0}的配置", id);
}

CharacterAvatarFrame::CharacterAvatarFrame(int32_t id)
    : CharacterStuff(config::GoodsType::CharacterAvatarframe, id,
                     battle::ConfigData().GetCharacterAvatarframeByID(id)) {
    if (!Config) GAME_ERROR("配置表CharacterAvatarframe缺少ID{0}的配置", id);
}

// Tests the row's icon name first, so that no address is built from an empty one.
std::string CharacterAvatarFrame::Icon(IconType iconType) const {
    return PreviewSourceName().empty() ? "" : CharacterStuff::Icon(iconType);
}

} // namespace client
