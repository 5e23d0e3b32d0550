/*
 * Sends the player's requests to wear, take off and lock equipment, and applies each change
 * locally only after the server has accepted it. An accepted change of wear goes through
 * AttachEquip or DetachEquip, which update the shared EquipModel, queue entries in the bag
 * controller's ChangeActions for the animation, and then tell the screens. Reply handlers carry
 * unique ids across the wait and look the piece up in the model again. The rest reads worn
 * equipment for the battle and attribute code, keeps the "new" marks in step with the server, and
 * counts views during a visit.
 */
#include "client/features/heroes/equipment/EquipmentController.h"

#include "base/Logger.h"
#include "client/analytics/CountForLog.h"
#include "client/features/heroes/attributes/AttributeUtility.h"
#include "client/features/heroes/equipment/EquipmentBagController.h"
#include "client/features/heroes/equipment/EquipmentEvents.h"
#include "client/features/progress/guide/GuideManager.h"
#include "client/features/progress/quests/QuestController.h"
#include "client/services/NamedSteps.h"
#include "config/enums/QuestOccasion.h"

#include <algorithm>

namespace client {

CONTROLLER(EquipmentController)

NAMED_STEP_WITH(EquipmentController, InitByEquipData, protocol::InitGameInventoryDataS2C) {
    EquipmentController::Instance().InitByEquipData(data.Stuff.OrEmpty().Equip.OrEmpty());
}
NAMED_STEP_WITH(EquipmentController, SetByInitHeroData, protocol::InitGameInventoryDataS2C) {
    EquipmentController::Instance().SetByInitHeroData(data.Stuff.OrEmpty().Hero.OrEmpty());
}
NAMED_STEP(EquipmentController, RequestEquipStuffNewState) {
    EquipmentController::Instance().RequestEquipStuffNewState();
}

using protocol::MessageID;

void EquipmentController::OnModuleUninitialize() {
    // The reply handlers capture this controller, so outstanding requests are cancelled before it
    // goes down.
    requests_.Cancel();
    EndTrackEnterEquipmentUI();
}

// Works on a copy of the worn pieces, so the model is not touched. NoRegion matches nothing and
// gives an empty list; region 2 leaves the gloves and boots.
EquipModel::Pieces EquipmentController::GetEquipsByRegion(int32_t heroID, int32_t region) const {
    Pieces pieces = GetWearAllEquip(heroID);
    std::erase_if(pieces, [region](const Ref<EquipData>& equip) {
        return region == EquipmentBagController::NoRegion || GetRegionByEquipType(equip->PartType) != region;
    });
    return pieces;
}

int32_t EquipmentController::GetRegionByEquipType(config::EquipType type) {
    return EquipmentBagController::GetEquipmentRegion(type);
}

// Joins the activated affixes suit by suit. An affix that two suits activate appears twice in the
// result.
std::vector<int32_t> EquipmentController::GetEquipAffixIDsFromEquipSuits(int32_t heroID) const {
    std::vector<int32_t> affixes;
    for (const EquipSuit& suit : model_->GetEquipSuits(heroID))
        std::ranges::copy(suit.ActivatedAffixes(), std::back_inserter(affixes));
    return affixes;
}

std::vector<battle::PropertyEffect> EquipmentController::GetEquipPropertyEffectsFromEquips(int32_t heroID) const {
    return AttributeUtility::GetEquipPropertyEffectsFromEquipment(GetWearAllEquip(heroID));
}

std::vector<battle::PropertyEffect> EquipmentController::GetEquipPropertyEffectsFromEquips(int32_t heroID,
                                                                                           int32_t fightHeroID) const {
    return AttributeUtility::GetEquipPropertyEffectsFromEquipment(GetWearAllEquip(heroID),
                                                                  GetWearAllEquip(fightHeroID));
}

// --- requests. Replies look their piece up again, because strengthening replaces the object.

void EquipmentController::RequestLockEquip(EquipData& equip, bool isLocked, Action callback) {
    // `shown` keeps the caller's piece alive until the reply arrives.
    const auto receive = [=, this, shown = Ref<EquipData>(&equip)](const auto& reply) {
        if (!reply) return;
        shown->IsLocked = isLocked;
        // The model may hold a newer object for the same piece by now, so the flag is set on both.
        if (const auto owned = model_->GetOwnEquip(shown->UniqueID)) owned->IsLocked = isLocked;
        SendCmd(UICMD::OnEquipmentLock, shown);
        if (callback) callback();
    };
    requests_.Ask<MessageID::LockEquip>({.Uid = equip.UniqueID, .IsLocked = isLocked}, receive,
                                        {.failureLog = "装备上锁失败！"});
}

void EquipmentController::RequestDetachEquip(const EquipData* equip, int32_t heroID, bool closeBag, Action callback) {
    if (!equip) return;
    // Only the id is kept for the reply, as the raw pointer says nothing about how long the piece
    // lives.
    const int64_t uid = equip->UniqueID;
    requests_.Ask<MessageID::DetachEquip>({.Uid = uid, .HeroId = heroID}, [=, this](const auto& reply) {
        if (!reply) return;
        DetachIfWorn(heroID, uid);
        if (closeBag)
            SendCmd(UICMD::CloseEquipmentBagView);
        else if (callback)
            callback();
    });
}

void EquipmentController::RequestAttachEquipNoReplaceCall(const EquipData* equip, int32_t heroID, Action callback) {
    if (!equip) return;
    RequestAttach(equip->UniqueID, heroID, [callback] {
        if (callback) callback();
        GuideManager::Trigger(GuideOccasion::UIChanged);
    });
}

void EquipmentController::RequestAttachEquipHasReplaceCall(const EquipData* equip, int32_t curHeroID,
                                                           int32_t theyHeroID, Action callback) {
    if (!equip) return;
    // When this callback runs, RequestAttach has already put the piece on the current hero. What
    // remains is to clear the other hero's slot if it still shows the piece.
    RequestAttach(equip->UniqueID, curHeroID, [=, this, uid = equip->UniqueID] {
        DetachIfWorn(theyHeroID, uid);
        GuideManager::Trigger(GuideOccasion::UIChanged);
        if (callback) callback();
    });
}

// Say hero 1 wears A and hero 2 wears B. The first request gives B to hero 1, which frees A; the
// second gives A to hero 2. If the first is refused, nothing changes locally and the second is
// never sent. If the second is refused, B is still removed from hero 2, because it now belongs to
// hero 1.
void EquipmentController::RequestReplaceEachEquipCall(const EquipData* selfEquip, int32_t curHeroID,
                                                      const EquipData* theyEquip, int32_t theyHeroID, Action callback) {
    if (!selfEquip || !theyEquip) return;
    const int64_t selfUid = selfEquip->UniqueID;
    const int64_t theyUid = theyEquip->UniqueID;
    const auto onSwapped = [callback] {
        if (callback) callback();
        GuideManager::Trigger(GuideOccasion::UIChanged); // for the swap
        GuideManager::Trigger(GuideOccasion::UIChanged); // for its second request
    };
    // The server took the piece from the other hero with the first request.
    const auto onHalfSwapped = [=, this] { DetachIfWorn(theyHeroID, theyUid); };
    RequestAttach(theyUid, curHeroID, [=, this] { RequestAttach(selfUid, theyHeroID, onSwapped, onHalfSwapped); });
}

// Common path of the wear requests. `onAttached` is called unchecked and must not be empty, while
// `onRefused` may be. A piece that the player no longer owns when the reply arrives is treated
// like a refusal.
void EquipmentController::RequestAttach(int64_t uid, int32_t heroID, std::function<void()> onAttached,
                                        std::function<void()> onRefused) {
    requests_.Ask<MessageID::AttachEquip>({.Uid = uid, .HeroId = heroID}, [=, this](const auto& reply) {
        const Maybe<EquipData> equip = model_->GetOwnEquip(uid);
        if (!reply || !equip) return onRefused ? onRefused() : void();
        // The local change comes first, so that `onAttached` already sees the hero wearing the
        // piece.
        AttachEquip(heroID, *equip);
        GuideManager::Trigger(GuideOccasion::AttachEquip);
        onAttached();
    });
}

// EquipIsWear compares the object in the slot with the owned one. A hero who has put on something
// else in the meantime therefore keeps it, and a piece that is no longer owned is ignored.
void EquipmentController::DetachIfWorn(int32_t heroID, int64_t uid) {
    const Maybe<EquipData> equip = model_->GetOwnEquip(uid);
    if (equip && EquipmentBagController::Instance().EquipIsWear(*equip, heroID)) DetachEquip(heroID, *equip);
}

Ref<EquipData> EquipmentController::AttachEquip(int32_t heroID, EquipData& equip) {
    const Ref<EquipData> replaced = model_->AttachEquip(heroID, equip);
    std::vector<EquipmentChangeAction>& changes = EquipmentBagController::Instance().ChangeActions;
    // The removal is queued before the new piece, so the list reads in the order in which the slot
    // changes.
    if (replaced) changes.push_back({heroID, true, replaced->PartType, replaced});
    changes.push_back({heroID, false, equip.PartType, &equip});
    // Sent after the entries are queued, so a listener that reads ChangeActions finds them there.
    SendCmd(UICMD::OnHeroEquipmentChanged, heroID, Ref<EquipData>(&equip), replaced);
    QuestController::Instance().RequestSyncQuest(config::QuestOccasion::WearEquip);
    return replaced;
}

void EquipmentController::DetachEquip(int32_t heroID, EquipData& equip) {
    // Holds the piece before the model lets go of it; the queue entry and the command both need it
    // afterwards.
    const Ref<EquipData> detached = &equip;
    model_->DetachEquip(heroID, equip);
    EquipmentBagController::Instance().ChangeActions.push_back({heroID, true, equip.PartType, detached});
    // The empty first reference says that nothing took the place of the removed piece.
    SendCmd(UICMD::OnHeroEquipmentChanged, heroID, Ref<EquipData>(), detached);
    GuideManager::Trigger(GuideOccasion::UIChanged);
}

// --- "new" marks

void EquipmentController::RequestEquipStuffNewState() {
    const auto apply = [this](const auto& reply) {
        // Tested before the failure check, so a duplicate is neither applied nor logged as an
        // error.
        if (reply.IsDuplicate) return;
        if (!reply) return GAME_WARNING("获取装备'新'标识返回失败code{0}，obj == NULL?{1}", reply.Code, !reply.Get());
        // Ids that the model doesn't know are skipped.
        for (const auto& [uid, isNew] : reply->Vals)
            if (const Maybe<EquipData> equip = model_->GetOwnEquip(uid)) equip->IsNew = isNew;
    };
    requests_.Ask<MessageID::GetStuffNew>({.GoodsType = static_cast<int32_t>(config::GoodsType::Equip)}, apply,
                                          {.useMask = false});
}

void EquipmentController::AddViewEquipUid(EquipData& equipData) {
    // The mark is cleared at once and its old value decides whether to send, so looking at the
    // same piece again costs no further message.
    if (std::exchange(equipData.IsNew, false)) RequestUnsetEquipStuffNew({equipData.UniqueID});
}

void EquipmentController::RequestUnsetEquipStuffNew(const std::vector<int64_t>& idList) {
    protocol::UnsetStuffNewC2S request{.GoodsType = static_cast<int32_t>(config::GoodsType::Equip)};
    // The value is the new state of the mark: false means no longer new.
    for (const int64_t uid : idList) request.Vals[uid] = false;
    network::NetManager::Send<MessageID::UnsetStuffNew>(request);
}

// --- visits

void EquipmentController::BeginTrackEnterEquipmentUI(int32_t /*newHeroID*/, int32_t /*heroLv*/) {
    // Starts the count only if no visit is running. A second call during a visit, for example for
    // another hero, keeps what was counted so far.
    if (!std::exchange(isTrackingVisit_, true)) ViewEquipmentCount = 0;
}

void EquipmentController::ViewAttributePopupView() {
    if (isTrackingVisit_) CountForLog(viewAttributePopupViewCount_, "进入装备UI后，当前属性弹窗查看次数：{0}");
}

void EquipmentController::AddViewEquipmentCount() {
    if (isTrackingVisit_) CountForLog(ViewEquipmentCount, "当前 在装备标签中 查看装备次数: {0}");
}

// ViewEquipmentCount keeps its value after the visit and is reset when the next one begins. Views
// outside a visit are not counted.
void EquipmentController::EndTrackEnterEquipmentUI() {
    isTrackingVisit_ = false;
    viewAttributePopupViewCount_ = 0;
}

} // namespace client
