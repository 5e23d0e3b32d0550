/*
 * Keeps the talent tree shared by the whole account, answers queries about it, works out which
 * talents fall when one is reset, and asks the server to carry that reset out. The server's
 * message with the activated node IDs builds the tree through Init; until then the counts and
 * lists taken from it are zero or empty. The reset lists come from static methods that only read
 * the nodes, so a caller can compute and price a reset before sending it. RequestResetPublicTalent
 * then applies the list in the server's reply and uses the caller's list only as a cross-check.
 */
#include "client/features/heroes/talents/PublicTalentController.h"

#include "base/EngineLog.h"
#include "base/Text.h"
#include "client/features/heroes/talents/TalentEvents.h"
#include "client/features/items/stuff/SettlementController.h"
#include "client/features/items/stuff/StuffTranslator.h"
#include "client/features/progress/character/CharacterEvents.h"
#include "client/services/AskAndApply.h"
#include "client/services/NamedSteps.h"
#include "config/Global.h"
#include "config/records/GlobalDefine.h"
#include "config/records/TalentSetDefine.h"
#include "framework/event/EventDispatcher.h"

#include <algorithm>
#include <cmath>
#include <set>

namespace client {

CONTROLLER(PublicTalentController)

NAMED_STEP_WITH(PublicTalentController, Init, protocol::GetPublicTalentS2C) {
    PublicTalentController::Instance().Init(data.NodeId);
}

namespace {

// Each size other than Small counts as NotSmall, so a node matches All and exactly one of the
// other two filters.
bool HasSize(const TalentNodeData& node, TalentSizeFilter filter) {
    const bool isSmall = node.Size() == config::TalentSize::Small;
    return filter == TalentSizeFilter::All ||
           filter == (isSmall ? TalentSizeFilter::Small : TalentSizeFilter::NotSmall);
}

// The talents at the ends of the lines that leave a node. Each empty cell is followed once, because lines may form
// rings.
std::vector<const TalentNodeData*> TalentsAlong(const TalentNodeData& from,
                                                std::vector<TalentNodeData*> TalentNodeData::*links) {
    std::vector<const TalentNodeData*> talents;
    // The start counts as visited, so a ring that leads back to it does not list it as its own
    // neighbour.
    std::set<const TalentNodeData*> visited{&from};
    const auto follow = [&](const auto& self, const TalentNodeData& cell) -> void {
        for (const TalentNodeData* linked : cell.*links) {
            if (!visited.insert(linked).second) continue;
            // Only empty cells are walked through. The first talent on a line ends it, so the
            // result holds direct neighbours and nothing beyond them, and a talent reached by two
            // lines is listed once.
            if (linked->IsEmpty())
                self(self, *linked);
            else
                talents.push_back(linked);
        }
    };
    follow(follow, from);
    return talents;
}

// Lines share empty cells, so only the table tells which of the linked talents are prerequisites.
bool LosesItsSupport(const TalentNodeData& node, const std::vector<int32_t>& resetIDs) {
    // A prerequisite supports the node only while it is activated, named in the node's FrontNodeID
    // and not yet on the reset list.
    const auto supports = [&](const TalentNodeData* pre) {
        return pre->IsActivatedTalent() && node.TalentSetDefine()->FrontNodeID.Contains(pre->ID) &&
               std::ranges::count(resetIDs, pre->ID) == 0;
    };
    // With no linked talents at all, none_of is true and the node counts as unsupported.
    return std::ranges::none_of(TalentsAlong(node, &TalentNodeData::PreNodeDataList), supports);
}

// Works depth first and adds the root before testing its followers, so that they see it as already
// gone. Say A leads to B and C, and D accepts either of those. Resetting A adds A and B; D is kept
// at first because C still supports it; then C is added, D has nothing left and follows, giving A,
// B, C, D.
void CollectResetNodeIDs(const TalentNodeData& root, std::vector<int32_t>& resetIDs) {
    // GetResetAllNodeIDs fills one list from many roots, so a root may already have been collected
    // as a dependant of an earlier one.
    if (std::ranges::count(resetIDs, root.ID) > 0) return;
    resetIDs.push_back(root.ID);
    for (const TalentNodeData* next : TalentsAlong(root, &TalentNodeData::NextNodeDataList))
        if (next->IsActivatedTalent() && next->TalentSetDefine()->FrontNodeID.Contains(root.ID) &&
            LosesItsSupport(*next, resetIDs))
            CollectResetNodeIDs(*next, resetIDs);
}

void LogResetNodes(std::string_view heading, const TalentSetData& set, const std::vector<int32_t>& ids) {
    EngineLog::Error(Format(heading, ids.size()));
    for (const int32_t id : ids) {
        // An ID that the set does not know is logged as a bare number.
        const Maybe<TalentNodeData> node = set.GetTalentNodeData(id);
        EngineLog::Error(Format("\t{0}", node ? node->ToString() : std::to_string(id)));
    }
}

} // namespace

void PublicTalentController::OnModuleInitialize() {
    // Until this point model_ is the empty model created with the member, whose null tree the
    // queries already allow for.
    model_ = GetModel<PublicTalentModel>();
    characterUpgrade_ =
        EventDispatcher::Listen(EventDef::CharacterUpgrade, Bind<&PublicTalentController::OnCharacterLvChanged>(this));
}

void PublicTalentController::OnModuleUninitialize() {
    characterUpgrade_ = {};
    requests_.Cancel();
}

void PublicTalentController::OnCharacterLvChanged(int32_t, int32_t, int32_t, int32_t) {
    // Nodes have a required level, so their states are worked out again before the view is told to
    // refresh. The event may also arrive before there is a tree.
    if (TalentSetData()) TalentSetData()->RefreshAllState();
    SendCmd(UICMD::RefreshPublicTalent);
}

int32_t PublicTalentController::GetActivatedNum(TalentSizeFilter filter) const {
    if (!TalentSetData()) return 0;
    const auto counts = [&](const TalentNodeData* node) { return node->IsActivatedTalent() && HasSize(*node, filter); };
    return static_cast<int32_t>(std::ranges::count_if(TalentSetData()->NodeDataList(), counts));
}

bool PublicTalentController::HasAnyCanActive(TalentSizeFilter filter) const {
    const auto counts = [&](const TalentNodeData* node) { return node->CanActivateNow() && HasSize(*node, filter); };
    return TalentSetData() && std::ranges::any_of(TalentSetData()->NodeDataList(), counts);
}

std::vector<int32_t> PublicTalentController::GetAffixesIDFromTalent() const {
    return TalentSetData() ? TalentSetData()->GetActiveAffixList() : std::vector<int32_t>();
}

// Rounds up, so a fraction costs a whole unit: at a unit price of 0.5, 3 fodder give 1.5 and cost
// 2. The clamp is done in double because float cannot hold INT32_MAX exactly and would round it up
// to a value that does not fit in int32_t.
int32_t PublicTalentController::GetResetTalentCostFodderNum(int32_t num) {
    const float price = std::ceil(config::Global::Define()->TalentResetUnitFodderNum * static_cast<float>(num));
    return static_cast<int32_t>(std::clamp<double>(price, 0, INT32_MAX));
}

// The root heads the list whether or not it is activated; only the nodes after it are tested.
std::vector<int32_t> PublicTalentController::GetResetNodeIDs(const TalentNodeData& root) {
    std::vector<int32_t> ids;
    CollectResetNodeIDs(root, ids);
    return ids;
}

std::vector<int32_t> PublicTalentController::GetResetNodeIDs(const client::TalentSetData& set, int32_t nodeID) {
    const Maybe<TalentNodeData> root = set.GetTalentNodeData(nodeID);
    return root ? GetResetNodeIDs(*root) : std::vector<int32_t>();
}

std::vector<int32_t> PublicTalentController::GetResetAllNodeIDs(const client::TalentSetData& set) {
    std::vector<int32_t> ids;
    // Talents that cost no fodder are not starting points, but still get in when they lose their
    // last prerequisite. The shared list lets later roots see the earlier ones as gone.
    for (const TalentNodeData* node : set.NodeDataList())
        if (node->IsActivatedTalent() && node->IsCostFodder()) CollectResetNodeIDs(*node, ids);
    return ids;
}

// Goes back along the first predecessor of each cell and ignores other branches. Returns null,
// with an error logged, if the start is not empty, the line ends without a talent, or the walk
// comes round to a cell it has already passed.
Maybe<TalentNodeData> PublicTalentController::FindNotEmptyNode(const TalentNodeData& empty) {
    if (!empty.IsEmpty()) {
        EngineLog::Error("出发节点必须是空节点");
        return nullptr;
    }
    std::set<const TalentNodeData*> visited;
    for (const TalentNodeData* cell = &empty; !cell->PreNodeDataList.empty() && visited.insert(cell).second;) {
        TalentNodeData* pre = cell->PreNodeDataList.front();
        if (!pre->IsEmpty()) return pre;
        cell = pre;
    }
    EngineLog::Error("找不到非空节点");
    return nullptr;
}

Task<std::optional<StuffData::Stuffs>> PublicTalentController::RequestResetPublicTalent(
    StuffData::Stuffs paid, std::vector<int32_t> resetNodeIDs, int32_t nodeID) {
    // Runs when the reply arrives, after the call has returned, so the arguments are captured by
    // value.
    const auto apply = [=, this](const auto& reply) -> std::optional<StuffData::Stuffs> {
        if (!reply) {
            // A duplicate request also yields nullopt, but is not logged as a failure.
            if (!reply.IsDuplicate)
                EngineLog::Error(
                    Format("请求重置英雄之路失败, code; {0}, msg.Value is NULL? {1}", reply.Code, !reply.Get()));
            return std::nullopt;
        }
        const StuffData::Stuffs refund = StuffTranslator::ToGamePlay(reply->Stuff);
        SettlementController::Instance().AddStuffs(refund, config::ItemChangeReason::TalentResetReward);
        for (const Ref<StuffData>& cost : paid)
            SettlementController::Instance().CostStuff(*cost, config::ItemChangeReason::Other);

        const std::vector<int32_t>& serverIDs = reply->ResetNodeId;
        TalentSetData()->ResetNodes(serverIDs);
        // Compared as sets, so order and repeats do not matter: 3, 5 equals 5, 3. A mismatch is
        // only logged, and since the reset has already been applied, the log shows the nodes as
        // they are after it.
        if (std::set(resetNodeIDs.begin(), resetNodeIDs.end()) != std::set(serverIDs.begin(), serverIDs.end())) {
            LogResetNodes("客户端和服务器计算的重置节点不一致，客户端计算的是: {0}", *TalentSetData(), resetNodeIDs);
            LogResetNodes("服务端计算的是: {0}", *TalentSetData(), serverIDs);
        }
        SendCmd(UICMD::RefreshPublicTalent);
        return refund;
    };
    return AskAndApply<protocol::MessageID::ResetPublicTalent>(requests_, {.IsAll = nodeID == 0, .NodeId = nodeID},
                                                               apply);
}

} // namespace client
