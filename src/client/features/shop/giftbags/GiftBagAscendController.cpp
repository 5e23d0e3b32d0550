#include "client/features/shop/giftbags/GiftBagAscendController.h"

#include "base/Logger.h"
#include "base/OrderedMap.h"
#include "battle/config/ConfigData.h"
#include "client/debug/LogTag.h"
#include "client/features/heroes/stones/SkillStoneBase.h"
#include "client/features/heroes/weapons/WeaponData.h"
#include "client/features/items/stuff/StuffFactory.h"
#include "client/services/NamedSteps.h"
#include "client/services/Requests.h"
#include "client/ui/common/IconLookup.h"
#include "config/records/GiftBagAscendDefine.h"
#include "protocol/Types.h"

namespace client {

using config::GoodsType;

class GiftBagAscendModel final : public BaseModel {
public:
    OrderedMap<int32_t, Ref<GiftBagAscendData>> IdToGiftBagAscendDataDic;

    void Reset() override { IdToGiftBagAscendDataDic.clear(); }
};

MODEL(GiftBagAscendModel)
CONTROLLER(GiftBagAscendController)

NAMED_STEP_WITH(GiftBagAscendController, InitByGiftBagAscendData, protocol::InitGameCommercialDataS2C) {
    GiftBagAscendController::Instance().InitByGiftBagAscendData(data.GiftBagAscend);
}

// --- one bag

namespace {

// A preview of a weapon or skill stone. Null, and logged, for anything else.
Ref<IMorphable> ItemAt(int32_t goodsType, int32_t baseID, int32_t ascendID) {
    const GoodsType type{goodsType};
    if (type != GoodsType::Weapon && type != GoodsType::SkillStone) {
        GAME_ERROR("未处理类型: {0}", type);
        return nullptr;
    }
    const Ref<IMorphable> item = Cast<IMorphable>(StuffFactory::Generate(type, baseID, 1));
    if (!item) return nullptr;
    item->AscendID = ascendID;
    if (item->IsConfigured()) return item;
    GAME_ERROR("The {0} {1} has no ascension {2}.", type, baseID, ascendID);
    return nullptr;
}

struct AscendStep {
    AscensionNeeds needs;
    bool takesFodder; // any number of it
    bool isLast;
};

AscendStep StepOf(const StuffData& item) {
    if (const auto* weapon = dynamic_cast<const WeaponData*>(&item))
        return {weapon->Needs(), !weapon->NeedSameWeaponID(), weapon->IsMaxAscendID()};
    const auto& stone = dynamic_cast<const SkillStoneBase&>(item);
    return {stone.Needs(), stone.Needs().FodderID != 0, stone.IsMaxAscend()};
}

// Raises the item as far as so much fodder pays for, step by step.
void AscendWithFodder(IMorphable& item, int32_t fodder) {
    while (fodder > 0) {
        const AscendStep step = StepOf(item);
        if (step.isLast || !step.takesFodder || step.needs.Num > fodder) return;
        fodder -= step.needs.Num;
        item.AscendID++;
    }
}

} // namespace

GiftBagAscendData::GiftBagAscendData(const config::GiftBagAscendDefine& define)
    : Define(define),
      FixedRewards(StuffFactory::GenerateList(define.RewardGoodsType, define.RewardGoodsID, define.RewardGoodsNum)) {}

int32_t GiftBagAscendData::RewardNumOf(const StuffData& item) const {
    const auto* stone = dynamic_cast<const SkillStoneBase*>(&item);
    if (!stone) return Define.RewardWeaponNum;
    switch (stone->SkillStoneType()) {
    case config::SkillStoneType::Smash: return Define.RewardSmashSkillStoneNum;
    case config::SkillStoneType::Special: return Define.RewardScienceSkillStoneNum;
    case config::SkillStoneType::Amulet: return Define.RewardAmuletSkillStoneNum;
    default: return 0;
    }
}

void GiftBagAscendData::SetGiftBagAscendRewards(const std::vector<protocol::CustomizedCommodityReward>& rewards) {
    CurrentStuffs.clear();
    TargetStuffs.clear();
    RewardStuffs.clear();
    for (const protocol::CustomizedCommodityReward& reward : rewards) {
        const Ref<IMorphable> current = ItemAt(reward.StuffType, reward.StuffBaseId, reward.AscendLv);
        if (!current) continue;
        const Ref<IMorphable> target = ItemAt(reward.StuffType, reward.StuffBaseId, reward.AscendLv);
        const GoodsType type{reward.RewardType};
        if (type == GoodsType::Weapon || type == GoodsType::SkillStone) {
            const AscendStep step = StepOf(*current);
            const Ref<IMorphable> copy = ItemAt(reward.RewardType, reward.RewardId, step.needs.AscendID);
            if (!copy) continue;
            for (int32_t i = RewardNumOf(*copy); i > 0; i--)
                RewardStuffs.push_back(ItemAt(reward.RewardType, reward.RewardId, step.needs.AscendID));
            if (!step.isLast) target->AscendID++;
        } else {
            const int32_t num = RewardNumOf(*current);
            if (num < 1) continue; // the bag isn't for such items
            const Ref<StuffData> fodder = StuffFactory::Generate(type, reward.RewardId, num);
            if (!fodder || !fodder->IsConfigured()) continue;
            RewardStuffs.push_back(fodder);
            AscendWithFodder(*target, num);
        }
        CurrentStuffs.push_back(current);
        TargetStuffs.push_back(target);
    }
}

std::string GiftBagAscendData::IconURL() const {
    return GetIconUrl(Define.Icon);
}
std::string GiftBagAscendData::UnlockFlyIcon() const {
    return GetIconUrl(Define.VFKIcon);
}
bool GiftBagAscendData::HasAnyTargetReward() const {
    return Define.RewardWeaponNum != 0 || Define.RewardSmashSkillStoneNum != 0 ||
           Define.RewardScienceSkillStoneNum != 0 || Define.RewardAmuletSkillStoneNum != 0;
}
std::string GiftBagAscendData::TargetName() const {
    return TargetStuffs.empty() ? "" : TargetStuffs.front()->Name();
}
int32_t GiftBagAscendData::TargetAscendLv() const {
    if (TargetStuffs.empty()) return 0;
    const StuffData& target = *TargetStuffs.front();
    if (const auto* weapon = dynamic_cast<const WeaponData*>(&target)) return weapon->AscendLevel();
    return dynamic_cast<const SkillStoneBase&>(target).AscendLevel();
}
config::Quality GiftBagAscendData::TargetQuality() const {
    return TargetStuffs.empty() ? config::Quality{} : TargetStuffs.front()->Quality();
}

// --- all of them

GiftBagAscendController::GiftBagAscendController()
    : model_(Make<GiftBagAscendModel>()), requests_(std::make_unique<Requests>()) {}
GiftBagAscendController::~GiftBagAscendController() = default;

void GiftBagAscendController::OnModuleInitialize() {
    model_ = GetModel<GiftBagAscendModel>();
}

void GiftBagAscendController::OnModuleUninitialize() {
    requests_->Cancel();
}

void GiftBagAscendController::InitByGiftBagAscendData(const OrderedMap<int32_t, protocol::GiftBagAscendData>& data) {
    auto& bags = model_->IdToGiftBagAscendDataDic;
    bags.clear();
    for (const config::GiftBagAscendDefine& define : battle::ConfigData().GiftBagAscend)
        bags[define.ID] = Make<GiftBagAscendData>(define);
    for (const auto& [id, record] : data)
        if (const Ref<GiftBagAscendData> bag = bags.GetOr(record.Id)) bag->SetGiftBagAscendRewards(record.Reward);
}

Maybe<GiftBagAscendData> GiftBagAscendController::GetGiftBagAscendData(int32_t id) const {
    const Ref<GiftBagAscendData> bag = model_->IdToGiftBagAscendDataDic.GetOr(id);
    if (!bag) GAME_ERROR("找不到对应的和城里包数据, id: {0}", id);
    return bag.Get();
}

void GiftBagAscendController::ReqCustomizedCommodityReward(int32_t id, Action onReceived) {
    GAME_LOG_T(LogTag::GiftBagAscend, "请求合成礼包信息, id: {0}", id);
    requests_->Ask<protocol::MessageID::ReqCustomizedCommodityReward>(
        {.GiftAscendId = id},
        [=, this](const auto& reply) {
            if (reply.IsDuplicate) return;
            if (!reply) return GAME_ERROR("请求道具合成礼包{0}失败, code: {1}", id, reply.Code);
            GAME_LOG_T(LogTag::GiftBagAscend, "收到合成礼包信息, id: {0}, 奖励列表: {1}", id, reply->Reward.size());
            if (const auto bag = GetGiftBagAscendData(id)) bag->SetGiftBagAscendRewards(reply->Reward);
            if (onReceived) onReceived();
        },
        {.timeoutSeconds = 0});
}

} // namespace client
