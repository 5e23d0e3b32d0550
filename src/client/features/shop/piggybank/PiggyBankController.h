// Piggy banks. A bank fills with gems while the player does its quest, and is sold by a timed gift once it is full.
#pragma once

#include "base/OwnerScope.h"
#include "client/features/progress/quests/QuestData.h"
#include "client/features/shop/offers/TriggerGift.h"
#include "framework/mvc/BaseController.h"

#include <memory>

namespace config {
struct PiggyBankDefine;
}

namespace client {

class ActivityModuleBase;
class ActivityModuleLoopPiggyBank;
class PiggyBankModel;
class Requests;
class ScheduleActivityData;

// One bank, which is also the pop-up that offers it. It is on offer while it has a gift.
class PiggyBankData final : public Object, public IAutoEject {
public:
    explicit PiggyBankData(const config::PiggyBankDefine& define) : Define(define) {}

    const config::PiggyBankDefine& Define;
    int32_t CurrentProcess = 0; // of the quest, as last shown

    Maybe<client::TriggerGift> TriggerGift() const;
    std::string Name() const;
    Ref<QuestData> Quest() const;
    bool IsCompleted() const;
    // The countdown of its sale runs, or ran.
    bool IsTriggered() const;
    // The player hasn't accepted the bank yet.
    bool IsFirstTriggered() const;
    // Filling, or for sale.
    bool IsOnOffer() const;

    // A new round begins: the server has taken the quest back until the player accepts it again.
    void Empty();
    void UpdateProcess() { CurrentProcess = Process(); }
    bool ProcessChanged() const { return CurrentProcess != Process(); }
    // From 0 to 1, as last shown. A quest without a target is full.
    float Rate() const;
    struct GemRange {
        int32_t Empty;
        int32_t Full;
        int32_t At(float rate) const;
    };
    GemRange ShowGemNum() const;

    AutoEjectGroup Group() const override { return AutoEjectGroup::TriggerGift; }
    int32_t Priority() const override;
    int32_t PriorityID() const override;
    std::string AutoEjectName() const override;
    bool CheckValid(HallNavItem page) const override;
    void Eject(ShowEnd end) override;

private:
    int32_t Process() const;
};

class PiggyBankController final : public BaseController<PiggyBankController> {
public:
    PiggyBankController();
    ~PiggyBankController() override;

    void Init();
    void OnAddScheduleModule(ScheduleActivityData& activity, ActivityModuleBase& module);
    // `onAnswered` also runs on failure: the bank is then offered again later.
    void RequestGetPiggyBankTask(int32_t id, Action onAnswered);

    // Null, with an error, for an id without a row.
    Maybe<PiggyBankData> GetPiggyBankData(int32_t id) const;
    // The bank that the hall offers. It stays the same one until it is over.
    Maybe<PiggyBankData> GetActivePiggyBank();
    // The quests that runs count.
    std::vector<Ref<QuestData>> GetAllProcessQuests() const;
    // False for a bank of an activity that isn't running.
    bool IsOpen(const PiggyBankData& bank) const;

private:
    void OnModuleInitialize() override;
    void OnModuleUninitialize() override;
    void QueuePopup(int32_t id) const;
    void OnActivityPiggyBankUnlock();
    void RefreshActivityShops();

    Ref<PiggyBankModel> model_;
    int32_t currentTriggeredID_ = 0;
    OwnerScope session_;
    std::unique_ptr<Requests> requests_;
};

} // namespace client
