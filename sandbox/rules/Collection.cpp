/*
 * Keeps three records per goods type: the pieces marked as new, the kinds ever had, and the first
 * piece of each kind. Collect fills all three, and the handlers below it report them and take
 * marks away. In the record of kinds, an entry means that the player has had the kind and its
 * value whether it is still new. Marks there are therefore set to false, while entries in the
 * other two records are removed.
 */
#include "sandbox/rules/Collection.h"

#include "sandbox/Answers.h"

#include "base/Text.h"

namespace sandbox {

using config::GoodsType;

namespace {

std::string PiecesOf(int32_t type) {
    return base::Format("new pieces {0}", type);
}
std::string KindsOf(int32_t type) {
    return base::Format("kinds {0}", type);
}
std::string FirstOf(int32_t type) {
    return base::Format("first pieces {0}", type);
}

} // namespace

void Collect(Account& account, GoodsType type, int32_t kind, int64_t uid) {
    const auto number = static_cast<int32_t>(type);
    if (uid != 0) account.Change<GetStuffNewS2C>(PiecesOf(number)).Vals[uid] = true;
    // Only the first item of a kind goes further. If pieces 71 and 72 of kind 5 arrive in turn,
    // both are marked as new pieces, but 71 stays the first piece of kind 5.
    if (account.Get<GetGoodsCollectInfoS2C>(KindsOf(number)).Vals.Contains(kind)) return;
    account.Change<GetGoodsCollectInfoS2C>(KindsOf(number)).Vals[kind] = true;
    if (uid != 0) account.Change<GetPointNewS2C>(FirstOf(number)).Vals[kind] = uid;
}

void Unmark(Account& account, GoodsType type, int64_t uid) {
    const std::string name = PiecesOf(static_cast<int32_t>(type));
    // Checked with Get first, so that the record is opened for writing only if there is something
    // to remove.
    if (account.Get<GetStuffNewS2C>(name).Vals.Contains(uid)) account.Change<GetStuffNewS2C>(name).Vals.Remove(uid);
}

void UnmarkKinds(Account& account, GoodsType type) {
    for (auto& [kind, isNew] : account.Change<GetGoodsCollectInfoS2C>(KindsOf(static_cast<int32_t>(type))).Vals)
        isNew = false;
}

ANSWER(GetStuffNew) {
    reply.Vals = account.Get<GetStuffNewS2C>(PiecesOf(request.GoodsType)).Vals;
    return Code::Success;
}
ANSWER(UnsetStuffNew) {
    // Only the uids count; the values sent with them are ignored.
    for (const auto& [uid, isNew] : request.Vals) Unmark(account, GoodsType{request.GoodsType}, uid);
    return Code::Success;
}

ANSWER(GetGoodsCollectInfo) {
    reply.Vals = account.Get<GetGoodsCollectInfoS2C>(KindsOf(request.GoodsType)).Vals;
    return Code::Success;
}
ANSWER(UnsetGoodsCollectNew) {
    const std::string name = KindsOf(request.GoodsType);
    // Kinds that the player never had are skipped, since assigning to them would record them as
    // collected.
    for (const auto& [kind, isNew] : request.Vals)
        if (account.Get<GetGoodsCollectInfoS2C>(name).Vals.Contains(kind))
            account.Change<GetGoodsCollectInfoS2C>(name).Vals[kind] = false;
    return Code::Success;
}

ANSWER(GetPointNew) {
    reply.GoodsType = request.GoodsType;
    reply.Vals = account.Get<GetPointNewS2C>(FirstOf(request.GoodsType)).Vals;
    return Code::Success;
}
ANSWER(UnsetPointNew) {
    const std::string name = FirstOf(request.GoodsType);
    // The kind stays in the record of kinds, so Collect won't enter a first piece for it again.
    for (const int32_t kind : request.IdList)
        if (account.Get<GetPointNewS2C>(name).Vals.Contains(kind))
            account.Change<GetPointNewS2C>(name).Vals.Remove(kind);
    return Code::Success;
}

// How many of each monster were ever caught.
ANSWER(ReqCatchMonsterManual) {
    for (const auto& [id, monster] : account.Get<StuffCollection>().Monster.OrEmpty().Own)
        reply.Pictorial[id] = monster.Num;
    return Code::Success;
}

} // namespace sandbox
