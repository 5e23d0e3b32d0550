// The weapons or stones that fit one ability slot of a hero, and the card of the chosen one, from which it is equipped,
// compared and enhanced.
#pragma once

#include "client/features/heroes/ascension/AscendWrapper.h"
#include "client/features/heroes/cards/CultivateCom.h"
#include "client/features/heroes/stones/SkillStone.h"
#include "client/features/heroes/weapons/WeaponModel.h"
#include "client/ui/common/BagGrid.h"
#include "client/ui/common/FGUIBase.h"
#include "client/ui/common/ListMarker.h"

namespace platform::ui::General {
class UI_SkillStonePopup;
}
namespace platform::ui::Hero {
class UI_AbilityFocusView;
}

namespace client {

class AbilityFocusView final : public FGUIBase {
public:
    // The slot isn't Retinue. An open view turns to the new slot.
    static void Show(int32_t heroID, AscendPart part);

    // Usable weapons first.
    static std::vector<Ref<Weapon>> SortWeapon(int32_t heroID, const std::vector<Ref<Weapon>>& weapons,
                                               SortType sortType);

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void OnHide() override;
    void OnCmd(const ViewCmd& cmd) override;

    void InitializeView(int32_t heroID, AscendPart part);
    Maybe<HeroData> Hero() const;
    bool IsWeapon() const { return part_ == AscendPart::Weapon; }
    config::SkillStoneType StoneType() const;
    int64_t EquippedUID() const;
    Ref<StuffData> Equipped() const;
    // As the player owns it now; null once it is gone.
    Maybe<StuffData> Selected() const;
    bool CanEquip(const StuffData& stuff) const;

    void RefreshBag();
    void DrawCell(ui::General::UI_CultivateCom& cell, StuffData* stuff);
    void OnBagStuffItemClicked(ui::General::UI_CultivateCom& cell, StuffData* stuff);
    void OnSortBtnClick(bool isOn);

    void RefreshCurrentInfo();
    void RefreshEnhanceButtons();
    void RefreshTopBar();
    void RefreshRedPoints();
    void OnReplaceClicked();
    void ReplaceWeapon(const Weapon& weapon);
    void ReplaceStone(const SkillStone& stone);
    static void OnReplaceSuccess();
    void OnGuideWeaponListChanged();

    Maybe<ui::Hero::UI_AbilityFocusView> main_;
    Maybe<ui::General::UI_SkillStonePopup> info_;
    BagGrid<ui::General::UI_CultivateCom, StuffData> grid_;
    ListMarker guideMarker_;
    int32_t heroID_ = 0;
    AscendPart part_{};
    int64_t selectedUID_ = 0; // 0: none
};

} // namespace client
