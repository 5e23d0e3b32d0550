// What keeps a run from being started, and how the player is told.
#include "base/Logger.h"
#include "client/app/Restart.h"
#include "client/features/hall/bag/FullBag.h"
#include "client/features/hall/bag/KnapsackController.h"
#include "client/features/items/stuff/SettlementController.h"
#include "client/features/items/stuff/StuffData.h"
#include "client/features/items/tokens/TokenController.h"
#include "client/features/items/tokens/TokenData.h"
#include "client/features/shop/purchase/views/EnergyPurchaseWnd.h"
#include "client/run/BattleArchive.h"
#include "client/run/FightRequest.h"
#include "client/run/RogueLikeGame.h"
#include "client/run/breakpoints/BattleBreakPointController.h"
#include "client/services/BuiltInTexts.h"
#include "client/ui/common/MessageBoxView.h"
#include "config/enums/GoodsType.h"
#include "config/enums/MessageType.h"
#include "config/enums/PlayMode.h"
#include "config/enums/Token.h"

namespace client {

using config::GoodsType;
using config::MessageType;

namespace {

void TellBagIsFull(GoodsType type) {
    constexpr std::pair<GoodsType, MessageType> messages[] = {
        {GoodsType::Equip, MessageType::CannotFightByBagFull},
        {GoodsType::Weapon, MessageType::CannotFightByWeaponBagFull},
        {GoodsType::SkillStone, MessageType::CannotFightBySkillStoneBagFull},
        {GoodsType::Retinue, MessageType::CannotFightByRetinueBagFull}};
    for (const auto& [bag, message] : messages)
        if (bag == type) return FullBag::Tell(type, message);
    GAME_WARNING("{0}背包满了", type);
}

void TellCostIsTooHigh(const StuffData& cost) {
    const bool isToken = cost.Type == GoodsType::Token;
    if (isToken && cost.ID == static_cast<int32_t>(config::Token::AdvancedEnergy))
        MessageBoxView::ShowTips(MessageType::RequireSelfRecoveryStuffNotEnough, cost.Name(),
                                 TokenController::Instance().RecoverNextAdvancedEnergyRemainTime());
    else if (isToken && cost.ID == static_cast<int32_t>(config::Token::Energy))
        EnergyPurchaseWnd::Show();
    else
        MessageBoxView::ShowTips(MessageType::RequireStuffNotEnough, cost.Name());
}

} // namespace

bool RogueLikeGame::CheckCanStartFight(const StuffData* costStuff) {
    if (costStuff && !SettlementController::Instance().IsEnough(*costStuff)) {
        TellCostIsTooHigh(*costStuff);
        return false;
    }
    std::vector<GoodsType> full = KnapsackController::Instance().GetFullBagTypes();
    std::erase(full, GoodsType::Monster); // its smallest monsters make room for a new catch
    if (!full.empty()) TellBagIsFull(full.front());
    return full.empty();
}

// The new run would replace it on the server.
void RogueLikeGame::AskToSendLastResult() {
    MessageBoxView::DirectShowWnd({.title = TextOf(BuiltInText::Note),
                                   .content = TextOf(BuiltInText::ResultWaits),
                                   .onYes = &Restart,
                                   .yesTitle = TextOf(BuiltInText::Confirm),
                                   .noTitle = TextOf(BuiltInText::Cancel)});
}

// Such a run was left after a refused request, and may be won. The page of the endless mode offers its own.
bool RogueLikeGame::IsSavedRunWaiting(const FightRequest& request) {
    return !request.replacesSaved && request.playMode != config::PlayMode::Infinite &&
           BattleArchive::HasArchive(request.level, request.playMode) &&
           BattleBreakPointController::Instance().HasBreakPoint(request.playMode, request.level);
}

// It goes on after the next login. If it is broken, only a new one helps.
void RogueLikeGame::AskToReplaceSavedRun(FightRequest request) {
    request.replacesSaved = true;
    MessageBoxView::DirectShowWnd({.title = TextOf(BuiltInText::Note),
                                   .content = TextOf(BuiltInText::RunWaits),
                                   .onYes = &Restart,
                                   .yesTitle = TextOf(BuiltInText::GoOn),
                                   .onNo = [request] { RogueLikeGame::Instance().RequestStartFight(request); },
                                   .noTitle = TextOf(BuiltInText::Start),
                                   .onClose = [] {}});
}

} // namespace client
