// The floating texts of ItemUtility.
#include "base/Logger.h"
#include "battle/creatures/IPlayerCreatureInfo.h"
#include "battle/shell/GameCoreFacade.h"
#include "battle/shell/ShowTypes.h"
#include "client/features/items/stuff/ItemUtility.h"
#include "client/presentation/NumericEvents.h"
#include "client/presentation/dolls/CharacterDoll.h"
#include "client/run/FixedPointExtension.h"
#include "engine/core/Transform.h"
#include "framework/event/EventDispatcher.h"

namespace client::ItemUtility {

namespace {

// At the feet, where it hides neither what the player walks towards nor a keeper who speaks. Returns false when no
// player is shown.
bool ShowAtPlayer(BattleFigureDesc desc) {
    const auto player = battle::GameCoreFacade::Creature.GetPlayerCreatureInfo();
    const CharacterDoll* doll = CharacterDoll::Of(player);
    // Also covers a missing player: `player` is dereferenced further down only once its doll has
    // been found.
    if (!doll || !doll->GetObject()) return false;
    desc.ownerID = doll->GetObject()->Id();
    desc.carrier = doll->GetObject(); // who may walk on through the gate
    desc.dir = -1;
    // The text starts at the player's current position, and the same point is its follow target.
    desc.followTarget = desc.fromPositioin = FixedPointExtension::ToEngineVector3(player->TransformInfo()->Position());
    desc.linearTrace = true;
    EventDispatcher::TriggerEvent(EventDef::CreateNumeric, desc);
    return true;
}

} // namespace

void ShowGetTips(std::string_view name, std::string iconURL, std::optional<config::Quality> quality, bool showNum,
                 int32_t num) {
    // With showNum, "Gold" and 5 give "Gold +5", and an empty name gives "+5" without the leading
    // space. A negative number brings its own sign: "Gold -3". The result of ShowAtPlayer is
    // ignored, so nothing appears when no player is shown.
    ShowAtPlayer({.style = BattleFigureDesc::Style::GetItem,
                  .icon = std::move(iconURL),
                  .text = showNum ? Format("{0}{1}{2}{3}", name, name.empty() ? "" : " ", num >= 1 ? "+" : "", num)
                                  : std::string(name),
                  .quality = quality});
}

void ShowGetItemTips(const StuffData& goods) {
    // Stays empty for everything but rolled equipment, so other items pass no quality to the text.
    std::optional<config::Quality> quality;
    if (goods.Type == config::GoodsType::Equip && goods.UID != 0) // a rolled piece, not a preview
        quality = static_cast<config::Quality>(goods.RarityColor());
    // A single token shows just its name, and other types show no number even when there are
    // several.
    const bool showNum = goods.Type == config::GoodsType::Token && goods.Num > 1;
    ShowGetTips(goods.Name(), goods.Icon(IconType::MiniIcon), quality, showNum, goods.Num);
}

void ShowGetTokenTips(config::Token tokenType, int32_t num) {
    // Negative amounts pass, so a loss is shown too. The name is empty because the icon tells
    // which token it is.
    if (num != 0) ShowGetTips("", GetMiniIconByToken(tokenType), std::nullopt, true, num);
}

void ShowScoreTips(BattleFigureDesc::Style style, int32_t score) {
    // The log line is written only if the text was really shown.
    if (score != 0 && ShowAtPlayer({.style = style, .text = std::to_string(score)}))
        GAME_LOG("ShowScoreTips:{0} score:{1}", static_cast<int32_t>(style), score);
}

} // namespace client::ItemUtility
