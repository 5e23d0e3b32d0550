// The parts of the screens on which an affix of a skill stone is drawn anew.
#pragma once

#include "client/features/heroes/ascension/views/MaterialPick.h"
#include "client/features/heroes/cards/CardWidgets.h"
#include "client/features/heroes/stones/SkillStone.h"
#include "client/ui/common/HostedModel.h"
#include "ui/SkillStoneCultivation.h"

namespace client {

// An affix slot of a stone, as the reset screen lists it.
struct ResetAffixViewData {
    config::AffixesType Type{};
    int32_t AffixInitialID = 0; // 0: empty
    bool AffixState = false;    // open
    bool IsSelected = false;
    bool CanReset = false;
};

// On rows of the package with the members CtrlAffixType, CtrlLock and TxtAffixDesc. Without an affix it is locked.
template <class Row>
void ShowAffixRow(Row& row, config::AffixesType type, int32_t affixID, bool isActive) {
    const bool isShown = isActive && affixID != 0;
    SelectPage(row.m_CtrlAffixType, type);
    SelectPage(row.m_CtrlLock, !isShown);
    SelectPage(row.m_CtrlTxtType, 0);
    row.m_TxtAffixDesc->SetText(isShown ? AffixText(affixID) : "");
}

} // namespace client

namespace platform::ui::SkillStoneCultivation {

class UI_ComSkillAffixReset : public UI_ComSkillAffixResetBase {
public:
    void Refresh(const client::ResetAffixViewData& data, Action helpCall, Action selectCall);
    void PlayLightTransition() { m_Ani_Light->Play(); }
    void UnloadEffect() { resetEffect_.Clear(); }
    void Dispose() override;

private:
    client::HostedEffect resetEffect_;
};

// The affixes of a stone, in the choice between the old and the new one.
class UI_SkillStoneResetCom : public UI_SkillStoneResetComBase {
public:
    void RefreshOrigin(const client::SkillStone& stone) { Refresh(stone, false); }
    void RefreshNew(const client::SkillStone& stone) { Refresh(stone, true); }

private:
    void Refresh(const client::SkillStone& stone, bool isNew);
};

// The materials of a reset: other stones of a certain step, or a fodder.
class UI_SkillStoneResetBag : public UI_SkillStoneResetBagBase {
public:
    void Show(int64_t skillStoneUID, config::AffixesType affixesType);
    void Hide() { materials_.Clear(); }

    bool MaterialsIsFull() const { return materials_.Count() == NeedNum(); }
    const client::StuffData::Stuffs& MaterialStones() const { return materials_.Items(); }
    // Marks the information button of the stone whose card is open; 0: none is.
    void SetPopupInfoSkillStoneUID(int64_t uid);
    Maybe<List> ListMaterial() const { return m_ListMaterial->m_ListMaterial; }
    void PlayAllSlotBlingEffect();
    void UnloadAllEffect();

    // While it answers true, taps on the slots do nothing.
    std::function<bool()> IsLocked;

private:
    int32_t NeedNum() const;
    void RefreshSimple();
    void SetUpData();
    void RefreshLists();
    void OnBagItemRenderer(int index, Element* element);
    void OnClickItemInBag(EventContext& context);
    void OnStoneClicked(client::SkillStone& stone);
    bool CanAdd(const client::SkillStone& stone) const;
    void OnCultivateComDetailInfoClicked(client::SkillStone& stone);
    void OnMaterialItemRenderer(int index, Element* element);
    void OnClickItemInMaterial(EventContext& context);
    void OnMaterialsChanged();

    int64_t skillStoneUID_ = 0;
    config::AffixesType targetAffixesType_{};
    Maybe<const config::SkillStoneAffixesResetDefine> targetAffixesResetDefine_;
    std::vector<Ref<client::SkillStone>> stones_;
    client::MaterialPick materials_;
    int64_t popupInfoSkillStoneUID_ = 0;
};

} // namespace platform::ui::SkillStoneCultivation
