/*
 * Keeps the client's copy of the player's retinues in step with the server. A change of line-up,
 * an ascension or a reset goes out as a request, and the model changes only when a successful
 * reply arrives; events and UI commands then tell the rest of the client. Handlers that need a
 * retinue look it up again by unique id, as it may have gone while the request was under way. The
 * "new" marks are held here as a set of unique ids, while the owned items, the line-up and the ids
 * already shown are held in the model.
 */
#include "client/features/heroes/retinues/RetinueController.h"

#include "base/EngineLog.h"
#include "base/Text.h"
#include "client/features/heroes/ascension/AscendWrapper.h"
#include "client/features/heroes/ascension/views/AscendResultViews.h"
#include "client/features/heroes/retinues/RetinueEvents.h"
#include "client/features/heroes/roster/HeroEvents.h"
#include "client/features/heroes/weapons/WeaponEvents.h"
#include "client/features/items/popups/PopupEvents.h"
#include "client/features/items/rewards/RewardFlow.h"
#include "client/features/items/stuff/FodderController.h"
#include "client/features/items/stuff/SettlementController.h"
#include "client/features/items/stuff/StuffKinds.h"
#include "client/features/items/stuff/StuffTranslator.h"
#include "client/services/AskAndApply.h"
#include "client/services/NamedSteps.h"
#include "client/ui/common/MessageBoxView.h"
#include "config/AttributeColumns.h"
#include "config/DataTableManager.h"
#include "config/Global.h"
#include "config/records/GlobalDefine.h"
#include "config/records/RetinueAscendDefine.h"
#include "config/records/RetinueDefine.h"
#include "config/records/RoleDefine.h"
#include "framework/event/EventDispatcher.h"

#include <algorithm>

namespace client {

CONTROLLER(RetinueController)

NAMED_STEP_WITH(RetinueController, InitByServerData, protocol::InitGameInventoryDataS2C) {
    RetinueController::Instance().InitByServerData(data.Stuff.OrEmpty().Retinue.OrEmpty());
}
// The owned retinues have to be in the model before this reply is applied, because marks for
// unique ids that the model can't find are dropped.
NAMED_STEP(RetinueController, RequestRetinueStuffNewState) {
    RetinueController::Instance().RequestRetinueStuffNewState();
}

using config::Attribute;
using config::AttributePrefix;
using config::ItemChangeReason;
using protocol::MessageID;

namespace {

// The retinue kind's store hook, which brings received items into AddRetinue. An item that
// AsOwnedStuff can't turn into an owned retinue is reported as not stored.
bool StoreRetinue(StuffData& stuff, ItemChangeReason reason, const ItemChangeArgs&) {
    RetinueData* retinue = AsOwnedStuff<RetinueData>(stuff);
    return retinue && RetinueController::Instance().AddRetinue(retinue, reason);
}

// The attributes for which retinue rows have a column such as "Fight_Attack", in the order of the columns.
std::vector<Attribute> RetinueColumnsWith(std::string_view prefix) {
    std::vector<Attribute> attributes;
    // Takes the attributes from the table's own field names, so a new column needs no change here.
    // With the prefix "Fight_", the field "Fight_Attack" leaves "Attack", which is then parsed as
    // an Attribute; a remainder that names no attribute is skipped.
    for (const FieldInfo& field : TypeOf<config::RetinueDefine>().fields())
        if (field.name.starts_with(prefix))
            if (const auto attribute = ParseEnum<Attribute>(field.name.substr(prefix.size())))
                attributes.push_back(*attribute);
    return attributes;
}

// Shared by the three table lookups below. A missing row and a row without the column both give 0,
// so callers can't tell these cases apart.
template <class Row>
float RateInRow(Maybe<const Row> row, Attribute attribute, AttributePrefix prefix) {
    return row ? config::AttributeOf(*row, attribute, prefix).value_or(0) : 0;
}

} // namespace

// Supplies the storing side of the retinue kind; RetinueData.cpp registers how one is made, read
// from a message and copied.
STUFF_KIND(
    Retinue, .Store = &StoreRetinue, .IsBagFull = [] { return RetinueController::Instance().IsBagFull(); })

void RetinueController::OnModuleUninitialize() {
    // The reply handlers capture `this` and write to the model and the marks, so outstanding
    // requests are cancelled before the state is cleared.
    requests_.Cancel();
    RemoveAllNewState();
}

// Loads the owned retinues and the line-up from the login data, then the ids already shown from
// the local archive. The "new" marks are not part of this data and come with
// RequestRetinueStuffNewState.
void RetinueController::InitByServerData(const protocol::RetinueData& data) {
    model_->InitByData(data);
    model_->LoadShownNewRetinues();
}

// --- owned retinues

RetinueController::Retinues RetinueController::GetAllRetinueData(
    const std::function<bool(const RetinueData&)>& match) const {
    Retinues retinues;
    // An empty `match` accepts all of them. The result holds its own references, so a caller may
    // add or remove retinues while walking through it.
    for (const auto& [uid, retinue] : model_->UIDToRetinueData())
        if (!match || match(*retinue)) retinues.push_back(retinue);
    return retinues;
}

// Compares content as well as unique id: a preview is refused outright, and so is an object whose
// step differs from that of the owned one, such as a copy taken before an ascension.
bool RetinueController::IsPlayerOwnedRetinue(const RetinueBase& retinue) const {
    const Maybe<RetinueData> owned = model_->Find(retinue.UID);
    return owned && !dynamic_cast<const RetinuePreviewData*>(&retinue) && owned->ID == retinue.ID &&
           owned->AscendID() == retinue.AscendID();
}

bool RetinueController::IsBagFull() const {
    // Counts all owned retinues, those in the line-up included. With a limit of 50, the bag is
    // full at 50 and not only at 51.
    return std::ssize(model_->UIDToRetinueData()) >= config::Global::Define()->RetinueBagUseSpace;
}

bool RetinueController::AddRetinue(RetinueData* retinue, ItemChangeReason reason) {
    const bool isAdded = model_->AddRetinue(retinue, reason);
    // Marks it as new only if the model took it. The model refuses null and a unique id already
    // owned, so `retinue` is not null here and a repeated delivery doesn't bring back a cleared
    // mark.
    if (isAdded) AddNew(*retinue);
    // Sent even when nothing was added.
    EventDispatcher::TriggerEvent(EventDef::RefreshRetinueRedDot);
    return isAdded;
}

// Sends no red dot event, so that a caller removing several retinues isn't forced to refresh after
// each one; the overload below sends it.
bool RetinueController::RemoveRetinue(int64_t uid, ItemChangeReason reason) {
    VacateSlotsOf(uid); // first, so that listeners of the removal don't find it in the line-up
    return model_->RemoveRetinue(uid, reason);
}

bool RetinueController::RemoveRetinue(const RetinueData& retinue, ItemChangeReason reason) {
    // The model may hold the last reference to `retinue`, so nothing reads it after this call.
    const bool isRemoved = RemoveRetinue(retinue.UID, reason);
    EventDispatcher::TriggerEvent(EventDef::RefreshRetinueRedDot);
    return isRemoved;
}

// --- the line-up

void RetinueController::VacateSlotsOf(int64_t uid) {
    for (Ref<RetinueData>& slot : model_->ActiveRetinue)
        if (slot && slot->UID == uid) slot = nullptr;
}

bool RetinueController::FitsLineUp(const RetinueBase& retinue) const {
    // Compares the retinue id and not the unique id, so a second copy of a kind already in the
    // line-up doesn't fit. Empty slots are passed over.
    return std::ranges::none_of(ActiveRetinue(),
                                [&](const auto& one) { return one && one->RetinueID() == retinue.RetinueID(); });
}

bool RetinueController::HasCandidateForLineUp() const {
    // Retinues already in the line-up need no separate test: each finds its own kind there and
    // fails FitsLineUp.
    return std::ranges::any_of(model_->UIDToRetinueData(),
                               [this](const auto& entry) { return FitsLineUp(*entry.second); });
}

// Puts a retinue into a slot once the server agrees. Moving it from slot 2 to slot 0 empties slot
// 2, and whichever retinue stood in slot 0 leaves the line-up.
void RetinueController::RequestRetinueFight(int32_t index, const RetinueBase& target, Action callback) {
    // The handler keeps the unique id by value, because `target` may no longer exist when the
    // reply comes.
    const auto apply = [=, this, uid = target.UID](const auto& reply) {
        const Ref<RetinueData> retinue = model_->Find(uid).Get();
        // The index is tested here, against the line-up as it is now. A negative index must be
        // stopped before the cast to size_t, which would turn it into a huge position.
        if (!reply || !retinue || index < 0 || index >= std::ssize(ActiveRetinue())) return;
        VacateSlotsOf(uid); // in two slots its affixes would count twice
        model_->ActiveRetinue[static_cast<size_t>(index)] = retinue;
        RemoveNewState(*retinue);
        AnnounceLineUp(callback);
    };
    requests_.Ask<MessageID::SetRetinue>({.RetinueIndex = index, .RetinueUid = target.UID}, apply,
                                         {.failureLog = "请求操作随从位置失败,Code为:{0}"});
}

// Frees the slot that the retinue holds. If it holds none, an error is logged, nothing is sent and
// `callback` isn't called.
void RetinueController::RetinueLeave(const RetinueBase& retinue, Action callback) {
    const auto slot =
        std::ranges::find_if(ActiveRetinue(), [&](const auto& one) { return one && one->UID == retinue.UID; });
    if (slot == ActiveRetinue().end()) return EngineLog::Error("想要下场的随从并不在出战和助战队伍中");
    const auto index = static_cast<int32_t>(slot - ActiveRetinue().begin());
    const auto apply = [=, this](const auto& reply) {
        if (!reply) return;
        // Clears the slot by the index that was sent, whatever retinue it holds by then, because
        // the index is all that the request names.
        model_->ActiveRetinue.at(static_cast<size_t>(index)) = nullptr;
        AnnounceLineUp(callback);
    };
    requests_.Ask<MessageID::SetRetinue>({.RetinueIndex = index}, apply, {.failureLog = "请求下场随从失败,Code={0}"});
}

// Called after the slots have changed, so that the callback and the views read the new line-up.
// The callback runs before the commands go out.
void RetinueController::AnnounceLineUp(const Action& callback) {
    if (callback) callback();
    SendCmd(UICMD::RefreshRetinueMainView);
    SendCmd(UICMD::CloseRetinuePopupView);
    SendCmd(UICMD::OnActiveRetinueChange);
}

// --- ascension

bool RetinueController::HasCanAscend() const {
    return std::ranges::any_of(model_->UIDToRetinueData(), [](const auto& entry) { return entry.second->CanAscend(); });
}

bool RetinueController::HasCanQuickAscend() const {
    return std::ranges::any_of(model_->UIDToRetinueData(),
                               [](const auto& entry) { return entry.second->CanQuickAscend(); });
}

// Tells whether `mat` can be spent on the next step of `main`. Fodder has to be the one that the
// current step's row names; another retinue is judged by its key against the needs of `main`, and
// never fits once the last step is reached. A null `mat` fails both casts and gives false.
bool RetinueController::CheckIsAscendMat(const RetinueData& main, const StuffData* mat) {
    if (dynamic_cast<const Fodder*>(mat)) return mat->ID == main.AscendDefine()->GeneralNeedFodderID;
    const auto* other = dynamic_cast<const RetinueData*>(mat);
    return other && !main.IsMaxAscendID() && main.Needs().AcceptsByHand(main.Key(), other->Key());
}

// Raises one retinue by a step, paying with other retinues and fodder. The costs are booked
// locally only after the server has accepted them.
void RetinueController::RequestAscendRetinueData(int64_t retinueUID, std::vector<int64_t> costUID,
                                                 std::vector<Ref<Fodder>> fodderList, Action callback, bool force) {
    const auto isUsedUp = [&](const Ref<RetinueData>& one) { return one && std::ranges::count(costUID, one->UID) > 0; };
    // Only support slots lead to the question; a cost that stands in the fighting slot doesn't.
    // The message box handler holds copies of the arguments and calls again with `force` set, so
    // the question isn't asked twice.
    if (!force && std::ranges::any_of(SupportRetinues(), isUsedUp))
        return MessageBoxView::Show(config::MessageType::RetinueQuickAscendUseSupportRetinueWarning, [=] {
            Instance().RequestAscendRetinueData(retinueUID, costUID, fodderList, callback, true);
        });

    std::vector<std::pair<int32_t, int32_t>> fodderCosts; // the caller's items may change before the reply
    // Summed in 64 bits so that large stacks can't overflow, and brought into the item count range
    // only when sent. Stacks of 3 and 5 are sent as 8, while `fodderCosts` keeps them apart for
    // booking.
    int64_t fodderNum = 0;
    for (const Ref<Fodder>& fodder : fodderList) {
        fodderCosts.emplace_back(fodder->ID, fodder->Num);
        fodderNum += fodder->Num;
    }
    const auto apply = [=, this](const auto& reply) {
        if (!reply) return;
        // The step rises by one, and never past the last. The costs below are booked even if the
        // retinue is gone, since the server has already taken them.
        if (const Ref<RetinueData> retinue = model_->Find(retinueUID).Get(); retinue && !retinue->IsMaxAscendID()) {
            model_->SetAscendID(retinueUID, retinue->AscendID() + 1);
            RemoveNewState(*retinue);
        }
        // This also takes used-up retinues out of the line-up.
        for (const int64_t uid : costUID) RemoveRetinue(uid, ItemChangeReason::Other);
        for (const auto& [id, num] : fodderCosts) FodderController::Instance().Cost(id, num, ItemChangeReason::Other);
        RetinueAscendAttrView::Show(retinueUID);
        if (callback) callback();
        SendCmd(UICMD::RefreshRetinueMainView);
        SendCmd(UICMD::RefreshHeroInfo);
    };
    requests_.Ask<MessageID::RetinueAscend>(
        {.Uid = retinueUID, .CostUids = costUID, .FodderNum = ClampItemCount(fodderNum)}, apply,
        {.failureLog = "请求合成随从失败,Code={0}"});
}

void RetinueController::RequestResetQuality(const RetinueData& retinue) {
    const auto apply = [this, uid = retinue.UID](const auto& reply) {
        const Ref<RetinueData> owned = model_->Find(uid).Get();
        // Tests the code and not the reply's content, so a success without a body still resets the
        // step. ReceiveResetQuality therefore has to cope with a null `reply`.
        if (reply.Code == protocol::Code::Success && owned) ReceiveResetQuality(*owned, reply.Get());
    };
    requests_.Ask<MessageID::RetinueRecycle>({.Uid = retinue.UID}, apply,
                                             {.failureLog = "Resetting a retinue failed: {0}"});
}

void RetinueController::ReceiveResetQuality(RetinueData& retinue, const protocol::RetinueRecycleS2C* reply) {
    SendCmd(UICMD::OnActiveReturnMaterial);
    // Done before the reward window opens, so that the retinue, which is put into the list by
    // reference, appears there at its reset step.
    model_->SetAscendID(retinue.UID, retinue.GetMinResetAscendID());
    if (reply) {
        StuffData::Stuffs refund = StuffTranslator::ToGamePlay(reply->Recycle);
        refund.emplace(refund.begin(), &retinue);
        refund = SortByCultivation(std::move(refund), config::GoodsType::Retinue);
        RewardFlow::Show(refund, {}, RewardFlow::Window::ReturnRecycleResource1);
        SettlementController::Instance().AddStuffs(refund, ItemChangeReason::Other);
        // Collected after AddStuffs, because storing a retinue through AddRetinue marks it as new.
        // These came from a reset, so their marks are cleared here and on the server.
        std::vector<int64_t> uids;
        for (const Ref<StuffData>& item : refund)
            if (item->Type == config::GoodsType::Retinue) uids.push_back(item->UID);
        RequestUnsetRetinueStuffNewState(uids);
    }
    SendCmd(UICMD::OnRetinueBagChange);
    SendCmd(UICMD::OnHeroAttributeChanged);
}

// Asks what a reset would give back and only converts the answer; the model and the bag stay as
// they are.
Task<std::optional<StuffData::Stuffs>> RetinueController::RequestResetRetinuePreviewStuff(int64_t uid) {
    const auto convert = [](const auto& reply) {
        return reply ? std::optional(StuffTranslator::ToGamePlay(reply->Recycle)) : std::nullopt;
    };
    return AskAndApply<MessageID::RetinueRecyclePreview>(
        requests_, {.Uid = uid}, convert,
        {.failureLog = "请求随从降品预览信息出错,Code{0}", .guard = RequestGuard::None});
}

// --- attribute rates

const std::vector<Attribute>& RetinueController::FightRetinueAttributes() {
    // Built on the first call and kept, so the table's fields are searched once. The reference
    // stays valid until the program ends.
    static const std::vector<Attribute> attributes = RetinueColumnsWith("Fight_");
    return attributes;
}

const std::vector<Attribute>& RetinueController::SupportRetinueAttribute() {
    static const std::vector<Attribute> attributes = RetinueColumnsWith("Help_");
    return attributes;
}

float RetinueController::GetAscendAttributeValue(int32_t ascendID, Attribute attribute) {
    return RateInRow(config::DataTableManager::Instance().ConfigData()->GetRetinueAscendByID(ascendID), attribute,
                     AttributePrefix::Mul);
}

float RetinueController::GetRoleAttributeValue(int32_t roleID, Attribute attribute) {
    return RateInRow(config::DataTableManager::Instance().ConfigData()->GetRoleByID(roleID), attribute,
                     AttributePrefix::None);
}

float RetinueController::GetRetinueAttributeValue(int32_t retinueID, Attribute attribute, bool isFight) {
    return RateInRow(config::DataTableManager::Instance().ConfigData()->GetRetinueByID(retinueID), attribute,
                     isFight ? AttributePrefix::Fight : AttributePrefix::Help);
}

// Combines the table rates for both roles. The ascension factor scales the retinue's own rate, and
// the role's rate is added unscaled, for fighting only. With a fight rate of 2, a support rate of
// 1, a factor of 1.5 and a role rate of 0.5, the results are 3.5 and 1.5.
std::vector<RetinueAttr> RetinueController::GetAttributeByIDAndAscendID(int32_t retinueID, int32_t ascendID,
                                                                        const std::vector<Attribute>& attributes) {
    const auto row = config::DataTableManager::Instance().ConfigData()->GetRetinueByID(retinueID);
    if (!row) return {};
    std::vector<RetinueAttr> rates;
    for (const Attribute type : attributes) {
        // A missing ascension row gives a factor of 0. All support rates are then 0 and the list
        // comes out empty.
        const float factor = GetAscendAttributeValue(ascendID, type);
        const float fight =
            GetRetinueAttributeValue(retinueID, type, true) * factor + GetRoleAttributeValue(row->RoleID, type);
        const float support = GetRetinueAttributeValue(retinueID, type, false) * factor;
        if (fight != 0 && support != 0) rates.push_back({type, fight, support});
    }
    return rates;
}

// --- "new" marks

bool RetinueController::IsOutsideNewTag(const RetinueBase& retinue) const {
    // The mark belongs to one item, but having been shown belongs to its id: a second copy of a
    // kind already seen is new without getting this tag.
    return IsNew(retinue) && !model_->ShownNewRetinueID().contains(retinue.ID);
}

bool RetinueController::HasAnyStrongRedDot() const {
    return AnyNew(&RetinueController::HasStrongRedDot);
}

bool RetinueController::HasAnyOutsideNewTag() const {
    return AnyNew(&RetinueController::IsOutsideNewTag);
}

bool RetinueController::AnyNew(bool (RetinueController::*test)(const RetinueBase&) const) const {
    // Removing a retinue leaves its unique id in the set, so ids that the model no longer finds
    // are passed over.
    return std::ranges::any_of(newRetinueUIDs_, [&](int64_t uid) {
        const Maybe<RetinueData> retinue = model_->Find(uid);
        return retinue && (this->*test)(*retinue);
    });
}

void RetinueController::AddShownNewRetinue(const Retinues& retinues) {
    std::vector<int64_t> ids;
    // Stores item ids and not unique ids, to match the test in IsOutsideNewTag.
    for (const Ref<RetinueData>& retinue : retinues) ids.push_back(retinue->ID);
    model_->AddShownNewRetinue(ids);
}

void RetinueController::RemoveNewState(const RetinueBase& retinue) {
    // The test avoids a message and a refresh when there is no mark to clear.
    if (IsNew(retinue)) RequestUnsetRetinueStuffNewState({retinue.UID});
}

void RetinueController::RequestRetinueStuffNewState() {
    const auto apply = [this](const auto& reply) {
        if (!reply) return;
        for (const auto& [uid, isNew] : reply->Vals)
            if (const Maybe<RetinueData> retinue = model_->Find(uid)) retinue->SetNew(isNew);
        // A retinue already in the line-up needs no attention drawn to it, so its mark is cleared
        // as soon as the marks arrive.
        std::vector<int64_t> inLineUp;
        for (const Ref<RetinueData>& retinue : ActiveRetinue())
            if (retinue && IsNew(*retinue)) inLineUp.push_back(retinue->UID);
        RequestUnsetRetinueStuffNewState(inLineUp);
        EventDispatcher::TriggerEvent(EventDef::RefreshRetinueRedDot);
    };
    requests_.Ask<MessageID::GetStuffNew>({.GoodsType = static_cast<int32_t>(config::GoodsType::Retinue)}, apply,
                                          {.useMask = false});
}

// Clears the marks here at once and tells the server without waiting for an answer. Unique ids
// without a mark do no harm, as erasing them from the set changes nothing.
void RetinueController::RequestUnsetRetinueStuffNewState(const std::vector<int64_t>& uids) {
    protocol::UnsetStuffNewC2S request{.GoodsType = static_cast<int32_t>(config::GoodsType::Retinue)};
    for (const int64_t uid : uids) {
        request.Vals[uid] = false;
        newRetinueUIDs_.erase(uid);
    }
    network::NetManager::Send<MessageID::UnsetStuffNew>(request);
    EventDispatcher::TriggerEvent(EventDef::RefreshRetinueRedDot);
    SendCmd(UICMD::RefreshRetinueBagView);
}

} // namespace client
