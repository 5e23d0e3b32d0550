/*
 * Makes gift packs and the item that previews their random contents. A pack is built in two
 * stages: the private constructor reads the table row and generates the fixed contents and the
 * choices, then the public one adds a jackpot preview where the row names a jackpot. Generating
 * contents can make further packs, so the packs in the making form a chain that stops a cycle.
 * Storing a pack only adds to the count that GiftPackController keeps.
 */
#include "client/features/items/stuff/GiftPack.h"

#include "battle/config/ConfigData.h"
#include "client/features/items/stuff/GiftPackController.h"
#include "client/features/items/stuff/StuffFactory.h"
#include "client/features/items/stuff/StuffKinds.h"
#include "client/features/progress/unlocks/UnlockManager.h"
#include "client/ui/common/MessageBoxView.h"
#include "config/records/GiftPackBasicsDefine.h"
#include "framework/localization/LocalizationManager.h"

namespace client {

STUFF_KIND(
    GiftPack, .Store = [](StuffData& stuff, config::ItemChangeReason, const ItemChangeArgs&) {
        GiftPackController::Instance().Add(stuff.ID, stuff.Num);
        return true;
    })

namespace {

// The packs whose contents are being made, so that a pack which contains itself ends the recursion.
class PackInTheMaking {
public:
    // The exchange makes this the innermost pack and remembers the previous one, which the
    // destructor puts back. That works only for local variables, which end in reverse order.
    explicit PackInTheMaking(int32_t id) : id_(id), outer_(std::exchange(innermost_, this)) {}
    ~PackInTheMaking() { innermost_ = outer_; }

    // Starts at the enclosing pack, since this one would match itself. If pack 5 holds pack 8 and
    // that holds 5 again, the inner 5 finds the outer 5 by way of 8.
    bool IsInsideItself() const {
        for (const PackInTheMaking* pack = outer_; pack; pack = pack->outer_)
            if (pack->id_ == id_) return true;
        return false;
    }

private:
    // Each thread has its own chain, so two threads that make the same pack at once don't take it
    // for a cycle.
    static inline thread_local const PackInTheMaking* innermost_ = nullptr;
    int32_t id_;
    const PackInTheMaking* outer_;
};

} // namespace

JackpotPreviewData::JackpotPreviewData(int32_t id, std::string name, std::string describe, config::Quality quality,
                                       std::string previewSourceName, int32_t num)
    : IconStuff(PreviewGoodsType, id, num),
      name_(std::move(name)),
      describe_(std::move(describe)),
      quality_(quality),
      previewSourceName_(std::move(previewSourceName)) {}

Ref<JackpotPreviewData> JackpotPreviewData::Copy(int32_t num) const {
    auto copy = Make<JackpotPreviewData>(ID, name_, describe_, quality_, previewSourceName_, num);
    copy->OriginData = const_cast<JackpotPreviewData*>(this);
    return copy;
}

GiftPack::GiftPack(int32_t id, int32_t num, WithoutJackpot)
    : IconStuff(config::GoodsType::GiftPack, id, num), giftPackDefine_(battle::ConfigData().GetGiftPackBasicsByID(id)) {
    // Without a row the lists stay empty and IsConfigured returns false. The getters below
    // dereference the row, so ask IsConfigured before them.
    if (!giftPackDefine_) return;
    const PackInTheMaking making(id);
    if (making.IsInsideItself()) {
        GAME_ERROR("The gift pack {0} contains itself.", id);
        return;
    }
    const config::GiftPackBasicsDefine& row = *giftPackDefine_;
    // Both lists start out equal. The jackpot preview is later appended to Contents alone, so
    // NoRandomContents keeps just the fixed items.
    Contents = NoRandomContents = StuffFactory::GenerateList(row.GoodsType, row.GoodsId, row.GoodsNum);
    choiceRewards_ = StuffFactory::GenerateList(row.ChooseGoodsType, row.ChooseGoodsId, row.ChooseGoodsNum);
}

GiftPack::GiftPack(int32_t id, int32_t num) : GiftPack(id, num, WithoutJackpot{}) {
    // The row is tested first because HasJackpot dereferences it.
    if (!giftPackDefine_ || !HasJackpot()) return;
    const config::GiftPackBasicsDefine& row = *giftPackDefine_;
    const auto preview = Make<JackpotPreviewData>(id, LocalizedStr(row.JackpotName), LocalizedStr(row.JackpotDesc),
                                                  row.JackpotQuality, std::string(row.JackpotIcon), num);
    // An equal pack instead of this one, which would form a reference cycle with its preview.
    preview->OriginData = Ref<GiftPack>::Adopt(new GiftPack(id, num, WithoutJackpot{}));
    Contents.push_back(preview);
    randomRewards_.push_back(preview);
}

bool GiftPack::HasJackpot() const {
    return !giftPackDefine_->JackpotID.empty();
}

config::OpenGiftPackType GiftPack::OpenType() const {
    return giftPackDefine_->OpenGiftPackType;
}

Maybe<JackpotPreviewData> GiftPack::JackpotPreview() const {
    // The cast holds because the constructor puts nothing but a JackpotPreviewData into this list.
    return randomRewards_.empty() ? nullptr : static_cast<JackpotPreviewData*>(randomRewards_.front().Get());
}

bool GiftPack::CanOpenInBag(bool showTips) const {
    const config::GiftPackBasicsDefine& pack = *giftPackDefine_;
    // Receives the index of the condition that isn't met, which then picks the matching text for
    // the tip.
    int32_t failed = -1;
    if (UnlockManager::IsUnlockedWithIndex(pack.OpenInBagUseUnlockCondition, pack.OpenInBagUseUnlockConditionOperation,
                                           failed))
        return true;
    if (showTips) MessageBoxView::ShowTips(LocalizedStr(pack.OpenInBagUseUnlockConditionText.Get(failed)));
    return false;
}

std::string GiftPack::Name() const {
    return LocalizedStr(giftPackDefine_->Name);
}
std::string GiftPack::Describe() const {
    return LocalizedStr(giftPackDefine_->Desc);
}
std::string GiftPack::DetailDescribe() const {
    return LocalizedStr(giftPackDefine_->DetailedDesc);
}
config::Quality GiftPack::Quality() const {
    return giftPackDefine_->Quality;
}
std::string GiftPack::PreviewSourceName() const {
    return std::string(giftPackDefine_->Icon);
}

} // namespace client
