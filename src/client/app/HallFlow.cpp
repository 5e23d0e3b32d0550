#include "client/app/HallFlow.h"
#include "client/features/adventure/map/MapUnlockShows.h"

#include "base/Logger.h"
#include "client/debug/LogTag.h"
#include "client/features/hall/home/views/HallView.h"
#include "client/features/items/fly/FlyShowData.h"
#include "client/features/items/fly/FlyTokenDataManager.h"
#include "client/features/progress/character/CharacterController.h"
#include "client/services/shows/ShowSysManager.h"
#include "client/services/shows/ShowSystemRefactor.h"
#include "config/DataTableManager.h"
#include "config/records/CharacterGrowDefine.h"

namespace client::HallFlow {

namespace {

class CharacterUpgradeState final : public FsmState<HallStage> {
    void OnEnter() override {
        FsmState::OnEnter();
        GAME_LOG_T(LogTag::HallFlow, "CharacterUpgradeState OnEnter");
        show_ = MakeExpShow(GetFsm().GetData<int32_t>("OriginCharacterLevel"),
                            GetFsm().GetData<int32_t>("PreviousCharacterExp"));
    }

    void OnLogicUpdate() override {
        if (const Ref<BaseShowData> show = std::exchange(show_, nullptr))
            ShowSystemRefactor::Instance().PlayImmediately(show);
        GetFsm().Stop(true);
        GAME_LOG_T(LogTag::HallFlow, "结束");
    }

    // Null if neither level nor experience has changed.
    static Ref<FlyExpEffectShowData> MakeExpShow(int32_t startLevel, int32_t startExp) {
        const CharacterController& character = CharacterController::Instance();
        const int32_t endLevel = character.CharacterLv();
        if (endLevel < startLevel) GAME_ERROR("传入了错误的起始等级和结束等级");
        if (endLevel < startLevel || (endLevel == startLevel && character.CharacterExp() == startExp)) return nullptr;
        const auto show = Make<FlyExpEffectShowData>();
        for (int32_t level = startLevel; level < endLevel; level++)
            if (const auto row = config::DataTableManager::Instance().ConfigData()->GetCharacterGrowByID(level))
                show->Data.push_back({level, row->Exp});
        show->Data.push_back({endLevel, character.CharacterExp()});
        return show;
    }

    Ref<FlyExpEffectShowData> show_;
};

class SettleCharacterLevelState final : public FsmState<HallStage> {
    void OnEnter() override {
        FsmState::OnEnter();
        GAME_LOG_T(LogTag::HallFlow, "SettleCharacterDataState OnEnter");
        GetFsm().ChangeState<CharacterUpgradeState>();
    }
};

class FlyTokenState final : public FsmState<HallStage> {
    void OnEnter() override {
        FsmState::OnEnter();
        GAME_LOG_T(LogTag::HallFlow, "FlyTokenState OnEnter");
    }

    void OnLogicUpdate() override {
        using config::Token;
        // Below another window, such as the region map, nobody would see the bars count up. The hall's next focus
        // starts this flow again.
        if (const HallView* hall = HallView::Current(); hall && hall->IsOnTop())
            for (const Token token : {Token::Energy, Token::Gem, Token::Gold, Token::BossRushCoin, Token::VorlaCoin})
                Fly(token);
        FlyTokenDataManager::Instance().Reset();
        GetFsm().ChangeState<SettleCharacterLevelState>();
    }

    static void Fly(config::Token token) {
        const auto id = static_cast<int32_t>(token);
        const FlyTokenData gain = FlyTokenDataManager::Instance().MergeAndRemove(config::GoodsType::Token, id);
        if (gain.Number <= 0) return;
        const auto flight = Make<FlyEffectShowData>(config::GoodsType::Token, id);
        flight->Num = gain.Number;
        ShowSystemRefactor::Instance().PlayImmediately(Ref<BaseShowData>(flight));
    }
};

class UnlockAdventureLevelState final : public FsmState<HallStage> {
    void OnEnter() override {
        FsmState::OnEnter();
        GAME_LOG_T(LogTag::HallFlow, "UnlockAdventureLevelState OnEnter");
        if (const auto show = ShowSysManager::Instance().TryGetSys<AdventureLevelUnlockShow>()) {
            GAME_LOG_T(LogTag::HallFlow, "\t 新关卡解锁");
            show->Run();
            show->Stop();
        } else {
            GAME_LOG_T(LogTag::HallFlow, "\t 没有新关卡解锁");
        }
        GetFsm().SetData("OriginCharacterLevel", CharacterController::Instance().CharacterLv());
        GetFsm().SetData("PreviousCharacterExp", CharacterController::Instance().CharacterExp());
        GetFsm().ChangeState<FlyTokenState>();
    }
};

class CheckFlowState final : public FsmState<HallStage> {
    void OnEnter() override {
        FsmState::OnEnter();
        GAME_LOG_T(LogTag::HallFlow, "CheckFlowState OnEnter");
        GetFsm().ChangeState<UnlockAdventureLevelState>();
    }
};

} // namespace

void RegisterStates(Fsm<HallStage>& flow) {
    flow.Register<CheckFlowState>();
    flow.Register<UnlockAdventureLevelState>();
    flow.Register<FlyTokenState>();
    flow.Register<SettleCharacterLevelState>();
    flow.Register<CharacterUpgradeState>();
}

void Start(Fsm<HallStage>& flow) {
    flow.Start<CheckFlowState>();
}

} // namespace client::HallFlow
