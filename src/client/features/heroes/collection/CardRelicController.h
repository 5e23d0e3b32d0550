// The player's relic cards, and the queue of cards that a level unlock has yet to show.
#pragma once

#include "base/Delegate.h"
#include "client/features/heroes/collection/CardRelicModel.h"
#include "framework/mvc/BaseController.h"

#include <set>

namespace protocol {
struct RelicCardData;
}

namespace client {

class CardRelicController final : public BaseController<CardRelicController> {
public:
    void InitByRelicCardData(const protocol::RelicCardData& relicCardData);

    bool HasCardRelic(int32_t id) const { return model_->Has(id); }
    // Returns false if the card is already owned.
    bool AddCardRelic(int32_t id) { return model_->Add(id); }
    Ref<CardRelicData> GetRelicCardByID(int32_t id) const { return model_->GetRelicCardByID(id); }
    CardRelicModel::Cards GetCardRelicAvailableList() const { return model_->GetAvailableList(); }
    CardRelicModel::Cards GetCardRelicUnavailableList() const { return model_->GetUnavailableList(); }
    // The cards of a computer-controlled player.
    std::vector<int32_t> GenBattleCards() const { return model_->GenBattleCards(); }
    // Clears the "new" marks. The callback runs at once.
    void RequestViewRelicCard(const std::vector<int32_t>& idList, const Action& callback = {});

    // --- the unlock show's queue, which is kept on the device

    void AddUnlockShowCard(int32_t cardId);
    const std::set<int32_t>& UnlockShowCards() const { return unlockShowCards_; }
    void ClearUnlockShowCards();

    // --- counts for the log what is looked at while the brochure is open

    void TrackEnterManualUI();
    void AddViewCardRelicManualCount() { CountView(viewCardRelicManualCount_, "当前 查看圣物图鉴次数:{0}"); }
    void AddViewCardRelicCount() { CountView(viewCardRelicCount_, "当前 查看圣物卡牌次数:{0}"); }
    void AddViewWeaponCount() { CountView(viewWeaponCount_, "当前 查看武器图鉴次数:{0}"); }
    void TrackLeaveManualUI() { isTrackingManual_ = false; }

private:
    void OnModuleInitialize() override { model_ = GetModel<CardRelicModel>(); }
    void OnModuleUninitialize() override;
    void SaveUnlockShowCards() const;
    void CountView(int32_t& count, std::string_view logFormat) const;

    Ref<CardRelicModel> model_ = Make<CardRelicModel>();
    std::set<int32_t> unlockShowCards_;
    bool isTrackingManual_ = false;
    int32_t viewCardRelicManualCount_ = 0;
    int32_t viewCardRelicCount_ = 0;
    int32_t viewWeaponCount_ = 0;
};

} // namespace client
