/*
 * Manages the player's token amounts, which live in the model. The registered hooks let general
 * item code add, count and spend tokens by id, and the named steps pass the server's data to the
 * controller. AddToken and UseToken both track the change, update the model, raise an event and
 * call SyncChange, which requests refreshes from the server. The model is fetched in
 * OnModuleInitialize, so that has to run before an amount is read or written.
 */
#include "client/features/items/tokens/TokenController.h"

#include "base/EngineLog.h"
#include "client/features/items/stuff/CostEvents.h"
#include "client/features/items/stuff/StuffFactory.h"
#include "client/features/items/stuff/StuffKinds.h"
#include "client/features/items/tokens/TokenEvents.h"
#include "client/features/items/tokens/TokenModel.h"
#include "client/features/progress/quests/QuestController.h"
#include "client/services/NamedSteps.h"
#include "client/services/Requests.h"
#include "client/session/PlayerController.h"
#include "config/enums/QuestOccasion.h"
#include "framework/event/EventDispatcher.h"
#include "framework/mvc/ModelEvent.h"
#include "protocol/Types.h"

namespace client {

using config::GoodsType;
using config::ItemChangeReason;
using config::Token;

CONTROLLER(TokenController)

STUFF_KIND(
    Token,
    .Store =
        [](StuffData& stuff, ItemChangeReason reason, const ItemChangeArgs& args) {
            TokenController::Instance().AddToken(static_cast<Token>(stuff.ID), stuff.Num, reason, args);
            return true;
        },
    .Count = [](int32_t id) { return TokenController::Instance().GetToken(static_cast<Token>(id)); },
    .IsEnough = [](int32_t id,
                   int64_t num) { return TokenController::Instance().IsTokenEnough(static_cast<Token>(id), num); },
    .Spend =
        [](int32_t id, int32_t num, ItemChangeReason reason, const ItemChangeArgs& args) {
            TokenController::Instance().UseToken(static_cast<Token>(id), num, reason, args);
        })

NAMED_STEP_WITH(TokenController, InitWithTokenData, protocol::InitGameInventoryDataS2C) {
    TokenController::Instance().InitWithTokenData(data.Stuff.OrEmpty().Token.OrEmpty());
}
NAMED_STEP_WITH(TokenController, InitEnergyInfo, protocol::InitGameInventoryDataS2C) {
    TokenController::Instance().InitEnergyInfo(data.Energy.Get());
}
NAMED_STEP_WITH(TokenController, RefreshAdvancedEnergyInfo, protocol::InitGameInventoryDataS2C) {
    TokenController::Instance().RefreshAdvancedEnergyInfo(data.AdvancedEnergy.Get());
}
NAMED_STEP_WITH(TokenController, Refresh, protocol::RefreshGameDataS2C) {
    // If the message has no energy data, Refresh logs a warning and changes nothing, whereas the
    // advanced energy step passes over missing data silently.
    TokenController::Instance().Refresh(data.EnergyInfo.Get());
}
NAMED_STEP_WITH(TokenController, RefreshAdvancedEnergyInfo, protocol::RefreshGameDataS2C) {
    TokenController::Instance().RefreshAdvancedEnergyInfo(data.AdvancedEnergy.Get());
}

TokenController::TokenController() : requests_(std::make_unique<Requests>()) {}
// Destroying `requests_` needs the complete Requests type, which is included here.
TokenController::~TokenController() = default;

void TokenController::OnModuleInitialize() {
    tokenModel_ = GetModel<TokenModel>();
    ResetEnergyData();
}

void TokenController::OnModuleUninitialize() {
    // Stops the timers first; together with cancelling the requests below, this ends the work that
    // could still call back into the controller.
    ResetEnergyData();
    ClearFlyData();
    requests_->Cancel();
}

void TokenController::InitWithTokenData(const protocol::TokenData& tokenData) {
    for (const auto& [id, amount] : tokenData.Own) {
        // An amount of 0 is accepted. Writing to the model directly means that loading the
        // inventory doesn't call SyncChange for each token.
        if (amount >= 0 && IsNamed(static_cast<Token>(id)))
            tokenModel_->SetToken(static_cast<Token>(id), amount);
        else
            GAME_ERROR("Skipped the server's token {0} x{1}", id, amount);
    }
}

int32_t TokenController::GetToken(Token type) const {
    return tokenModel_->GetToken(type);
}

const OrderedMap<Token, int32_t>& TokenController::GetAllTokens() const {
    return tokenModel_->GetTokens();
}

void TokenController::SetToken(Token type, int32_t value) {
    // This path neither tracks the change nor raises OnTokenChanged; AddToken and UseToken do that
    // themselves.
    tokenModel_->SetToken(type, value);
    SyncChange(type);
}

void TokenController::SyncChange(Token type) {
    // Energy also recovers by the server's clock, so a local change asks for the server's amount
    // and restore time. The quest sync is requested for every token.
    if (type == Token::Energy)
        PlayerController::Instance().RequestRefreshGameData(protocol::GameDataRefreshType::RefreshEnergy);
    QuestController::Instance().RequestSyncQuest(config::QuestOccasion::TokenChange);
}

void TokenController::AddToken(Token tokenType, int32_t num, ItemChangeReason reason, const ItemChangeArgs& args) {
    // Negative amounts are refused here, while 0 passes through and still raises the event.
    if (num < 0) return EngineLog::Error(Format("消耗代币请调用UserToken, num: {0}", num));
    if (tokenType == Token{}) EngineLog::Error(Format("错误的Type:{0}", tokenType));
    const int32_t oldNum = GetToken(tokenType);
    // Serves the tracking and the log; the model is given `num` and not this sum. Adding in 64
    // bits keeps a nearly full amount from wrapping into a negative one.
    const int32_t newNum = ClampItemCount(int64_t{oldNum} + num);
    const std::string note = JoinChangeArgs(args);
    ItemChange{reason, note, GoodsType::Token, static_cast<int32_t>(tokenType), num, oldNum, newNum}.TrackGain();
    GAME_LOG_T("TokenChange", "[AddToken] reason: {0} attr1: {1} tokenType: {2} num: {3} oldNum: {4} newNum: {5}",
               reason, note, tokenType, num, oldNum, newNum);
    tokenModel_->AddToken(tokenType, num);
    EventDispatcher::TriggerEvent(EventDef::OnTokenChanged);
    SyncChange(tokenType);
}

void TokenController::UseToken(Token tokenType, int32_t num, ItemChangeReason reason, const ItemChangeArgs& args) {
    // A price of 0 leaves no record and raises no event.
    if (num == 0) return;
    if (num < 0) return EngineLog::Error(Format("增加代币请使用AddToken, num: {0}", num));
    const auto id = static_cast<int32_t>(tokenType);
    const int32_t oldNum = GetToken(tokenType);
    // Spending more than is held ends at 0: 30 held and 50 spent leaves 0, while the record still
    // says -50. Callers that must not overspend check IsTokenEnough first.
    const int32_t newNum = oldNum > num ? oldNum - num : 0;
    const std::string note = JoinChangeArgs(args);
    ItemChange{reason, note, GoodsType::Token, id, -num, oldNum, newNum}.TrackUse();
    GAME_LOG_T("TokenChange", "[UseToken] reason: {0} attr1: {1} tokenType: {2} num: {3} oldNum: {4} newNum: {5}",
               reason, note, tokenType, -num, oldNum, newNum);
    SetToken(tokenType, newNum);
    EventDispatcher::TriggerEvent(EventDef::OnTokenChanged);
    // The item carries the amount left, not the amount spent. Spending 20 of 50 sends a count of
    // 30. The Ref keeps it alive while the listeners run.
    const Ref<StuffData> holding = StuffFactory::Generate(GoodsType::Token, id, newNum);
    EventDispatcher::TriggerEvent(EventDef::CostStuff, holding.Get());
}

void TokenController::RefreshTokenUI() {
    // Changes no amount; it just tells the model's listeners to update, as after an energy
    // purchase.
    tokenModel_->SendEvent(ModelEvent::OnTokenChanged);
}

void TokenController::AddFlyToken(int32_t id, int32_t addNum, Vector3 startPos) {
    // An existing entry keeps its first start position. Adding 5 and then 3 for one id gives 8,
    // starting from where the 5 began.
    FlyData& fly = flyDataDic_.try_emplace(id, FlyData{0, startPos}).first->second;
    fly.AddNum = ClampItemCount(int64_t{fly.AddNum} + addNum);
}

bool TokenController::TryGetFlyData(int32_t id, FlyData& flyData) const {
    const auto found = flyDataDic_.find(id);
    // On a miss `flyData` is overwritten with an empty record, so no old values remain in it. A
    // hit leaves the entry in place.
    flyData = found == flyDataDic_.end() ? FlyData() : found->second;
    return found != flyDataDic_.end();
}

} // namespace client
