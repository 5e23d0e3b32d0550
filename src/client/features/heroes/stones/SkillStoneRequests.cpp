// The requests of SkillStoneController. Replies are applied in callbacks that belong to the controller, so they take
// effect even if the window that awaits them has closed.
#include "base/Logger.h"
#include "client/features/heroes/stones/SkillStoneController.h"
#include "client/features/heroes/stones/SkillStoneEvents.h"
#include "client/features/heroes/stones/SkillStoneHelper.h"
#include "client/features/items/stuff/FodderController.h"
#include "client/features/items/stuff/SettlementController.h"
#include "client/features/items/stuff/StuffTranslator.h"
#include "client/features/items/tokens/TokenController.h"
#include "client/features/progress/guide/GuideController.h"
#include "client/features/progress/quests/QuestController.h"
#include "client/services/GrowthSound.h"
#include "client/services/Requests.h"
#include "config/enums/QuestOccasion.h"
#include "framework/event/EventDispatcher.h"

namespace client {

using config::ItemChangeReason;
using protocol::MessageID;

namespace {

// Leaves the guard and the mask at their defaults; the preview request changes the guard
// afterwards. Callers that pass no failure line report the failure in their own callback.
RequestOptions StoneRequest(std::string_view failureLog = {}) {
    return {.failureLog = failureLog, .timeoutSeconds = 0};
}

// For failure lines that also tell whether the reply had a body.
template <MessageID Id>
bool StoneRequestFailed(const Response<Id>& reply, std::string_view log) {
    // A duplicate is kept out of the log but still counts as failed, so the caller must stop in
    // either case. The line gets the code as {0} and whether the body is missing as {1}.
    if (!reply && !reply.IsDuplicate) GAME_ERROR(log, reply.Code, !reply.Get());
    return !reply;
}

// Adds the items to the player's stores, so it may run only once per reply. The returned list
// holds the same objects that were handed over, not copies.
StuffData::Stuffs GrantStoneRefund(const std::vector<protocol::Stuff>& recycle) {
    const StuffData::Stuffs refund = StuffTranslator::ToGamePlay(recycle);
    SettlementController::Instance().AddStuffs(refund, ItemChangeReason::Other);
    return refund;
}

std::string StuffLines(const StuffData::Stuffs& stuffs) {
    std::string lines;
    for (const Ref<StuffData>& stuff : stuffs) lines += stuff->Format();
    return lines;
}

} // namespace

// Returns null, and keeps the old stone, if the record is unusable.
Ref<SkillStone> SkillStoneController::Replace(const protocol::SkillStone& record) {
    const Ref<SkillStone> stone = ToSkillStone(record);
    // Checked before the removal below, since otherwise an unusable record would cost the player
    // the old stone.
    if (stone->UID == 0 || !stone->IsConfigured()) return nullptr;
    // Raises SkillStoneRemoved and then SkillStoneAdded; a listener to the first finds no stone
    // with this id. It goes to the model directly, because AddSkillStone would mark the stone as
    // new.
    model_->Remove(stone->UID);
    model_->Add(stone);
    return stone;
}

void SkillStoneController::RequestLockSkillStone(int64_t stoneUID, bool isLock, Action callback) {
    const Maybe<SkillStone> stone = GetSkillStone(stoneUID);
    // A request for the state that is already shown ends here, without running the callback.
    if (!stone || stone->IsLock == isLock) return;
    // Must come before the change below, as it records the server's state. try_emplace keeps an
    // existing entry, so a second toggle only raises the count. Example: an unlocked stone is
    // locked, then unlocked, before any reply. The entry holds confirmed = false and requests = 2.
    // If the lock succeeds, confirmed becomes true; if the unlock is then refused, the count
    // reaches 0 and the stone goes back to locked.
    pendingLocks_.try_emplace(stoneUID, PendingLock{stone->IsLock}).first->second.requests++;
    stone->IsLock = isLock;
    // There is no mask, so the player may toggle again before the reply. The last reply settles the state.
    const auto receive = [=, this](const auto& reply) {
        // The entry must exist here: every request counted itself in, and only the last reply
        // erases it. This relies on exactly one reply per request.
        PendingLock& pending = pendingLocks_.at(stoneUID);
        if (reply)
            pending.confirmed = isLock;
        else
            GAME_WARNING("技能石上锁消息LockSkillStone失败");
        if (--pending.requests == 0) {
            // Looked up again because the stone may have been consumed or replaced since the
            // request. The entry is erased either way.
            if (const Maybe<SkillStone> owned = GetSkillStone(stoneUID)) owned->IsLock = pending.confirmed;
            // `pending` refers into the map and is invalid after this, so nothing below may read
            // it.
            pendingLocks_.erase(stoneUID);
        }
        SendCmd(UICMD::SkillFodderChanged);
        if (reply && callback) callback();
    };
    requests_->Ask<MessageID::LockSkillStone>({.Uid = stoneUID, .Lock = isLock}, receive,
                                              {.guard = RequestGuard::None, .useMask = false, .timeoutSeconds = 0});
}

// --- enhancing

void SkillStoneController::RequestEnhanceSkillStone(int64_t stoneUID, bool fastForward, Action callback) {
    // Handed to RequestSyncQuest for both of its callbacks, so views and the caller are told by
    // way of the quest sync and not straight after the payment.
    const auto announce = [=, this] {
        SendCmd(UICMD::SkillStoneEnhance);
        EventDispatcher::TriggerEvent(EventDef::OnHeroSkillStoneChanged);
        if (callback) callback();
    };
    const auto receive = [=, this](const auto& reply) {
        const Ref<SkillStone> stone = GetSkillStone(stoneUID).Get();
        // If the stone has gone in the meantime, nothing is paid and the callback doesn't run.
        if (!reply || !stone) return;
        const int32_t levels = PayLevels(*stone, fastForward);
        PlayGrowthSound(GrowthOf(levels));
        QuestController::Instance().RequestSyncQuest(config::QuestOccasion::SkillStoneStrengthen, announce, announce);
        // Counts levels and not requests: a fast-forward from 3 to 7 adds 4.
        GuideController::Instance().SkillStoneStrengthenTimes() += levels;
    };
    requests_->Ask<MessageID::SkillStoneStrengthen>({.Uid = stoneUID, .IsQuick = fastForward}, receive,
                                                    StoneRequest("技能石强化失败，Code:{0};"));
}

// The reply has no body, so the client repeats the server's computation. Returns the levels gained.
int32_t SkillStoneController::PayLevels(SkillStone& stone, bool fastForward) {
    constexpr auto Reason = ItemChangeReason::SkillStoneUpgradeConsume;
    const int32_t from = stone.EnhanceLv;
    if (!fastForward) {
        // Both amounts are read before the level goes up, so that they belong to the level being
        // left and not to the one just reached.
        const int32_t gold = stone.GrowCostGoldNum();
        const int32_t fodder = stone.GrowCostFodderNum();
        stone.EnhanceLv++;
        TokenController::Instance().UseToken(config::Token::Gold, gold, Reason);
        FodderController::Instance().Cost(stone.GrowCostFodderID(), fodder, ItemChangeReason::Other);
        return 1;
    }
    Stuffs price;
    int32_t level = 0;
    // Uses what the client holds at the time of the reply, so it has to run while the stone still
    // has its old level and nothing has been deducted. If no level is affordable, it pays nothing
    // and reports 0.
    if (!SkillStoneHelper::CanFastForwardEnhance(&stone, price, level)) return 0;
    GAME_LOG("一键升级技能石");
    stone.EnhanceLv = level;
    for (const Ref<StuffData>& cost : price) {
        SettlementController::Instance().CostStuff(*cost, Reason);
        GAME_LOG("消耗{0}", cost->Format());
    }
    return level - from;
}

// --- ascension

void SkillStoneController::RequestAscendSkillStone(int64_t stoneUID, const std::vector<int64_t>& costStonesUID,
                                                   const std::vector<Ref<Fodder>>& fodderList,
                                                   Delegate<void(SkillStone*, const Stuffs&)> callback) {
    int32_t fodderNum = 0;
    // Adds in 64 bits and clamps after each item, so the sum can't overflow. The request sends
    // only this total, without ids, so the list must consist of the fodder that the stone's step
    // asks for.
    for (const Ref<Fodder>& fodder : fodderList) fodderNum = ClampItemCount(int64_t{fodderNum} + fodder->Num);
    const auto receive = [=, this](const auto& reply) {
        // Tests the code and not the reply itself, because a success without a body has still used
        // up the materials. The lines below ask separately whether there is a body.
        if (reply.Code != protocol::Code::Success) return;
        GuideController::Instance().SkillStoneAscendTimes()++;
        QuestController::Instance().RequestSyncQuest(config::QuestOccasion::SkillStoneAscend);
        for (const int64_t material : costStonesUID) model_->Remove(material);
        // Has to precede Replace: the old object still knows the fodder of the step just paid,
        // while the new one would name that of its next step.
        if (const Maybe<SkillStone> old = GetSkillStone(stoneUID); old && fodderNum > 0)
            FodderController::Instance().Cost(old->Needs().FodderID, fodderNum, ItemChangeReason::Other);
        const Ref<SkillStone> stone = reply ? Replace(reply->Stone.OrEmpty()) : nullptr;
        const Stuffs returned = reply ? GrantStoneRefund(reply->Recycle) : Stuffs();
        // Covers both a missing body and a record that Replace refused. The old stone then stays,
        // the materials are gone all the same, and the callback doesn't run.
        if (!stone)
            GAME_ERROR("AscendSkillStone消息返回空包");
        else if (callback)
            callback(stone, returned);
        SendCmd(UICMD::SkillFodderChanged);
        // Clears the marks of the consumed stones as well as that of the ascended one, which keeps
        // its unique id.
        std::vector<int64_t> seen = costStonesUID;
        seen.push_back(stoneUID);
        marks_.Unset(seen);
        QuestController::Instance().RequestSyncQuest(config::QuestOccasion::SkillStoneObtain);
    };
    requests_->Ask<MessageID::AscendSkillStone>({.Uid = stoneUID, .CostUid = costStonesUID, .FodderNum = fodderNum},
                                                receive, StoneRequest("技能石合成失败, code: {0}"));
}

Task<QuickAscendResult> SkillStoneController::RequestQuickAscend(config::SkillStoneType type) {
    // The copy that the callback captures completes the same task that is returned below. A
    // refusal completes it too, with a default result, so the awaiting code isn't left hanging.
    const TaskSource<QuickAscendResult> result;
    const auto receive = [=, this](const auto& reply) {
        if (!reply) GAME_WARNING("技能石一键合成消息服务器返回{0}", reply.Code);
        result.Complete(reply ? ApplyQuickAscension(*reply, type) : QuickAscendResult());
    };
    // Answers at once, without a request, if no stone of any type can ascend. An unnamed type
    // therefore throws only when there is something to ascend.
    if (!HasAnyStoneCanQuickAscend())
        result.Complete(QuickAscendResult());
    else if (!IsNamed(type))
        throw ArgumentOutOfRangeException("还未实现该类型的一键合成接口");
    else
        requests_->Ask<MessageID::SkillStoneQuickAscend>({.StoneType = static_cast<protocol::SkillStoneType>(type)},
                                                         receive, StoneRequest());
    return result.GetTask();
}

// The reply lists all stones, but those of the other types may be older than what the client has: the requests for
// several types are in flight together, and their replies come in any order.
QuickAscendResult SkillStoneController::ApplyQuickAscension(const protocol::SkillStoneQuickAscendS2C& reply,
                                                            config::SkillStoneType type) {
    // The refund is granted before the list is checked, so returned items reach the player even if
    // the reply has no list.
    QuickAscendResult result{.IsDone = true, .Returned = GrantStoneRefund(reply.Recycle)};
    if (!reply.SkillStone) { // which doesn't mean that every stone was used up
        GAME_ERROR("The reply to a quick ascension lists no skill stones.");
        return result;
    }
    // Starts from the client's own stones of the other types; those of `type` come from the reply
    // alone, so whatever it omits is gone. With A1, A2 and A3 of `type` and B1 of another, a reply
    // that lists A1 and B1 leaves the client's B1 and the new A1.
    StoneList stones = Owned().Where([type](const SkillStone& stone) { return stone.SkillStoneType() != type; });
    std::vector<int64_t> ascendedUIDs;
    std::string uidLines;
    for (const auto& [uid, record] : reply.SkillStone->Own) {
        const Ref<SkillStone> now = ToSkillStone(record);
        if (!now || !now->IsConfigured() || now->SkillStoneType() != type) continue;
        stones.push_back(now);
        const Maybe<SkillStone> old = GetSkillStone(record.Uid);
        if (!old) GAME_ERROR("服务器一键合成怎么还会生成新的UID{0}技能石，请检查下", record.Uid);
        // Only a stone that was owned before and has risen counts as ascended; one with an unknown
        // id is kept but not reported. The comparison needs the old stones, so it must be done
        // before ReplaceAll.
        if (!old || old->AscendID >= record.AscendId) continue;
        ascendedUIDs.push_back(record.Uid);
        uidLines += Format("{0}\n", record.Uid);
    }
    marks_.Unset(ascendedUIDs);
    model_->ReplaceAll(stones);
    // Looked up in the model after the replacement, so the result holds the objects that are now
    // owned.
    for (const int64_t uid : ascendedUIDs)
        if (const Maybe<SkillStone> stone = GetSkillStone(uid)) result.Ascended.push_back(stone.Get());
    GAME_LOG("{0}{1}母版技能石UID：\n{2}", result.Returned.empty() ? "" : "技能石一键合成被动返还资源：\n",
             StuffLines(result.Returned), uidLines);
    QuestController::Instance().RequestSyncQuest(config::QuestOccasion::SkillStoneObtain);
    return result;
}

// --- re-rolls

void SkillStoneController::RequestResetSkillStoneAffix(int64_t stoneUID, config::AffixesType affixType,
                                                       const StoneList& costSkillStones,
                                                       const std::vector<Ref<Fodder>>& costFodders,
                                                       Delegate<void(int64_t, const Stuffs&)> callback) {
    const Maybe<SkillStone> stone = GetSkillStone(stoneUID);
    if (!stone) return;
    // Refuses a second draw while the first still awaits the player's choice. No callback runs.
    if (stone->HasReplaceTemporaryInitialID()) {
        GAME_WARNING("该技能石有仍未确认洗练的结果");
        return;
    }
    protocol::ResetSkillStoneC2S request{.AffixType = static_cast<int32_t>(affixType), .Uid = stoneUID};
    for (const Ref<SkillStone>& cost : costSkillStones) request.CostStoneUid.push_back(cost->UID);
    // Adds up items that share an id: two entries of one fodder with 2 and 3 become a single 5.
    for (const Ref<Fodder>& cost : costFodders)
        request.Fodders[cost->ID] = ClampItemCount(int64_t{request.Fodders.GetOr(cost->ID)} + cost->Num);
    // The price is read from the request: the view may change its item values before the reply.
    const auto receive = [=, this](const auto& reply) {
        if (StoneRequestFailed(reply, "技能石洗练失败, code: {0}, msg is NULL? {1}")) return;
        // The stone object is exchanged here, which is why the callback gets the unique id.
        const Ref<SkillStone> drawn = Replace(reply->Stone.OrEmpty());
        for (const int64_t material : request.CostStoneUid) model_->Remove(material);
        const Stuffs returned = GrantStoneRefund(reply->Recycle);
        for (const auto& [id, num] : request.Fodders)
            FodderController::Instance().Cost(id, num, ItemChangeReason::Other);
        // By now the materials and the fodder have been deducted and the refund granted, whether
        // or not the new record was usable.
        if (!drawn)
            GAME_ERROR("ResetSkillStone消息返回空包");
        else if (callback)
            callback(drawn->UID, returned);
    };
    requests_->Ask<MessageID::ResetSkillStone>(request, receive, StoneRequest());
}

void SkillStoneController::RequestChooseResetSkillStoneAffix(int64_t stoneUID, bool reset, Action callback,
                                                             Action onFailed) {
    const auto announce = [this] { SendCmd(UICMD::SkillFodderChanged); };
    const auto receive = [=, this](const auto& reply) {
        // These two codes are treated as a settled choice instead of a failure, so that the player
        // isn't stuck with a choice the server doesn't know.
        const bool isNothingPending =
            reply.Code == protocol::Code::ParamError || reply.Code == protocol::Code::SkillStoneNotFound;
        if (!reply && !isNothingPending) {
            // A duplicate ends silently: neither callback runs for it.
            if (onFailed && !reply.IsDuplicate) onFailed();
            return;
        }
        // The new affix is taken only if the server agreed. With reset = true and ParamError this
        // passes false, and the stone keeps its old affix.
        if (const Maybe<SkillStone> stone = GetSkillStone(stoneUID)) stone->SetResetAffixState(reply && reset);
        announce();
        if (callback) callback();
        // The quest sync, which announces a second time, is only for a choice that the server
        // carried out.
        if (!reply) return;
        QuestController::Instance().RequestSyncQuest(config::QuestOccasion::SkillStoneReset, announce);
    };
    requests_->Ask<MessageID::ChoiceResetSkillStoneAffix>(
        {.Uid = stoneUID, .UseReset = reset}, receive,
        StoneRequest("选择洗练结果消息ChoiceResetSkillStoneAffix返回错误，Code{0}"));
}

// --- resets

void SkillStoneController::RequestResetSkillStoneAscend(int64_t stoneUID, Delegate<void(const Stuffs&)> callback) {
    if (!HasSkillStone(stoneUID)) {
        GAME_ERROR("客户端本地没有UID:{0}的技能石,中断降品处理", stoneUID);
        return;
    }
    const auto receive = [=, this](const auto& reply) {
        if (StoneRequestFailed(reply, "技能石降品消息Code:{0}，msg==null?{1}")) return;
        GrantStoneRefund(reply->Recycle);
        Stuffs shown = StuffTranslator::ToGamePlay(reply->Recycle); // not the objects that the stores now own
        std::vector<int64_t> seen;
        for (const Ref<StuffData>& stuff : shown)
            if (stuff->Type == config::GoodsType::SkillStone) seen.push_back(stuff->UID);
        // Has to follow the grant, since adding a stone marks it as new; the stones that come back
        // here shouldn't show as such.
        marks_.Unset(seen);
        const Maybe<SkillStone> stone = GetSkillStone(stoneUID);
        if (!stone) return;
        // Inserts the owned object itself, so the list shows the ascension and the level that are
        // set below.
        shown.insert(shown.begin(), stone.Get());
        // Goes through the container and not the field, because OwnedItems also keeps an index
        // that depends on the ascension. If the quality begins at ID 4, a stone at ID 6 goes back
        // to 4.
        model_->SkillStones.SetAscendID(*stone, SkillStoneHelper::GetMinAscendIDAtAscendQuality(stone->Quality()));
        stone->EnhanceLv = 1;
        SendCmd(UICMD::SkillFodderChanged);
        if (callback) callback(shown);
    };
    requests_->Ask<MessageID::SkillStoneRecycle>({.Uid = stoneUID, .Type = protocol::RecycleType::Ascend}, receive,
                                                 StoneRequest());
}

void SkillStoneController::RequestResetSkillStoneEnhanceLv(int64_t stoneUID, Delegate<void(const Stuffs&)> callback) {
    if (!HasSkillStone(stoneUID)) {
        GAME_ERROR("客户端本地没有UID:{0}的技能石,中断降级处理", stoneUID);
        return;
    }
    const auto receive = [=, this](const auto& reply) {
        if (StoneRequestFailed(reply, "技能石降级消息Code:{0}，msg==null?{1}")) return;
        Stuffs shown = GrantStoneRefund(reply->Recycle);
        const Maybe<SkillStone> stone = GetSkillStone(stoneUID);
        if (!stone) return;
        // Logs the client's own figure next to the server's for comparison; only the server's was
        // granted. It must run before the level is set to 1, after which the local refund would be
        // empty.
        GAME_LOG("客户端本地计算验证降级返还材料：\n{0}服务端返回材料:\n{1}",
                 StuffLines(SkillStoneHelper::GetResetEnhanceLvRecycleStuff(stone)), StuffLines(shown));
        stone->EnhanceLv = 1;
        shown.insert(shown.begin(), stone.Get());
        SendCmd(UICMD::SkillFodderChanged);
        EventDispatcher::TriggerEvent(EventDef::OnHeroSkillStoneChanged);
        if (callback) callback(shown);
    };
    // The same message serves the ascension reset; Type alone tells the two apart.
    requests_->Ask<MessageID::SkillStoneRecycle>({.Uid = stoneUID, .Type = protocol::RecycleType::Strengthen}, receive,
                                                 StoneRequest());
}

Task<std::optional<StuffData::Stuffs>> SkillStoneController::RequestResetSkillStonePreviewStuff(int64_t uid) {
    RequestOptions options = StoneRequest("请求技能石降品预览信息出错,Code{0}");
    options.guard = RequestGuard::None;
    const protocol::SkillStoneRecyclePreviewC2S request{.Uid = uid};
    const auto reply = co_await requests_->Ask<MessageID::SkillStoneRecyclePreview>(request, options);
    if (!reply) co_return std::nullopt;
    // Only converts the items for display. Nothing goes to the stores, and no controller state is
    // touched after the await.
    co_return StuffTranslator::ToGamePlay(reply->Recycle);
}

Task<bool> SkillStoneController::RequestResetMorphLv(int64_t uid) {
    const TaskSource<bool> result;
    const auto receive = [=, this](const auto& reply) {
        if (!reply && !reply.IsDuplicate) GAME_ERROR("重置技能石{0}的幻化等级失败", uid);
        const Maybe<SkillStone> stone = GetSkillStone(uid);
        // Without the stone there is no morph level to compute a refund from, so the task reports
        // false even if the server agreed.
        if (!reply || !stone) return result.Complete(false);
        // The reply brings no refund, so the client derives it from the current morph level. It
        // must be read before the level is set to 0.
        const Stuffs refund = stone->MorphData().ResetRefund();
        stone->SetMorphLv(0);
        SettlementController::Instance().AddStuffs(refund, ItemChangeReason::Other);
        SendCmd(UICMD::SkillFodderChanged);
        result.Complete(true);
    };
    const Maybe<SkillStone> stone = GetSkillStone(uid);
    // A stone that is unknown or has no morph level is turned down locally, and the task is
    // completed at once with false.
    if (stone && stone->MorphLv() >= 1) {
        requests_->Ask<MessageID::SkillStoneMorphReset>({.Uid = uid}, receive, StoneRequest());
    } else {
        GAME_ERROR("技能石{0}幻化等级{1},无法重置幻化等级", uid, stone ? stone->MorphLv() : 0);
        result.Complete(false);
    }
    return result.GetTask();
}

} // namespace client
