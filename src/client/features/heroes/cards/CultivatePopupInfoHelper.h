// The data of a weapon or a skill stone for the cultivation cards, and the actions of their buttons.
#pragma once

#include "base/Delegate.h"
#include "battle/config/PropertyEffect.h"
#include "client/features/heroes/morph/IMorphable.h"
#include "config/enums/AffixesType.h"

namespace client {

struct AffixViewData {
    enum Lock : int32_t { Active, Inactive, NeedsMorph };

    config::AffixesType Type{};
    int32_t AffixID = 0; // 0: none
    int32_t LockState = Active;
};

class ICultivatePopupInfoHelper : public Object {
public:
    // Logs and returns null for other goods types.
    static Ref<ICultivatePopupInfoHelper> Of(StuffData& stuff);

    IMorphable& Stuff() const { return *stuff_; }
    virtual std::string TagText() const = 0;
    virtual config::ElementType ElementType() const = 0;
    virtual std::string DescText() const = 0;
    virtual std::vector<battle::PropertyEffect> Property() const = 0;
    virtual int32_t AscendLv() const = 0;
    virtual int32_t DedicatedHeroID() const { return 0; }
    virtual std::vector<AffixViewData> AffixesInfo() const = 0;
    std::vector<AffixViewData> MorphAffixesInfo() const;

    // The operations below do nothing for a preview. Callbacks run on success only.
    virtual bool IsLock() const = 0;
    virtual void OnLockerClicked(Action /*onChanged*/) {}

    virtual int32_t EnhanceLv() const = 0;
    virtual int32_t CurEnhanceMaxLv() const = 0;
    virtual bool IsMaxEnhanceLv() const = 0;
    virtual bool CanEnhance() const = 0;
    // The price of the next level: gold, then fodder.
    virtual StuffData::Stuffs GrowStuffData() const = 0;
    // The level that a fast-forward enhancement reaches, and its price. The present level if none is affordable.
    struct FastForward {
        int32_t Level = 0;
        StuffData::Stuffs Cost;
    };
    virtual FastForward FastForwardEnhancement() const = 0;
    // CanEnhance, with a tip that tells why not.
    virtual bool CheckEnhance() const = 0;
    virtual void RequestEnhance(bool fastForward, Action onEnhanced) = 0;

    virtual bool IsShowAffixesResetEntry() const { return false; }
    virtual void OnBtnAffixesResetEntryClicked() {}
    void OnBtnResReturnEntryClicked();

protected:
    explicit ICultivatePopupInfoHelper(IMorphable& stuff) : stuff_(&stuff) {}
    virtual bool IsAffixSlotActive(int32_t slot) const = 0;

private:
    Ref<IMorphable> stuff_;
};

} // namespace client
