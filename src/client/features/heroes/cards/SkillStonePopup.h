// The card of a weapon or a skill stone, with everything that the player can do to it.
#pragma once

#include "base/OwnerScope.h"
#include "client/features/heroes/cards/CultivatePopupInfoHelper.h"
#include "client/ui/common/HostedModel.h"
#include "ui/General.h"

#include <optional>

namespace platform::ui::General {

class UI_SkillStonePopup : public UI_SkillStonePopupBase {
public:
    enum class ButtonType : int32_t { BtnReplace, BtnEnhance, BtnFastForwardEnhance, BtnCompare };
    enum class ViewEffectType : int32_t { QualityType, MorphType };
    using ButtonTypes = std::vector<ButtonType>;

    // For the player's own item: lock, price and buttons work, and follow what is spent. Null hides the card.
    void RefreshInBagType(client::StuffData* stuff);
    // Information, and the given buttons. `isAnother`: it is another player's item.
    void RefreshNotInBagType(client::StuffData* stuff, const std::optional<ButtonTypes>& buttons = {},
                             bool isAnother = false);
    void OnMorphSuccessCall(client::StuffData* morphed);

    Maybe<client::ICultivatePopupInfoHelper> InfoHelper() const { return infoHelper_.Get(); }
    ViewEffectType ViewType() const { return viewType_; }

    // Runs after something was spent and after an enhancement.
    Action OnUpdateAction;
    // Null unless the last refresh made them. The owner binds the replace button and the enhance button's red dot.
    Maybe<UI_BtnReplace> BtnReplace;
    Maybe<UI_BtnWeaponPopupUpgrade> BtnEnhance;
    Maybe<Button> BtnFastForwardEnhance;
    Maybe<Button> BtnCompare;

    void Dispose() override;

protected:
    void OnConstruct() override;

private:
    enum OperationPage : int32_t { InformationOnly, BagOperations, GivenButtons, MorphOperation };

    // Returns false if there is nothing to show.
    bool Refresh(client::StuffData* stuff, const ButtonTypes& buttons, OperationPage page);
    void AddButtons(const ButtonTypes& buttons);
    void SwitchView(ViewEffectType view);
    void RefreshMorphOperation();
    void RefreshCosts();
    void RfsLockState();
    void OnCostChanged();
    void Enhance(bool fastForward);
    base::Task<> OnEnhanceSuccess(bool fastForward);
    void ShowChangedValues();
    void RequestMorph();
    base::Task<> Morph();

    Ref<client::ICultivatePopupInfoHelper> infoHelper_;
    ViewEffectType viewType_ = ViewEffectType::QualityType;
    bool hasTappedMorphTab_ = false; // since the last refresh, which then comes back to it
    bool isAnother_ = false;
    OperationPage operationPage_ = InformationOnly;       // of the quality view
    std::vector<battle::PropertyEffect> shownProperties_; // one for each attribute row
    base::OwnerScope costListeners_;
    client::HostedEffect fastForwardFx_;
    base::OwnerScope tasks_;
};

} // namespace platform::ui::General
