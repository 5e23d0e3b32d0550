// How a run starts: with the start-fight request, or with the loading push of a multi-player room.
#include "base/Logger.h"
#include "battle/config/ConfigData.h"
#include "battle/levels/Mode.h"
#include "client/app/Restart.h"
#include "client/debug/LogTag.h"
#include "client/features/adventure/map/AdventureController.h"
#include "client/features/adventure/map/LevelData.h"
#include "client/features/hall/bag/FullBag.h"
#include "client/features/hall/bag/KnapsackController.h"
#include "client/features/heroes/roster/HeroController.h"
#include "client/features/heroes/roster/HeroData.h"
#include "client/features/items/stuff/DropController.h"
#include "client/features/items/stuff/SettlementController.h"
#include "client/features/items/stuff/StuffData.h"
#include "client/features/items/stuff/StuffFactory.h"
#include "client/features/items/tokens/TokenController.h"
#include "client/features/items/tokens/TokenData.h"
#include "client/features/shop/purchase/views/EnergyPurchaseWnd.h"
#include "client/run/BattleArchive.h"
#include "client/run/MsgTranslator.h"
#include "client/run/MultiFightController.h"
#include "client/run/RogueLikeGame.h"
#include "client/run/RunRecords.h"
#include "client/run/UnsettledResults.h"
#include "client/run/breakpoints/BattleBreakPointController.h"
#include "client/services/BuiltInTexts.h"
#include "client/session/PlayerController.h"
#include "client/ui/common/MessageBoxView.h"
#include "config/enums/GoodsType.h"
#include "config/enums/MessageType.h"
#include "config/enums/PlayMode.h"
#include "config/enums/Token.h"
#include "config/records/LevelDefine.h"
#include "framework/event/EventDispatcher.h"
#include "network/NetManager.h"
#include "network/NetworkEvents.h"
#include "network/ServerEntry.h"

namespace client {

using config::GoodsType;
using config::MessageType;
using config::PlayMode;
using network::NetManager;
using protocol::MessageID;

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

// The new run would replace it on the server.
void AskToSendLastResult() {
    MessageBoxView::DirectShowWnd({.title = TextOf(BuiltInText::Note),
                                   .content = TextOf(BuiltInText::ResultWaits),
                                   .onYes = &Restart,
                                   .yesTitle = TextOf(BuiltInText::Confirm),
                                   .noTitle = TextOf(BuiltInText::Cancel)});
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

void RogueLikeGame::RequestStartFight(FightRequest request) {
    AdventureController& adventure = AdventureController::Instance();
    if (!request.cost) {
        const Ref<LevelData> level = adventure.GetLevelData(request.level);
        request.cost = StuffFactory::GenerateToken(level->EnergyCostType(), level->ActualEnergyCost());
    }
    if (!CheckCanStartFight(request.cost)) return;
    if (IsBusy()) return GAME_WARNING("重复请求开始战斗");
    const auto level = battle::ConfigData().GetLevelByID(request.level);
    if (request.playMode == PlayMode::Others && level) request.playMode = level->PlayMode;
    if (UnsettledResults::IsWaiting(request.level, request.playMode)) return AskToSendLastResult();
    if (request.mode == 0) request.mode = adventure.GetModeIDBySelectLevel(request.level);
    adventure.SelectChallengeLevel(request.level, request.mode); // the seed may depend on it
    if (!request.seed)
        Setup(BootGameOption::Single, [&request](int32_t, int64_t seed) { request.seed = seed; }); // called at once
    startFightFlag_ = true;
    scope_.Run(StartFight(std::move(request)));
}

Task<> RogueLikeGame::StartFight(FightRequest request) {
    const auto cancel = [this] { startFightFlag_ = IsAboutToBattle = false; };
    AdventureController& adventure = AdventureController::Instance();
    BattleBreakPointController& breakPoints = BattleBreakPointController::Instance();
    const Ref<battle::Mode> mode = adventure.GenerateMode(request.level, request.mode, *request.seed);
    if (!mode) {
        cancel();
        MessageBoxView::ShowTips(MessageType::StartFightFailed);
        co_return;
    }
    breakPoints.SetLevelAndMode(request.level, mode);
    breakPoints.Model().TicketsCostNum = request.cost->Num;
    breakPoints.Model().PlayMode = request.playMode;
    IsAboutToBattle = true;
    if (request.testHero != 0) {
        const auto hero = HeroController::Instance().TryGetHeroData(request.testHero);
        if (!hero || !hero->IsActivated()) {
            GAME_ERROR("该英雄无法进入测试战斗, heroID: {0}", request.testHero);
            co_return cancel();
        }
        HeroController::Instance().TestFightHeroID = request.testHero;
    }

    const protocol::StartFightC2S message{.ModeId = request.mode,
                                          .LevelId = request.level,
                                          .RoomTypes = MsgTranslator::GetRoomTypes(*mode),
                                          .PlayMode = static_cast<int32_t>(request.playMode),
                                          .PickHero = request.testHero};
    const network::CallOptions options{.timeoutSeconds = 0};
    const auto reply = co_await NetManager::CallAsync<MessageID::StartFight>(message, options);
    if (!reply || !reply->Data || !IsValidFightID(reply->FightId)) {
        GAME_ERROR("开始战斗失败, code: {0}, msg is NULL? {1}", static_cast<int32_t>(reply.Code), !reply.Get());
        co_return cancel();
    }
    OnFightStarted(*reply, request);
}

void RogueLikeGame::OnFightStarted(const protocol::StartFightS2C& reply, const FightRequest& request) {
    BattleBreakPointController& breakPoints = BattleBreakPointController::Instance();
    BattleBreakPointModel& model = breakPoints.Model();
    const int32_t serverMode = reply.Data->Level.OrEmpty().ModeId;
    if (serverMode != request.mode)
        if (const auto other = AdventureController::Instance().GenerateMode(request.level, serverMode, *request.seed))
            breakPoints.SetLevelAndMode(request.level, other);
    model.Key = reply.SecretKey;
    BattleArchive::SaveInfo(request.level, request.playMode, {reply.FightId, {0}, model.Mode}, model.Key);
    if (request.onStarted) request.onStarted();
    model.ResumeCount = 0;
    model.Breakpoint = nullptr;
    model.FightID = reply.FightId;
    model.IsPrivilegeArchive = false;
    model.SetQuickResumeBp(request.playMode, request.level);
    model.AddBattleBreakPoint(request.playMode, request.level);
    breakPoints.SetModeDropList(DropController::Instance().InitDropList(reply.DropList));
    model.ClearDPTaskArchive();
    StopHallShows();
    startFightFlag_ = false;
    PlayerController::Instance().AccCreateFightCount++;
    BootGame({.option = BootGameOption::Single,
              .fightID = reply.FightId + "_0",
              .level = request.level,
              .mode = model.Mode,
              .data = &*reply.Data,
              .partners = request.partners});
}

// --- multi-player runs

void RogueLikeGame::OnInitialize() {
    const auto log = [](std::string_view text) { return [text] { GAME_LOG_T(LogTag::BattleConnection, text); }; };
    scope_.Add(EventDispatcher::Listen(BattleServerEvent::ConnectionSuccess,
                                       Bind<&RogueLikeGame::OnBattleServerConnected>(this)));
    scope_.Add(EventDispatcher::Listen(BattleServerEvent::ConnectionFailed, Action(log("战斗会话连接失败"))));
    scope_.Add(EventDispatcher::Listen(BattleServerEvent::StopConnection, Action(log("战斗会话连接断开"))));
}

void RogueLikeGame::SetupMultiGame(const protocol::MultiBattleLoadingS2C& s2c) {
    if (IsBusy()) return GAME_WARNING("A room starts while another run is on, and is ignored.");
    const protocol::RGData& data = s2c.Data.OrEmpty();
    const protocol::FightLevel& level = data.Level.OrEmpty();
    MultiBattleMode = battle::Mode::FromJson(level.Mode); // throws if the layout can't be played
    MultiBattleLevelId = level.LevelId;
    MultiBattleRGData = std::make_shared<const protocol::RGData>(data);
    network::ServerEntry::SetBattleServer(s2c.Ip, s2c.Port);
    const int64_t player = PlayerController::Instance().PlayerID;
    const uint64_t room = MultiFightController::Instance().RoomID;
    GAME_LOG_T(LogTag::BattleConnection, "开始战斗会话, ip: {0}:{1}, playerID: {2}, RoomID: {3}", s2c.Ip, s2c.Port,
               player, room);
    NetManager::StartBattleConnection(player, room);
}

// Also raised after each reconnect, when the run just goes on.
void RogueLikeGame::OnBattleServerConnected() {
    if (run_ || isTornDown_ || !MultiBattleMode || !MultiBattleRGData) return;
    GAME_LOG_T(LogTag::BattleConnection, "战斗会话连接成功，准备进入战斗, LevelID: {0}, Mode: {1}", MultiBattleLevelId,
               MultiBattleMode->ModeID);
    BattleBreakPointController& breakPoints = BattleBreakPointController::Instance();
    breakPoints.SetLevelAndMode(MultiBattleLevelId, MultiBattleMode);
    // Otherwise the result screens would be those of the last run's play mode.
    if (const auto level = battle::ConfigData().GetLevelByID(MultiBattleLevelId))
        breakPoints.Model().PlayMode = level->PlayMode;
    BootGame({.option = BootGameOption::MultiPlayer,
              .level = MultiBattleLevelId,
              .mode = MultiBattleMode,
              .data = MultiBattleRGData.get()});
}

} // namespace client
