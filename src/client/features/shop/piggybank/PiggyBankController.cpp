#include "client/features/shop/piggybank/PiggyBankController.h"

#include "base/EngineLog.h"
#include "base/Logger.h"
#include "battle/config/ConfigData.h"
#include "client/debug/LogTag.h"
#include "client/features/daily/activities/ActivityScheduleController.h"
#include "client/features/hall/autopopups/AutoEjectManager.h"
#include "client/features/hall/home/HallEntryEvents.h"
#include "client/features/hall/home/views/HallView.h"
#include "client/features/items/stuff/ItemUtility.h"
#include "client/features/progress/quests/QuestController.h"
#include "client/features/progress/unlocks/UnlockManager.h"
#include "client/features/shop/offers/OfferEvents.h"
#include "client/features/shop/offers/TriggerGiftController.h"
#include "client/features/shop/offers/views/OfferCard.h"
#include "client/features/shop/piggybank/views/PiggyBankActivePopView.h"
#include "client/features/shop/piggybank/views/PiggyBankMainView.h"
#include "client/features/shop/store/ShopController.h"
#include "client/features/shop/store/ShopRefreshEvents.h"
#include "client/services/NamedSteps.h"
#include "client/services/Requests.h"
#include "client/session/PlayerController.h"
#include "config/enums/GiftBagTriggerOccasion.h"
#include "config/records/ActivityScheduleDefine.h"
#include "config/records/GiftBagTriggerDefine.h"
#include "config/records/PiggyBankDefine.h"
#include "config/records/PiggyBankTriggerIDGroupDefine.h"
#include "config/records/QuestDefine.h"
#include "framework/event/EventDispatcher.h"
#include "framework/localization/LocalizationManager.h"

#include <algorithm>
#include <set>

namespace client {

using config::QuestState;

// The part of an activity that offers banks again and again.
class ActivityModuleLoopPiggyBank final : public ActivityModuleBase {
public:
    ActivityModuleLoopPiggyBank(int32_t moduleID, ScheduleActivityData& schedule,
                                const config::RelativeOpenDateInfo& dateInfo)
        : ActivityModuleBase(config::ActivityModule::LoopPiggyBank, moduleID, schedule, dateInfo) {
        const auto group = Define();
        if (!group) return;
        for (const int32_t id : group->GiftBagTriggerID) {
            const auto gift = battle::ConfigData().GetGiftBagTriggerByID(id);
            if (gift && gift->AutoEjectType == config::AutoEjectType::PiggyBank)
                piggyBanks_.insert(gift->AutoEjectValue);
            else
                GAME_ERROR("循环金猪礼包配置了不为金猪的触发礼包ID");
        }
    }

    Maybe<const config::PiggyBankTriggerIDGroupDefine> Define() const {
        return battle::ConfigData().GetPiggyBankTriggerIDGroupByID(ModuleID);
    }
    bool Contains(int32_t piggyBankID) const { return piggyBanks_.contains(piggyBankID); }
    bool IsActive() const override { return IsInProgress() && Parent.IsActive(); }

private:
    std::set<int32_t> piggyBanks_;
};

class PiggyBankModel final : public BaseModel {
public:
    std::vector<Ref<PiggyBankData>> Banks;
    Ref<ActivityModuleLoopPiggyBank> Loop;

    void Reset() override {
        Banks.clear();
        Loop = nullptr;
    }
};

MODEL(PiggyBankModel)
CONTROLLER(PiggyBankController)
ACTIVITY_MODULE(LoopPiggyBank, ActivityModuleLoopPiggyBank)

NAMED_STEP(PiggyBankController, RegisterActivityHandle) {
    ActivityScheduleController::Instance().RegisterFocusModuleScheduleActivityController(
        config::ActivityModule::LoopPiggyBank,
        Bind<&PiggyBankController::OnAddScheduleModule>(&PiggyBankController::Instance()));
}
NAMED_STEP_WITH(PiggyBankController, Init, protocol::InitGameCommercialDataS2C) {
    PiggyBankController::Instance().Init();
}

// --- one bank

Maybe<TriggerGift> PiggyBankData::TriggerGift() const {
    return TriggerGiftController::Instance().GetTriggerGift(config::AutoEjectType::PiggyBank, Define.ID);
}

std::string PiggyBankData::Name() const {
    return LocalizedStr(Define.Name);
}

Ref<QuestData> PiggyBankData::Quest() const {
    return QuestController::Instance().GetQuestData(Define.Quest).Get();
}

bool PiggyBankData::IsCompleted() const {
    const QuestState state = QuestController::Instance().GetQuestState(Define.Quest);
    return state == QuestState::Complete || state == QuestState::Rewarded;
}

bool PiggyBankData::IsTriggered() const {
    const auto gift = TriggerGift();
    return gift && gift->IsTriggered();
}

bool PiggyBankData::IsFirstTriggered() const {
    const auto gift = TriggerGift();
    return gift &&
           (gift->IsFirstTriggered || QuestController::Instance().GetQuestState(Define.Quest) == QuestState::NotAccept);
}

bool PiggyBankData::IsOnOffer() const {
    const auto gift = TriggerGift();
    return gift && (!gift->IsTriggered() || gift->GetCD().IsRunning);
}

int32_t PiggyBankData::Process() const {
    const Ref<QuestData> quest = Quest();
    if (!quest) return 0;
    return IsCompleted() && quest->QuestCfg() ? quest->QuestCfg()->CompleteQuestCondition : quest->Process;
}

void PiggyBankData::Empty() {
    if (const Ref<QuestData> quest = Quest()) {
        quest->Process = 0;
        quest->ChangeState(QuestState::NotAccept);
    }
    UpdateProcess();
}

float PiggyBankData::Rate() const {
    const Ref<QuestData> quest = Quest();
    const int32_t target = quest && quest->QuestCfg() ? quest->QuestCfg()->CompleteQuestCondition : 0;
    if (target <= 0) return 1;
    return std::clamp(static_cast<float>(CurrentProcess) / static_cast<float>(target), 0.0f, 1.0f);
}

PiggyBankData::GemRange PiggyBankData::ShowGemNum() const {
    GemRange range{.Empty = Define.ShowGemNum, .Full = 0};
    const auto gift = TriggerGift();
    const auto commodity = gift ? gift->FirstCommodity() : nullptr;
    if (!commodity) return range;
    bool hasGems = false;
    for (const Ref<StuffData>& stuff : OfferCard::ContentsOf(*commodity))
        if (ItemUtility::IsToken(stuff, config::Token::Gem)) {
            range.Full += stuff->Num;
            hasGems = true;
        }
    if (!hasGems && commodity->StuffType() != config::GoodsType::GiftPack)
        EngineLog::Error("存钱罐商品只能配置宝石或礼包");
    return range;
}

int32_t PiggyBankData::GemRange::At(float rate) const {
    return static_cast<int32_t>(static_cast<float>(Empty) +
                                static_cast<float>(Full - Empty) * std::clamp(rate, 0.0f, 1.0f));
}

// --- its pop-up

int32_t PiggyBankData::Priority() const {
    const auto gift = TriggerGift();
    return gift ? gift->Priority() : 0;
}

int32_t PiggyBankData::PriorityID() const {
    const auto gift = TriggerGift();
    return gift ? gift->ID : 0;
}

std::string PiggyBankData::AutoEjectName() const {
    return Format("PiggyBank_{0}", PriorityID());
}

bool PiggyBankData::CheckValid(HallNavItem) const {
    const auto hall = HallView::Current();
    return !hall || hall->IsHallEntryListShow();
}

void PiggyBankData::Eject(ShowEnd end) {
    const Action endCall = [end] { end(); };
    if (!IsOnOffer()) return end(); // its gift was closed meanwhile
    if (IsFirstTriggered()) return PiggyBankActivePopView::Show(*this, endCall);
    AutoEjectManager::Instance().RecordAutoEjectTime(AutoEjectName());
    PiggyBankMainView::Show(*this, endCall);
}

// --- all banks

PiggyBankController::PiggyBankController() : model_(Make<PiggyBankModel>()), requests_(std::make_unique<Requests>()) {}
PiggyBankController::~PiggyBankController() = default;

void PiggyBankController::OnModuleInitialize() {
    OnModuleUninitialize();
    model_ = GetModel<PiggyBankModel>();
}

void PiggyBankController::OnModuleUninitialize() {
    requests_->Cancel();
    session_.End();
}

void PiggyBankController::Init() {
    currentTriggeredID_ = 0;
    model_->Banks.clear();
    for (const config::PiggyBankDefine& row : battle::ConfigData().PiggyBank) {
        model_->Banks.push_back(Make<PiggyBankData>(row));
        model_->Banks.back()->UpdateProcess();
    }
    session_.End();
    session_.Add(EventDispatcher::Listen(EventDef::PiggyBankOffered, Bind<&PiggyBankController::QueuePopup>(this)));
    session_.Add(EventDispatcher::Listen(EventDef::TriggerGiftOpened, [this](TriggerGift* gift) {
        if (gift->Kind() != config::AutoEjectType::PiggyBank) return;
        if (const auto bank = GetPiggyBankData(gift->Define.AutoEjectValue)) bank->Empty();
    }));
    // The next round may pop up on the same day.
    session_.Add(EventDispatcher::Listen(EventDef::TriggerGiftClosed, [this](TriggerGift* gift) {
        if (gift->Kind() != config::AutoEjectType::PiggyBank) return;
        if (const auto bank = GetPiggyBankData(gift->Define.AutoEjectValue))
            AutoEjectManager::Instance().RemoveAutoEjectTimeRecord(bank->AutoEjectName());
    }));
}

void PiggyBankController::QueuePopup(int32_t id) const {
    const auto bank = GetPiggyBankData(id);
    if (!bank) return;
    if (bank->IsFirstTriggered()) AutoEjectManager::Instance().RemoveAutoEjectTimeRecord(bank->AutoEjectName());
    AutoEjectManager::Instance().AddAutoEject(bank.Get(), true);
}

Maybe<PiggyBankData> PiggyBankController::GetPiggyBankData(int32_t id) const {
    for (const Ref<PiggyBankData>& bank : model_->Banks)
        if (bank->Define.ID == id) return bank.Get();
    GAME_ERROR("获取不到存钱罐数据, id: {0}", id);
    return nullptr;
}

bool PiggyBankController::IsOpen(const PiggyBankData& bank) const {
    return !model_->Loop || !model_->Loop->Contains(bank.Define.ID) || model_->Loop->IsActive();
}

Maybe<PiggyBankData> PiggyBankController::GetActivePiggyBank() {
    const auto isOffered = [this](const PiggyBankData& bank) { return bank.IsOnOffer() && IsOpen(bank); };
    if (currentTriggeredID_ != 0)
        if (const auto current = GetPiggyBankData(currentTriggeredID_); current && isOffered(*current)) return current;
    currentTriggeredID_ = 0;
    Maybe<PiggyBankData> last;
    for (const Ref<PiggyBankData>& bank : model_->Banks)
        if (isOffered(*bank)) last = bank.Get();
    if (last) currentTriggeredID_ = last->Define.ID;
    return last;
}

std::vector<Ref<QuestData>> PiggyBankController::GetAllProcessQuests() const {
    std::vector<Ref<QuestData>> quests;
    for (const Ref<PiggyBankData>& bank : model_->Banks) {
        const Ref<QuestData> quest = bank->Quest();
        if (!quest || quest->State() != QuestState::Process) continue;
        GAME_LOG_T(LogTag::PiggyBank, "存钱罐ID: {0}, 对应任务: {1}", bank->Define.ID, quest->ID);
        quests.push_back(quest);
    }
    return quests;
}

void PiggyBankController::RequestGetPiggyBankTask(int32_t id, Action onAnswered) {
    const auto onReply = [this, id, onAnswered](const auto& reply) {
        if (reply.IsDuplicate) return;
        if (!reply) GAME_ERROR("请求获取存钱罐任务失败, code: {0}, id: {1}", reply.Code, id);
        if (onAnswered) onAnswered();
        SendCmd(UICMD::RefreshHallViewEntryList);
    };
    requests_->Ask<protocol::MessageID::GetPiggyBankTask>({.Id = id}, onReply);
}

// --- the activity that offers banks

void PiggyBankController::OnAddScheduleModule(ScheduleActivityData& activity, ActivityModuleBase& module) {
    model_->Loop = dynamic_cast<ActivityModuleLoopPiggyBank*>(&module);
    const config::ActivityScheduleDefine& row = activity.ScheduleDefine;
    const bool isUnlocked = UnlockManager::Instance().IsUnlocked(
        row.ActivityShowCondition, row.ActivityShowConditionOperation,
        {"PiggyBankController.OnActivityPiggyBankUnlock", [this] { OnActivityPiggyBankUnlock(); }}, false);
    if (isUnlocked && activity.IsActive()) return OnActivityPiggyBankUnlock();
    RefreshActivityShops();
}

void PiggyBankController::OnActivityPiggyBankUnlock() {
    TriggerGiftController::Instance().ReqTriggerGiftOccasion(
        config::GiftBagTriggerOccasion::PiggyBankActivityActivation);
    RefreshActivityShops();
}

void PiggyBankController::RefreshActivityShops() {
    const auto onRefreshed = [this] {
        const auto group = model_->Loop ? model_->Loop->Define() : nullptr;
        for (const int32_t shop : group ? group->ResetShopID : config::List<int32_t>())
            ShopController::Instance().RequestGetShopData(
                shop, [] { ShopController::Instance().SendCmd(UICMD::RefreshShop); });
        SendCmd(UICMD::RefreshHallViewEntryList);
    };
    PlayerController::Instance().RequestRefreshGameData(protocol::GameDataRefreshType::RefreshLoopGiftActivity,
                                                        {.done = onRefreshed});
}

} // namespace client
