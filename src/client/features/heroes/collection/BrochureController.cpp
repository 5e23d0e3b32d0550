/*
 * Fetches from the server which skins, card relics and weapons count as collected and which of
 * them are new. The three public refreshes share one request and differ in the handler that takes
 * the reply: skins and relics get the mark on their own data objects, while weapons are kept in a
 * dictionary here. Each handler ends by sending BrochureUpdate, so views should read the marks
 * after that command. Clearing marks goes the other way, as a message with the ids.
 */
#include "client/features/heroes/collection/BrochureController.h"

#include "base/Logger.h"
#include "client/features/heroes/collection/CardRelicController.h"
#include "client/features/heroes/collection/CollectionEvents.h"
#include "client/features/heroes/roster/HeroController.h"
#include "client/services/NamedSteps.h"
#include "config/DataTableManager.h"

namespace client {

CONTROLLER(BrochureController)

NAMED_STEP(BrochureController, RequestRefreshHeroSkinBrochureInfo) {
    BrochureController::Instance().RequestRefreshHeroSkinBrochureInfo();
}

using config::GoodsType;
using protocol::MessageID;

void BrochureController::OnModuleUninitialize() {
    // Cancelled first, so that a late reply doesn't refill the dictionary cleared below.
    requests_.Cancel();
    ClearWeaponAllFilters();
    CollectedWeaponID2NewDic.clear();
}

// A failed request is only logged: the handler isn't called, the earlier marks stay and no
// BrochureUpdate follows.
void BrochureController::RequestGoodsCollectionInfo(GoodsType goodsType,
                                                    std::function<void(const Collection&)> handler) {
    const auto receive = [goodsType, handler](const auto& reply) {
        if (!reply)
            return GAME_WARNING("请求获取图鉴类型{0}信息，服务器返回{1}，msg == NULL?{2}", goodsType, reply.Code,
                                !reply.Get());
        if (handler) handler(*reply);
    };
    requests_.Ask<MessageID::GetGoodsCollectInfo>({.GoodsType = static_cast<int32_t>(goodsType)}, receive,
                                                  {.guard = RequestGuard::None});
}

void BrochureController::RequestRefreshHeroSkinBrochureInfo() {
    RequestGoodsCollectionInfo(GoodsType::HeroSkin,
                               std::bind_front(&BrochureController::HandleHeroSkinBrochureInfo, this));
}

void BrochureController::RequestRefreshCardRelicBrochureInfo() {
    RequestGoodsCollectionInfo(GoodsType::CardRelic,
                               std::bind_front(&BrochureController::HandleCardRelicBrochureInfo, this));
}

void BrochureController::RequestRefreshWeaponBrochureInfo() {
    RequestGoodsCollectionInfo(GoodsType::Weapon, std::bind_front(&BrochureController::HandleWeaponBrochureInfo, this));
}

// A skin whose id is missing from the reply keeps the mark that it had.
void BrochureController::HandleHeroSkinBrochureInfo(const Collection& collection) {
    for (const auto& [id, skin] : HeroController::Instance().HeroSkins())
        if (const bool* isNew = collection.Vals.Find(id)) skin->SetNew(*isNew);
    SendCmd(UICMD::BrochureUpdate);
}

void BrochureController::HandleCardRelicBrochureInfo(const Collection& collection) {
    for (const Ref<CardRelicData>& card : CardRelicController::Instance().GetCardRelicAvailableList())
        if (const bool* isNew = collection.Vals.Find(card->ID)) card->IsViewed = !*isNew;
    SendCmd(UICMD::BrochureUpdate);
}

void BrochureController::HandleWeaponBrochureInfo(const Collection& collection) {
    // Rebuilt from nothing, so weapons absent from the reply disappear, as do ids that the config
    // tables don't know.
    CollectedWeaponID2NewDic.clear();
    for (const auto& [id, isNew] : collection.Vals)
        if (config::DataTableManager::Instance().ConfigData()->GetWeaponByID(id))
            CollectedWeaponID2NewDic.TryAdd(id, isNew);
    SendCmd(UICMD::BrochureUpdate);
}

void BrochureController::RequestCleanCollectionNewState(GoodsType goodsType, const std::vector<int32_t>& ids) {
    protocol::UnsetGoodsCollectNewC2S request{.GoodsType = static_cast<int32_t>(goodsType)};
    for (const int32_t id : ids) request.Vals[id] = false;
    network::NetManager::Send<MessageID::UnsetGoodsCollectNew>(request);
}

// Sends a message only if at least one mark really changes. With 7 marked new, 9 not new and 11
// unknown, the ids 7, 9 and 11 clear 7 and send all three; a second call finds nothing to change
// and sends nothing. Since |= doesn't short-circuit, marks after the first hit are cleared as
// well.
void BrochureController::RequestCleanWeaponBrochureNewState(const std::vector<int32_t>& idList) {
    bool isChanged = false;
    for (const int32_t id : idList)
        if (bool* isNew = CollectedWeaponID2NewDic.Find(id)) isChanged |= std::exchange(*isNew, false);
    if (isChanged) RequestCleanCollectionNewState(GoodsType::Weapon, idList);
}

void BrochureController::ClearWeaponAllFilters() {
    WeaponQualityFilter.clear();
    WeaponTypeFilter.clear();
    WeaponOwnTypeFilter.clear();
}

} // namespace client
