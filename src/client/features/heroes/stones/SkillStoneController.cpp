/*
 * Looks after the player's stones: it loads them into the model, adds gained ones, and works out
 * which can be worn, ascended or morphed. OnModuleInitialize has to run first, since it fetches
 * the model that loading and adding write to. The new marks are kept apart from the stones, keyed
 * by UID, and are loaded from the archive and then replaced by the server's reply. Questions about
 * worn stones go through HeroController, so hero data must be present by then.
 */
#include "client/features/heroes/stones/SkillStoneController.h"

#include "client/archive/Archive.h"
#include "client/features/heroes/roster/HeroController.h"
#include "client/features/heroes/roster/HeroDataHelper.h"
#include "client/features/heroes/stones/SkillStoneEvents.h"
#include "client/features/heroes/stones/SkillStoneHelper.h"
#include "client/features/items/stuff/StuffKinds.h"
#include "client/features/progress/character/CharacterController.h"
#include "client/features/progress/quests/QuestController.h"
#include "client/services/NamedSteps.h"
#include "client/services/Requests.h"
#include "config/Global.h"
#include "config/enums/QuestOccasion.h"
#include "config/records/GlobalDefine.h"

namespace client {

using config::GoodsType;

CONTROLLER(SkillStoneController)

STUFF_KIND(
    SkillStone,
    .Store =
        [](StuffData& stuff, config::ItemChangeReason, const ItemChangeArgs&) {
            // Stuff that doesn't yield an owned SkillStone is reported as not stored.
            SkillStone* const stone = AsOwnedStuff<SkillStone>(stuff);
            return stone && SkillStoneController::Instance().AddSkillStone(*stone);
        },
    .Holds = [](const StuffData& stuff) { return SkillStoneController::Instance().HasSkillStone(stuff.UID); },
    .IsBagFull = [] { return SkillStoneController::Instance().IsBagFull(); })

NAMED_STEP_WITH(SkillStoneController, InitBySkillStoneData, protocol::InitGameInventoryDataS2C) {
    // Missing parts of the message are passed on as empty data, so the load still runs.
    SkillStoneController::Instance().InitBySkillStoneData(data.Stuff.OrEmpty().SkillStone.OrEmpty());
}
NAMED_STEP(SkillStoneController, RequestSkillStoneStuffNewState) {
    SkillStoneController::Instance().RequestSkillStoneStuffNewState();
}

SkillStoneController::SkillStoneController()
    : marks_({GoodsType::SkillStone, EventDef::RefreshSkillStoneStrongRedDot, "SkillStoneModel", "ShownNewStoneID",
              "获取到技能石强红点相关数据"}),
      requests_(std::make_unique<Requests>()) {}

// Deleting through unique_ptr needs the complete Requests type, which is included here.
SkillStoneController::~SkillStoneController() = default;

void SkillStoneController::OnModuleInitialize() {
    model_ = GetModel<SkillStoneModel>();
}

void SkillStoneController::OnModuleUninitialize() {
    // Cancelled before the marks are cleared, because the reply handler captures this and would
    // fill them again.
    requests_->Cancel();
    pendingLocks_.clear();
    marks_.Clear();
}

void SkillStoneController::InitBySkillStoneData(const protocol::SkillStoneData& data) {
    StoneList stones;
    stones.reserve(data.Own.size());
    // The map key can be ignored, as ToSkillStone takes the UID from the record itself.
    for (const auto& [uid, record] : data.Own) stones.push_back(ToSkillStone(record));
    model_->ReplaceAll(stones);
    // The two names and the archive type must match those in SetBagSortType, or the saved choice
    // is not found again.
    bagSortType_ = Archive::LoadValue<SkillStoneCustomSortType>("SkillStoneModel", "BagSortType", ArchiveType::Player);
    marks_.Load();
}

void SkillStoneController::SetBagSortType(SkillStoneCustomSortType type) {
    bagSortType_ = type;
    Archive::SaveValue(type, "SkillStoneModel", "BagSortType", ArchiveType::Player, true);
}

int32_t SkillStoneController::SkillStoneMaxEnhanceLv() {
    return SkillStoneHelper::SkillStoneMaxEnhanceLv(CharacterController::Instance().CharacterLv());
}

// --- owned stones

SkillStoneController::StoneList SkillStoneController::GetSkillStonesByType(
    config::SkillStoneType type, const std::function<bool(const SkillStone&)>& predicate) const {
    // The type is tested first, so the predicate only sees stones of that type. An empty predicate
    // accepts them all.
    return Owned().Where(
        [&](const SkillStone& stone) { return stone.SkillStoneType() == type && (!predicate || predicate(stone)); });
}

SkillStoneController::StoneList SkillStoneController::GetHeroSkillStones(int32_t heroID,
                                                                         config::SkillStoneType type) const {
    const Maybe<HeroData> hero = HeroController::Instance().GetHeroData(heroID);
    return GetSkillStonesByType(
        type, [&](const SkillStone& stone) { return HeroDataHelper::CanEquipSkillStone(hero, &stone); });
}

// Covers the stones of all heroes in the dictionary, not just the fighting one. The UIDs come in
// hero order, so don't rely on them being sorted.
std::vector<int64_t> SkillStoneController::WornUIDs() const {
    std::vector<int64_t> uids;
    for (const auto& [id, hero] : HeroController::Instance().HeroIDToDataDic())
        for (const Ref<SkillStone>& stone : hero->GetSkillStones()) uids.push_back(stone->UID);
    return uids;
}

bool SkillStoneController::IsBagFull() const {
    // With room for 200, both 200 and 201 stones count as full.
    return Owned().Count() >= config::Global::Define()->SkillStoneBagUseSpace;
}

bool SkillStoneController::AddSkillStone(SkillStone& stone) {
    // Runs before the stone is added, and so even if the model then refuses it.
    if (marks_.RequestFirstOfGained(stone.ID)) GAME_LOG_T("红点", "获得新技能石类型，同步数据");
    // A refused stone gets no mark and no quest sync, and the Store handler passes the false on.
    if (!model_->Add(&stone)) return false;
    // Marked before RaiseChanged, so that listeners who ask HasStrongRedDot find the stone already
    // new.
    marks_.SetNew(stone.UID, true);
    if (IsFirstHighestAscendStone(stone)) marks_.RaiseChanged();
    QuestController::Instance().RequestSyncQuest(config::QuestOccasion::SkillStoneObtain);
    return true;
}

// --- what can be improved

bool SkillStoneController::CanQuickAscendAny(std::optional<config::SkillStoneType> type) const {
    // Gathered once for the whole search. SkillStone::CanAscend passes no such list, so the two
    // can differ for the same stone.
    const std::vector<int64_t> worn = WornUIDs();
    const int32_t highest = config::Global::Define()->AutoAscendMaxID;
    return std::ranges::any_of(GetAllSkillStones(), [&](const Ref<SkillStone>& stone) {
        // The limit is inclusive and compares row IDs: with a limit of 5, a stone at 5 passes and
        // one at 6 doesn't. This relies on the IDs rising along the ladder. Needs is read last,
        // once the cheaper tests have passed.
        return (!type || stone->SkillStoneType() == type) && stone->AscendID <= highest && !stone->IsMaxAscend() &&
               Owned().Index().CanQuickAscend(stone->Key(), stone->Needs(), worn);
    });
}

bool SkillStoneController::HasAnySkillStoneCanMorph(config::SkillStoneType type) const {
    return std::ranges::any_of(GetAllSkillStones(), [&](const Ref<SkillStone>& stone) {
        return stone->SkillStoneType() == type && stone->CanMorph();
    });
}

// Looks only at what the fighting hero wears; no such hero or an empty slot gives false.
bool SkillStoneController::EquippedSkillStoneCanMorph(config::SkillStoneType type) const {
    const Maybe<HeroData> hero = HeroController::Instance().GetFightHeroData();
    const Maybe<SkillStone> stone = hero ? hero->GetEquippedSkillStoneByType(type) : nullptr;
    return stone && stone->CanMorph();
}

// --- new marks

void SkillStoneController::ViewSkillStoneID(int64_t uid) {
    // Stops a stone that is viewed again from being logged and unset a second time.
    if (!marks_.IsNew(uid)) return;
    GAME_LOG("查看新的技能石UID:{0}", uid);
    marks_.Unset({uid});
}

void SkillStoneController::RequestSkillStoneStuffNewState() {
    const auto receive = [this](const auto& reply) {
        if (!reply) {
            GAME_WARNING("请求技能石物品'新'标识信息返回错误code{0}, obj == NULL?{1}", reply.Code, !reply.Get());
            return;
        }
        // Reached only with a valid reply, so a failed request leaves the old marks in place.
        // Clearing first drops marks that the reply no longer mentions.
        marks_.ClearNew();
        for (const auto& [uid, isNew] : reply->Vals) marks_.SetNew(uid, isNew);
        std::vector<int64_t> worn = WornUIDs();
        // Wearing a stone counts as having seen it. If the reply marks 1 and 2 as new and heroes
        // wear 2 and 3, only 2 is left here to unset, and 1 stays new.
        std::erase_if(worn, [this](int64_t uid) { return !marks_.IsNew(uid); });
        marks_.Unset(worn);
        // Raised once at the end, so listeners don't react to marks that are half replaced.
        marks_.RaiseChanged();
    };
    requests_->Ask<protocol::MessageID::GetStuffNew>({.GoodsType = static_cast<int32_t>(GoodsType::SkillStone)},
                                                     receive, {.useMask = false, .timeoutSeconds = 0});
}

bool SkillStoneController::HasStrongRedDot(const SkillStone& stone) const {
    return IsNewSkillStone(stone.UID) && IsFirstHighestAscendStone(stone);
}

void SkillStoneController::ClearUselessStrongRedDotData() {
    // Ownership decides which marks are still of use, so the stones must be loaded first; against
    // an empty model every UID would look unowned.
    marks_.ClearUselessFirstUIDs([this](int64_t uid) { return HasSkillStone(uid); });
}

} // namespace client
