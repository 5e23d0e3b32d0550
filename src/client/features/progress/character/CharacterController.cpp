/*
 * Holds the player's account data: name, picture, account level, world level and recharge total.
 * InitByGlobalData fills the model at login and starts listening for gained items; gained
 * experience then leads to a level request, and ReceiveUpgradeCharacterLv applies the answer in a
 * fixed order before it tells quests, unlocks and views. Levels and names live in the model's
 * Character, while experience is a token kept by TokenController. The other requests change the
 * model only after the server has agreed.
 */
#include "client/features/progress/character/CharacterController.h"

#include "base/EngineLog.h"
#include "base/Logger.h"
#include "base/Text.h"
#include "client/features/adventure/map/AdventureController.h"
#include "client/features/items/fly/FlyEvents.h"
#include "client/features/items/stuff/ItemChange.h"
#include "client/features/items/stuff/StuffData.h"
#include "client/features/items/stuff/StuffEvents.h"
#include "client/features/items/tokens/TokenController.h"
#include "client/features/progress/character/AvatarAndPortraitController.h"
#include "client/features/progress/character/CharacterEvents.h"
#include "client/features/progress/character/CharacterModel.h"
#include "client/features/progress/quests/QuestController.h"
#include "client/features/progress/quests/QuestGuideController.h"
#include "client/features/progress/unlocks/UnlockManager.h"
#include "client/features/shop/firstcharge/GiftBagFirstChargeController.h"
#include "client/features/social/friends/UserBaseInfo.h"
#include "client/services/NamedSteps.h"
#include "client/session/PlayerController.h"
#include "client/session/SplitPackageManager.h"
#include "client/ui/common/MessageBoxView.h"
#include "config/DataTableManager.h"
#include "config/Global.h"
#include "config/enums/QuestOccasion.h"
#include "config/enums/Token.h"
#include "config/records/CharacterGrowDefine.h"
#include "config/records/GlobalDefine.h"
#include "config/records/WorldGrowDefine.h"
#include "framework/event/EventDispatcher.h"
#include "framework/mvc/ModelEvent.h"
#include "framework/mvc/UIManager.h"
#include "network/PushMessageHandlers.h"
#include "protocol/Push.h"

#include <algorithm>

namespace client {

class ResDownloadView;

CONTROLLER(CharacterController)

NAMED_STEP_WITH(CharacterController, InitByGlobalData, protocol::InitGameGlobalDataS2C) {
    CharacterController::Instance().InitByGlobalData(data.Global.OrEmpty());
}
// May pass null, which clears the unlock amount and the link. The login step below passes the
// address of a record from OrEmpty instead.
NAMED_STEP_WITH(CharacterController, SetRechargePlatformData, protocol::UpdateGlobalSettingS2C) {
    CharacterController::Instance().SetRechargePlatformData(data.RechargePlatformEntry.Get());
}
NAMED_STEP_WITH(CharacterController, SetRechargePlatformData, protocol::InitGameGlobalDataS2C) {
    CharacterController::Instance().SetRechargePlatformData(&data.OpCfg.OrEmpty().RechargePlatformEntry.OrEmpty());
}
NAMED_STEP_WITH(CharacterController, TotalChargeAmount, protocol::InitGameCommercialDataS2C) {
    CharacterController::Instance().SetTotalChargeAmount(data.Purchase.OrEmpty().TotalAmount);
}
PUSH_STEP(CharacterController, OnRecvPushPlayerName, PushPlayerName)
PUSH_STEP(CharacterController, OnSyncPayAmountMoney, SyncPayAmountMoney)

using protocol::MessageID;

namespace {

config::List<config::WorldGrowDefine> WorldGrowRows() {
    return config::DataTableManager::Instance().ConfigData()->WorldGrow;
}

// Higher levels need the second half of the game's files.
void ServeSplitPackage() {
    SplitPackageManager& split = SplitPackageManager::Instance();
    if (split.IsStarted())
        split.SetPaused(false);
    else
        split.CheckSplitPackage();
    if (split.IsForceUpdate()) UIManager::Instance().Show<ResDownloadView>();
}

} // namespace

// Gives model_ a value before OnModuleInitialize replaces it with the registered model, so the
// accessors that read Character don't meet a null reference.
CharacterController::CharacterController() : model_(Make<CharacterModel>()) {}
CharacterController::~CharacterController() = default;

void CharacterController::OnModuleInitialize() {
    model_ = GetModel<CharacterModel>();
}

// The experience may have come while the client was away, or the request for the level been refused.
void CharacterController::OnPrepareData() {
    // The level is asked for at once if the experience already fills the current one. At the
    // highest level experience can pile up with nothing left to gain, so IsMaxLv is tested first.
    if (int32_t rest = 0; !IsMaxLv() && IsOverFlowExp(rest))
        RequestUpgradeCharacterLv({}, config::ItemChangeReason::LevelBase);
}

// Drops the listener and cancels open requests, since both call back into this object.
void CharacterController::OnModuleUninitialize() {
    hasInitModel_ = false;
    gainStuff_ = {};
    requests_.Cancel();
    SetRechargePlatformData(nullptr);
}

void CharacterController::InitByGlobalData(const protocol::GlobalData& globalData) {
    // Assigning straight away would create the new listener before the old one is dropped, so a
    // second login would have two for a moment.
    gainStuff_ = {};
    gainStuff_ = EventDispatcher::Listen(EventDef::GainStuff, Bind<&CharacterController::OnGainStuff>(this));
    model_->InitByGlobalData(globalData);
    hasInitModel_ = true;
    SendCmd(UICMD::RefreshExpValue);
}

CharacterData& CharacterController::Character() const {
    return model_->Character;
}

bool CharacterController::IsNew() const {
    // New means no progress yet in the first challenge level.
    const int32_t firstLevelID = config::Global::Define()->FirstChallengeLevelID;
    return AdventureController::Instance().GetLevelData(firstLevelID)->GetForemostProgress() < 1;
}

bool CharacterController::PlayedOpeningStory() {
    // Reading has a side effect: for a player with progress in the first level, the flag is set to
    // played before it is returned.
    if (!IsNew()) model_->SetPlayedOpeningStory(true);
    return model_->PlayedOpeningStory();
}

void CharacterController::SetPlayedOpeningStory(bool isPlayed) {
    model_->SetPlayedOpeningStory(isPlayed);
}

bool CharacterController::IsRewardBindAccount() const {
    // A bind time of 0 stands for no binding.
    return Character().PlayerBindTime != 0;
}

void CharacterController::SetPlayerBindTime(int64_t time) {
    Character().PlayerBindTime = time;
}

// --- name and profile picture

const std::string& CharacterController::Name() const {
    return Character().CharacterName;
}

void CharacterController::SetName(std::string name) {
    Character().CharacterName = std::move(name);
}

bool CharacterController::HaveRenamed() const {
    return Character().HaveRenamed;
}

int32_t CharacterController::HeadID() const {
    return Character().HeadID;
}

int32_t CharacterController::AvatarFrameID() const {
    return Character().AvatarFrameID;
}

CharacterPortrait& CharacterController::Portrait() const {
    return AvatarAndPortraitController::Instance().GetPortrait(HeadID());
}

CharacterAvatarFrame& CharacterController::AvatarFrame() const {
    return AvatarAndPortraitController::Instance().GetAvatarFrame(AvatarFrameID());
}

Ref<UserBaseInfo> CharacterController::GetPlayerUserInfo() const {
    const auto info = Make<UserBaseInfo>();
    info->UID = PlayerController::Instance().PlayerID;
    info->LogicServerID = PlayerController::Instance().CurrentLogicServerID();
    info->CharacterLv = CharacterLv();
    info->HeadID = HeadID();
    info->AvatarFrameID = AvatarFrameID();
    info->ChosenName = Name();
    return info;
}

void CharacterController::RequestRename(const std::string& name, Action callback) {
    requests_.Ask<MessageID::PlayerRename>({.Name = name}, [this, callback](const auto& reply) {
        // A duplicate ends silently, before the failure branch, so it doesn't raise the tip about
        // a taken name.
        if (reply.IsDuplicate) return;
        if (!reply) return MessageBoxView::ShowTips(config::MessageType::RenameFailedByExist);
        // The first rename is free. HaveRenamed must be read before it is set below, or the first
        // one would cost gems too. The new name isn't stored here; it arrives with PushPlayerName.
        if (HaveRenamed())
            TokenController::Instance().UseToken(config::Token::Gem,
                                                 config::Global::Define()->ModifyCharacterNameFodderBuyPrice,
                                                 config::ItemChangeReason::Other);
        Character().HaveRenamed = true;
        if (callback) callback();
    });
}

void CharacterController::OnRecvPushPlayerName(const protocol::PushPlayerNameS2C& push) {
    SetName(push.Name);
    SendCmd(UICMD::Renamed, push.Name);
}

void CharacterController::RequestChangeHead(int32_t portraitID, Action callback) {
    requests_.Ask<MessageID::ChangePortrait>({.Portrait = portraitID}, [this, portraitID, callback](const auto& reply) {
        if (reply.IsDuplicate) return;
        if (!reply) return EngineLog::Error(Format("换头像失败！！！code: {0}, headID: {1}", reply.Code, portraitID));
        Character().HeadID = portraitID;
        // The event follows the change, so that listeners read the new picture.
        model_->SendEvent(ModelEvent::OnPlayerProfileChanged);
        if (callback) callback();
    });
}

void CharacterController::RequestPlayerInfo(int64_t playerID,
                                            Delegate<void(const protocol::GetPlayerInfoS2C&)> callback) {
    // The callback runs on success alone. A failure is logged and a duplicate is dropped without a
    // word, so callers can't count on being called.
    const auto receive = [playerID, callback](const auto& reply) {
        if (reply) return callback(*reply.operator->());
        if (!reply.IsDuplicate)
            EngineLog::Error(
                Format("获取第三方玩家ID:{0}信息失败，code:{1},msg == NULL?{2}", playerID, reply.Code, !reply.Get()));
    };
    requests_.Ask<MessageID::GetPlayerInfo>({.PlayerUid = playerID}, receive, {.timeoutSeconds = 0});
}

void CharacterController::RequestChangeAvatarFrame(int32_t frameID, Action callback) {
    const auto apply = [this, frameID, callback](const auto& reply) {
        if (!reply) return;
        Character().AvatarFrameID = frameID;
        model_->SendEvent(ModelEvent::OnPlayerProfileChanged);
        if (callback) callback();
    };
    requests_.Ask<MessageID::ChangeAvatarFrame>({.Id = frameID}, apply,
                                                {.failureLog = "ChangeAvatarFrame消息更换玩家头像框返回code:{0}"});
}

// --- account level

int32_t CharacterController::CharacterLv() const {
    return Character().CharacterLv;
}

void CharacterController::SetCharacterLv(int32_t level) {
    // Compared before the new level is stored, so that just a rise triggers it; setting the same
    // or a lower level doesn't.
    if (level > CharacterLv()) ServeSplitPackage();
    Character().CharacterLv = level;
    // This sends OnWorldLvChanged; OnCharacterLvChanged goes out separately through
    // SendCharacterLvChangedEvent, once the experience and world level are in place too.
    model_->SendEvent(ModelEvent::OnWorldLvChanged);
}

int32_t CharacterController::CharacterExp() const {
    return TokenController::Instance().GetToken(config::Token::CharacterExp);
}

void CharacterController::SetCharacterExp(int32_t exp) {
    TokenController::Instance().SetToken(config::Token::CharacterExp, exp);
}

void CharacterController::SetCharacterExp(int32_t exp, config::ItemChangeReason reason, int32_t previousLv) {
    const int32_t oldExp = CharacterExp();
    SetCharacterExp(exp);
    // The level has changed by now, so the caller hands over the earlier one. Going from 4 to 5
    // gives the note "Lv.4 -> Lv.5".
    const std::string note = Format("Lv.{0} -> Lv.{1}", previousLv, CharacterLv());
    ItemChange{reason, note, config::GoodsType::Token, static_cast<int32_t>(config::Token::CharacterExp), 1,
               oldExp, exp}
        .TrackGain();
}

bool CharacterController::IsOverFlowExp(int32_t& overflow) const {
    const auto grow = config::DataTableManager::Instance().ConfigData()->GetCharacterGrowByID(CharacterLv());
    // If the row's Exp is 100, then 130 gives an overflow of 30 and true, 100 gives 0 and true,
    // and 80 gives -20 and false. A level without a row gives 0 and false.
    overflow = grow ? CharacterExp() - grow->Exp : 0;
    return grow && overflow >= 0;
}

int32_t CharacterController::GetMaxLv() const {
    // Starts from the current level, so the result isn't lower than it even if the table ends
    // earlier.
    int32_t maxLv = CharacterLv();
    for (const config::CharacterGrowDefine& row : config::DataTableManager::Instance().ConfigData()->CharacterGrow)
        maxLv = std::max(maxLv, row.ID);
    return maxLv;
}

void CharacterController::OnGainStuff(StuffData* stuff, config::ItemChangeReason reason) {
    const bool isExp = stuff && stuff->Type == config::GoodsType::Token &&
                       stuff->ID == static_cast<int32_t>(config::Token::CharacterExp);
    // Losses and empty gains of experience can't raise the level, so no request is sent for them.
    if (isExp && stuff->Num > 0) RequestUpgradeCharacterLv({}, reason);
}

void CharacterController::RequestUpgradeCharacterLv(LevelCallback callback, config::ItemChangeReason reason) {
    const auto receive = [this, callback, reason](const auto& reply) {
        if (reply) return ReceiveUpgradeCharacterLv(*reply, reason, callback);
        EngineLog::Error(Format("冒险等阶提升失败, code: {0}, msg is NULL? {1}", reply.Code, !reply.Get()));
    };
    // A request in flight may have been answered before the latest grant.
    requests_.Ask<MessageID::UpgradeCharacterLv>({}, receive, {.guard = RequestGuard::None});
}

void CharacterController::ReceiveUpgradeCharacterLv(const protocol::UpgradeCharacterLvS2C& reply,
                                                    config::ItemChangeReason reason, const LevelCallback& callback) {
    // Read before the setters run, because the log and the events report the old values.
    const int32_t oldLv = CharacterLv();
    const int32_t oldExp = CharacterExp();
    // An answer below the current level is dropped whole, and callback isn't run. An equal level
    // goes on, as the experience may still have changed.
    if (reply.Lv < oldLv) return EngineLog::Error(Format("返回的等级{0}小于当前等级:{1}", reply.Lv, oldLv));

    // The level goes first, as SetCharacterExp reads the new one for its note.
    SetCharacterLv(reply.Lv);
    // Clamped as a 64-bit value before the cast: -5 becomes 0 and 3000000000 becomes 2147483647.
    SetCharacterExp(static_cast<int32_t>(std::clamp<int64_t>(reply.Exp, 0, INT32_MAX)), reason, oldLv);
    GAME_LOG_T("结算流程", "Lv.{0} ({1}) -> Lv.{2} ({3})", oldLv, oldExp, reply.Lv, reply.Exp);

    const int32_t oldWorldLv = WorldLv();
    const int32_t oldTopWorldLv = TopWorldLv();
    // TopWorldLv is taken over only along with a higher WorldLv. Both are stored before the quest,
    // unlock and event calls, which may read them.
    if (reply.WorldLv > oldWorldLv) {
        SetWorldLv(reply.WorldLv);
        SetTopWorldLv(reply.TopWorldLv);
        QuestGuideController& guide = QuestGuideController::Instance();
        guide.CallQuestUpdate(Bind<&QuestGuideController::OnWorldRankupRefreshDailyQuest>(&guide));
        UnlockManager::TriggerUnlockConditionChanged(config::UnlockConditionType::ReachWorldLv);
        EventDispatcher::TriggerEvent(EventDef::WorldLevelUpgrade, oldWorldLv, oldTopWorldLv);
    }
    // Sent for each accepted answer, even if no level changed. Listeners get the old values here
    // and can read the new ones from the controller.
    EventDispatcher::TriggerEvent(EventDef::CharacterUpgrade, oldLv, oldExp, oldWorldLv, oldTopWorldLv);
    if (callback) callback(reply.Lv, reply.Exp, reply.WorldLv, reply.TopWorldLv);
    SendCharacterLvChangedEvent();
    QuestController::Instance().RequestSyncQuest(config::QuestOccasion::CharacterLvUp);
    UnlockManager::TriggerUnlockConditionChanged(config::UnlockConditionType::ReachCharacterLv);
}

void CharacterController::SendCharacterLvChangedEvent() {
    model_->SendEvent(ModelEvent::OnCharacterLvChanged);
}

// --- world level

int32_t CharacterController::WorldLv() const {
    return Character().WorldLv;
}

void CharacterController::SetWorldLv(int32_t worldLv) {
    Character().WorldLv = worldLv;
    SendCmd(UICMD::WorldLvChanged);
}

int32_t CharacterController::TopWorldLv() const {
    return Character().TopWorldLv;
}

void CharacterController::SetTopWorldLv(int32_t topWorldLv) {
    Character().TopWorldLv = topWorldLv;
}

int32_t CharacterController::MaxWorldLv() const {
    int32_t maxWorldLv = 0;
    for (const config::WorldGrowDefine& row : WorldGrowRows()) maxWorldLv = std::max(maxWorldLv, row.ID);
    return maxWorldLv;
}

int32_t CharacterController::GetWorldLvByCharacterLv(int32_t characterLv) {
    const auto rows = WorldGrowRows();
    // Each row holds from its own threshold up to just below the next. With thresholds 1, 10 and
    // 20, level 15 gives the second row and level 20 matches no pair, so the last row is returned
    // below. The rows must be in ascending order of UnlockNeedCharacterLv.
    for (int32_t i = 0; i + 1 < rows.Count(); i++)
        if (characterLv >= rows[i].UnlockNeedCharacterLv && characterLv < rows[i + 1].UnlockNeedCharacterLv)
            return rows[i].ID;
    return rows.empty() ? 0 : rows[rows.Count() - 1].ID;
}

bool CharacterController::NeedUnlockNewWorldLv(int32_t& questID) const {
    questID = 0;
    int32_t best = TopWorldLv();
    for (const config::WorldGrowDefine& row : WorldGrowRows()) {
        // Keeps the highest world level that the account level allows, in whatever order the rows
        // come. With a TopWorldLv of 2 and rows 3 and 4 needing levels 20 and 30, level 35 gives
        // the quest of row 4 and level 25 that of row 3. If none qualifies, questID stays 0 and
        // the result is false.
        if (CharacterLv() < row.UnlockNeedCharacterLv || row.ID <= best) continue;
        best = row.ID;
        questID = row.QuestID;
    }
    return TopWorldLv() < best;
}

void CharacterController::RequestTryUnlockWorldQuest(Action callback) {
    // A refusal is logged through failureLog, and callback isn't run.
    const auto receive = [callback](const auto& reply) {
        if (reply && callback) callback();
    };
    requests_.Ask<MessageID::TryUnlockWorldQuest>(
        {}, receive,
        {.failureLog = "获取世界等级突破任务失败, code: {0}, msg is NULL? True", .guard = RequestGuard::None});
}

// --- recharges

int32_t CharacterController::TotalChargeAmount() const {
    return Character().TotalChargeAmount;
}

void CharacterController::SetTotalChargeAmount(int32_t amount) {
    Character().TotalChargeAmount = amount;
}

void CharacterController::OnSyncPayAmountMoney(const protocol::SyncPayAmountMoneyS2C& push) {
    // The total is stored before the event, so that its listeners read the new amount.
    SetTotalChargeAmount(push.TotalAmount);
    GiftBagFirstChargeController::Instance().CompleteFirstChargePurchase(push.CommodityId);
    EventDispatcher::TriggerEvent(EventDef::OnChargeAmountChanged);
}

void CharacterController::SetRechargePlatformData(const protocol::RechargePlatformData* data) {
    UnlockRechargePlatformAmount = data ? data->UnlockAmount : 0;
    RechargePlatformUrl = data ? data->Url : "";
}

} // namespace client
