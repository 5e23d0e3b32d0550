/*
 * Stores the owned relic cards by id; having an entry in ownCards_ is what makes a card owned.
 * InitWith replaces the whole collection silently, while Add and View announce changes with
 * OnCardRelicChanged. Records for cards that aren't owned are made on request and never stored
 * here, so changing one doesn't affect the model.
 */
#include "client/features/heroes/collection/CardRelicModel.h"

#include "base/Logger.h"
#include "base/Text.h"
#include "config/DataTableManager.h"
#include "config/records/CardRelicDefine.h"
#include "framework/mvc/ModelEvent.h"

namespace client {

MODEL(CardRelicModel)

void CardRelicModel::InitWith(const std::vector<int32_t>& ownedIDs) {
    ownCards_.clear();
    for (const int32_t id : ownedIDs) ownCards_[id] = Make<CardRelicData>(id, true);
}

bool CardRelicModel::Add(int32_t id) {
    // Adding a duplicate would otherwise replace the record and lose its IsViewed mark.
    if (Has(id)) return false;
    ownCards_[id] = Make<CardRelicData>(id, true);
    SendEvent(ModelEvent::OnCardRelicChanged);
    return true;
}

void CardRelicModel::View(int32_t id) {
    // The check keeps operator[] to ids that have an entry. The event goes out either way.
    if (Has(id)) ownCards_[id]->IsViewed = true;
    SendEvent(ModelEvent::OnCardRelicChanged);
}

CardRelicModel::Cards CardRelicModel::GetAvailableList() const {
    Cards cards;
    for (const auto& [id, card] : ownCards_)
        if (card->Config && card->Config->Priority >= 0) cards.push_back(card);
    return cards;
}

CardRelicModel::Cards CardRelicModel::GetUnavailableList() const {
    Cards cards;
    // Builds new records on each call, so two calls never return the same objects.
    for (const config::CardRelicDefine& row : config::DataTableManager::Instance().ConfigData()->CardRelic)
        if (!Has(row.ID) && row.Priority >= 0) cards.push_back(Make<CardRelicData>(row.ID));
    return cards;
}

std::vector<int32_t> CardRelicModel::GenBattleCards() const {
    std::vector<int32_t> ids;
    std::string text = "初始化玩家携带卡牌";
    for (const auto& [id, card] : ownCards_) {
        ids.push_back(id);
        text += Format("\nID:{0} IsUnlocked:{1}", id, card->IsUnlocked);
    }
    GAME_LOG("{0}", text);
    return ids;
}

Ref<CardRelicData> CardRelicModel::GetRelicCardByID(int32_t id) const {
    if (Has(id)) return ownCards_.At(id);
    // A record is made first because its Config shows whether the id has a row. An owned card is
    // returned above without that test.
    const auto card = Make<CardRelicData>(id);
    if (card->Config) return card;
    GAME_WARNING("正在获取CardRelic表中没有卡牌信息,ID:{0}", id);
    return nullptr;
}

} // namespace client
