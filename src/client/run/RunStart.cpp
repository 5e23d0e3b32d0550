// How a run begins: the request to the server and its answer, or a room of several players.
#include "base/Logger.h"
#include "base/NotBuilt.h"
#include "battle/config/ConfigData.h"
#include "battle/levels/Mode.h"
#include "client/debug/LogTag.h"
#include "client/features/adventure/AdventureController.h"
#include "client/features/adventure/BattleBreakPointController.h"
#include "client/features/bag/KnapsackController.h"
#include "client/features/items/StuffData.h"
#include "client/features/tokens/TokenController.h"
#include "client/features/tokens/views/EnergyPurchaseWnd.h"
#include "client/run/BattleArchive.h"
#include "client/run/MsgTranslator.h"
#include "client/run/MultiFightController.h"
#include "client/run/RogueLikeGame.h"
#include "client/session/PlayerController.h"
#include "client/ui/common/MessageBoxView.h"
#include "config/enums/GoodsType.h"
#include "config/enums/MessageType.h"
#include "config/enums/PlayMode.h"
#include "config/enums/Token.h"
#include "config/records/LevelDefine.h"
#include "framework/event/BattleServerEvent.h"
#include "framework/event/EventDispatcher.h"
#include "framework/mvc/UIID.h"
#include "framework/mvc/UIManager.h"
#include "network/NetManager.h"
#include "network/ServerEntry.h"

#include <algorithm>

namespace client {

using config::GoodsType;
using config::MessageType;
using config::PlayMode;
using network::NetManager;
using protocol::MessageID;

namespace {

// It names files.
bool IsPlainName(std::string_view name) {
    return !name.empty() && name.size() <= 64 && std::ranges::all_of(name, [](char c) {
        return (c >= '0' && c <= '9') || (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || c == '-' || c == '_';
    });
}

} // namespace

bool RogueLikeGame::CheckCanStartFight(const StuffData* costStuff) {
    if (!costStuff) return true; // the server knows better
    if (KnapsackController::Instance().IsEnough(*costStuff)) {
        const std::vector<GoodsType> full = KnapsackController::Instance().GetFullBagTypes();
        if (full.empty()) return true;
        static constexpr std::pair<GoodsType, MessageType> messages[] = {
            {GoodsType::Equip, MessageType::CannotFightByBagFull},
            {GoodsType::Weapon, MessageType::CannotFightByWeaponBagFull},
            {GoodsType::SkillStone, MessageType::CannotFightBySkillStoneBagFull},
            {GoodsType::Monster, MessageType::CannotFightByMonsterBagFull},
            {GoodsType::Retinue, MessageType::CannotFightByRetinueBagFull}};
        for (const auto& [type, message] : messages)
            if (type == full.front()) MessageBoxView::Show(message);
        return false;
    }
    const bool isToken = costStuff->Type == GoodsType::Token;
    if (isToken && costStuff->ID == static_cast<int32_t>(config::Token::AdvancedEnergy))
        MessageBoxView::ShowTips(MessageType::RequireSelfRecoveryStuffNotEnough, costStuff->Name(),
                                 TokenController::Instance().RecoverNextAdvancedEnergyRemainTime());
    else if (isToken && costStuff->ID == static_cast<int32_t>(config::Token::Energy))
        EnergyPurchaseWnd::Show();
    else
        MessageBoxView::ShowTips(MessageType::RequireStuffNotEnough, costStuff->Name());
    return false;
}

void RogueLikeGame::RequestStartFight(int32_t levelID, int32_t modeID, int64_t seed, Action startFightCall) {
    const Ref<StuffData> cost = NotBuilt("AdventureController.GetLevelCost"); // a token of the record's energy cost
    RequestStartFight(levelID, modeID, seed, cost, std::move(startFightCall), PlayMode::Others, 0);
}

void RogueLikeGame::RequestStartFight(int32_t levelID, int32_t modeID, int64_t seed, const StuffData* costStuff,
                                      Action startFightCall, PlayMode playMode, int32_t testFightHeroID) {
    if (!CheckCanStartFight(costStuff)) return;
    if (startFightFlag_) {
        GAME_WARNING("重复请求开始战斗");
        return;
    }
    startFightFlag_ = true;
    startFightCall_ = std::move(startFightCall);
    const auto level = battle::ConfigData().GetLevelByID(levelID);
    if (playMode == PlayMode::Others && level) playMode = level->PlayMode;
    scope_.Run(StartFight(levelID, modeID, seed, costStuff ? costStuff->Num : 0, playMode, testFightHeroID));
}

Task<> RogueLikeGame::StartFight(int32_t levelID, int32_t modeID, int64_t seed, int32_t ticketsCost, PlayMode playMode,
                                 int32_t testFightHeroID) {
    const auto fail = [this](int32_t code, bool isNull) {
        startFightFlag_ = false;
        IsAboutToBattle = false;
        GAME_ERROR("开始战斗失败, code: {0}, msg is NULL? {1}", code, isNull);
    };
    AdventureController& adventure = AdventureController::Instance();
    BattleBreakPointController& breakPoints = BattleBreakPointController::Instance();
    const Ref<battle::Mode> mode = adventure.GenerateMode(levelID, modeID, seed);
    if (!mode) {
        fail(0, true);
        MessageBoxView::ShowTips(MessageType::StartFightFailed);
        co_return;
    }
    breakPoints.SetLevelAndMode(levelID, mode);
    breakPoints.Model().TicketsCostNum = ticketsCost;
    breakPoints.Model().PlayMode = playMode;
    adventure.SelectChallengeLevel(levelID, modeID);
    IsAboutToBattle = true;

    const protocol::StartFightC2S request{.ModeId = modeID,
                                          .LevelId = levelID,
                                          .RoomTypes = MsgTranslator::GetRoomTypes(*mode),
                                          .PlayMode = static_cast<int32_t>(playMode),
                                          .PickHero = testFightHeroID};
    const network::CallOptions options{.timeoutSeconds = 0};
    const auto reply = co_await NetManager::CallAsync<MessageID::StartFight>(request, options);
    if (!reply || !reply->Data || !IsPlainName(reply->FightId)) {
        fail(static_cast<int32_t>(reply.Code), !reply.Get());
        co_return;
    }
    OnFightStarted(*reply, levelID, modeID, seed, playMode);
}

void RogueLikeGame::OnFightStarted(const protocol::StartFightS2C& reply, int32_t levelID, int32_t modeID, int64_t seed,
                                   PlayMode playMode) {
    BattleBreakPointController& breakPoints = BattleBreakPointController::Instance();
    BattleBreakPointModel& model = breakPoints.Model();
    const int32_t serverMode = reply.Data->Level.OrEmpty().ModeId;
    if (serverMode != modeID)
        if (const auto other = AdventureController::Instance().GenerateMode(levelID, serverMode, seed))
            breakPoints.SetLevelAndMode(levelID, other);
    model.Key = reply.SecretKey;
    BattleArchive::SaveInfo(levelID, playMode, {reply.FightId, {0}, model.Mode}, model.Key);
    if (const Action call = std::exchange(startFightCall_, {})) call();
    model.ResumeCount = 0;
    model.Breakpoint = nullptr;
    model.FightID = reply.FightId;
    model.AddBattleBreakPoint(playMode, levelID);
    MsgTranslator::TranslateDrops(reply.DropList, *model.Mode);
    startFightFlag_ = false;
    BootGame(engine::GameMode::Game, reply.FightId + "_0", levelID, model.Mode, &*reply.Data, BootGameOption::Single,
             BootQuitOption::None);
}

// --- several players

void RogueLikeGame::OnInitialize() {
    const auto log = [](std::string_view text) { return [text] { GAME_LOG_T(LogTag::BattleConnection, text); }; };
    scope_.Add(EventDispatcher::Listen(BattleServerEvent::ConnectionSuccess,
                                       Bind<&RogueLikeGame::OnBattleServerConnected>(this)));
    scope_.Add(EventDispatcher::Listen(BattleServerEvent::ConnectionFailed, Action(log("战斗会话连接失败"))));
    scope_.Add(EventDispatcher::Listen(BattleServerEvent::StopConnection, Action(log("战斗会话连接断开"))));
}

void RogueLikeGame::SetupMultiGame(const protocol::MultiBattleLoadingS2C& s2c) {
    const protocol::RGData& data = s2c.Data.OrEmpty();
    const protocol::FightLevel& level = data.Level.OrEmpty();
    MultiBattleMode = battle::Mode::FromJson(level.Mode); // throws for one that can't be played
    MultiBattleLevelId = level.LevelId;
    MultiBattleRGData = std::make_shared<const protocol::RGData>(data);
    network::ServerEntry::SetBattleServer(s2c.Ip, s2c.Port);
    const int64_t player = PlayerController::Instance().PlayerID;
    const uint64_t room = MultiFightController::Instance().RoomID;
    GAME_LOG_T(LogTag::BattleConnection, "开始战斗会话, ip: {0}:{1}, playerID: {2}, RoomID: {3}", s2c.Ip, s2c.Port,
               player, room);
    NetManager::StartBattleConnection(player, room);
}

// Also after each time that the line was picked up again: the run then goes on.
void RogueLikeGame::OnBattleServerConnected() {
    if (!MultiBattleMode || !MultiBattleRGData) return;
    GAME_LOG_T(LogTag::BattleConnection, "战斗会话连接成功，准备进入战斗, LevelID: {0}, Mode: {1}", MultiBattleLevelId,
               MultiBattleMode->ModeID);
    BattleBreakPointController::Instance().SetLevelAndMode(MultiBattleLevelId, MultiBattleMode);
    const auto run = std::exchange(MultiBattleRGData, nullptr);
    Setup(BootGameOption::MultiPlayer);
    BootGame(engine::GameMode::Game, {}, MultiBattleLevelId, MultiBattleMode, run.get(), BootGameOption::MultiPlayer,
             BootQuitOption::None);
}

} // namespace client
