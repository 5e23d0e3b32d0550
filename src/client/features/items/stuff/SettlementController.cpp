/*
 * Applies gains and costs that the server has already decided, and answers what the player holds.
 * A gain runs from AddStuffs through AddStuff to Grant, which handles hero and account experience
 * separately and passes the rest to Store. Costs, checks and counts go straight to the functions
 * registered for the goods type in StuffKinds, where a missing function means that the type
 * doesn't support the operation.
 */
#include "client/features/items/stuff/SettlementController.h"

#include "client/features/items/fly/CharacterFlyExpShow.h"
#include "client/features/items/stuff/StuffEvents.h"
#include "client/features/items/stuff/StuffKinds.h"
#include "client/features/items/tokens/TokenController.h"
#include "client/features/progress/character/CharacterController.h"
#include "client/services/shows/ShowSysManager.h"
#include "client/ui/common/FGUIHelper.h"
#include "framework/event/EventDispatcher.h"
#include "framework/mvc/UIManager.h"
#include "platform/loop/Loop.h"

namespace client {

// Serves only as a template argument that identifies the view, so a declaration is enough; the
// view itself is handled as an FGUIBase.
class QuestGuideView;

using config::GoodsType;
using config::ItemChangeReason;

CONTROLLER(SettlementController)

namespace {

// Empty arguments suppress the show too: {} gives false, {7} gives true and {7, false} gives
// false.
bool WantsExpFlyShow(const ItemChangeArgs& args) {
    return !args.empty() && std::ranges::find(args, Value(false)) == args.end();
}

// The view must exist, be showing and be the topmost UI, since another window may cover it while
// it is still showing.
bool IsQuestGuideOnTop() {
    const auto* view = dynamic_cast<const FGUIBase*>(UIManager::Instance().GetUI(UIID::GetID<QuestGuideView>()).Get());
    return view && UIManager::Instance().IsShowing<QuestGuideView>() &&
           FGUIHelper::GetTopUI(*view, false, false).Get() == view;
}

} // namespace

void SettlementController::AddStuffs(const StuffData::Stuffs& items, ItemChangeReason reason,
                                     const ItemChangeArgs& args) {
    for (const Ref<StuffData>& item : StuffData::Stuffs(items)) // a listener may change the caller's list
        if (item) AddStuff(*item, reason, args);
}

void SettlementController::AddStuff(StuffData& item, ItemChangeReason reason, const ItemChangeArgs& args) {
    // The server has already granted everything, so one failing store must not drop the rest.
    Loop::Fence("SettlementController.AddStuff", [&] { Grant(item, reason, args); });
    // Raised even if Grant failed or stored nothing. Account experience depends on this, because
    // its new level is requested in response to this event.
    EventDispatcher::TriggerEvent(EventDef::GainStuff, &item, reason);
}

// Sorts out the two kinds of experience before the general store. Each has its own handler and
// raises no NewStuff event.
void SettlementController::Grant(StuffData& item, ItemChangeReason reason, const ItemChangeArgs& args) {
    if (item.Type == GoodsType::HeroExp) return HandleHeroExp(item, reason);
    if (item.Type == GoodsType::Token) {
        using enum config::Token;
        const auto token = static_cast<config::Token>(item.ID);
        if (token == CharacterExp) return HandleCharacterExp(item, reason, args);
        // Other tokens are only logged here and still go on to Store.
        if (token != Gem && token != Gold && token != CompeteCoin && token != Energy)
            GAME_WARNING("未处理代币表现，类型: {0}，将直接放入玩家仓库", token);
    }
    Store(item, reason, args);
}

void SettlementController::Store(StuffData& item, ItemChangeReason reason, const ItemChangeArgs& args) {
    const auto store = StuffKinds::Of(item.Type).Store;
    // Type and table rows are checked before the store is called, so an item that can't be handled
    // leaves an error in the log and changes nothing.
    if (!store || !item.IsConfigured())
        return GAME_ERROR("未处理类型: {0}, ID: {1} 数量: {2}", item.Type, item.ID, item.Num);
    if (store(item, reason, args)) EventDispatcher::TriggerEvent(EventDef::NewStuff, &item);
}

void SettlementController::HandleHeroExp(StuffData& item, ItemChangeReason reason) {
    // For hero experience the registered store function performs the level-up instead of putting
    // an item away.
    const auto levelUp = StuffKinds::Of(GoodsType::HeroExp).Store;
    // The arguments of the gain aren't passed on, and an amount of 0 does nothing.
    if (item.Num != 0 && levelUp) levelUp(item, reason, {});
}

// Nothing is stored here: on the gain event the character controller asks the server for the new level and experience.
void SettlementController::HandleCharacterExp(const StuffData& item, ItemChangeReason reason,
                                              const ItemChangeArgs& args) {
    const int32_t level = CharacterController::Instance().CharacterLv();
    const int32_t exp = TokenController::Instance().GetToken(config::Token::CharacterExp);
    if (item.Num != 0 && WantsExpFlyShow(args) && IsQuestGuideOnTop())
        ShowSysManager::Instance().TryAddSys<CharacterFlyExpShow>();
    // The new values aren't known yet, so the current ones stand on both sides: at level 5 the
    // record reads "Lv.5 -> Lv.5", and only item.Num tells the gain.
    ItemChange{reason, Format("Lv.{0} -> Lv.{1}", level, level), item.Type, item.ID, item.Num, exp, exp}.TrackGain();
}

// Does nothing for a type without a Spend function, and doesn't check the balance itself.
void SettlementController::CostStuff(const StuffData& item, ItemChangeReason reason, const ItemChangeArgs& args) {
    if (const auto spend = StuffKinds::Of(item.Type).Spend) spend(item.ID, item.Num, reason, args);
}

void SettlementController::CostStuffs(const StuffData::Stuffs& items, ItemChangeReason reason,
                                      const ItemChangeArgs& args) {
    // Walks a copy, so the caller's list may change while the costs are applied.
    for (const Ref<StuffData>& item : StuffData::Stuffs(items))
        if (item) CostStuff(*item, reason, args);
}

bool SettlementController::IsEnough(const StuffData& item, int32_t extraMultiple) const {
    const StuffKind& kind = StuffKinds::Of(item.Type);
    // Widened to 64 bits before multiplying: 100000 x 30000 is 3000000000, beyond the range of
    // int32_t.
    if (kind.IsEnough) return kind.IsEnough(item.ID, int64_t{item.Num} * extraMultiple);
    // Types that can't be counted are tested for possession, where Num and the multiple play no
    // part. A type with neither function counts as enough.
    return !kind.Holds || kind.Holds(item);
}

// Null entries are passed over, and an empty list is enough.
bool SettlementController::IsEnough(const StuffData::Stuffs& items) const {
    return std::ranges::all_of(items, [this](const Ref<StuffData>& item) { return !item || IsEnough(*item); });
}

int32_t SettlementController::GetNum(const StuffData& item) const {
    const StuffKind& kind = StuffKinds::Of(item.Type);
    if (kind.Count) return kind.Count(item.ID);
    // Gives 1 or 0 for items that are held rather than counted. A type with neither function gives
    // 0, although IsEnough returns true for it.
    return kind.Holds && kind.Holds(item) ? 1 : 0;
}

} // namespace client
