// The item slot of the bags and cultivation screens: the cell of the item's kind, with marks for new, locked, worn,
// selected and recommended. A null item shows the empty slot.
#pragma once

#include "base/Delegate.h"
#include "client/Names.h"
#include "client/features/items/stuff/StuffData.h"
#include "ui/General.h"

namespace client {

class AcceleratingHold;
class EquipData;
class FixedEquipData;

enum class CultivateType : int32_t { EquipmentBag, WeaponBag, WeaponGeneral, BaseComInfo, EquipmentRegion };

} // namespace client

namespace platform::ui::General {

// The slot's badge, with the item's level or count.
class UI_BtnCultivateInfo : public UI_BtnCultivateInfoBase {
public:
    void RefreshByStuff(const client::StuffData& stuff);
};

class UI_CultivateCom : public UI_CultivateComBase {
public:
    using AddMaterial = base::Delegate<void(client::StuffData* material, int32_t count)>;

    UI_CultivateCom();
    ~UI_CultivateCom() override;

    Maybe<client::StuffData> Stuff() const { return stuff_.Get(); }
    Maybe<client::EquipData> Equip() const;

    void Refresh(client::StuffData* stuff, client::CultivateType type, bool defaultClick);
    // An owned weapon, or a material with its owned count.
    void RefreshAsWeapon(client::StuffData& stuff, bool defaultClick);
    void RefreshAsMorphMat(client::StuffData* cost, int32_t owned);
    void RefreshAsTransformMat(client::StuffData* stuff, int32_t useCount, int32_t takePage, bool showInfo);
    void RefreshByFixedEquipment(client::FixedEquipData* equipment);
    // CultivateComStrengthen.cpp. Taps and long presses add and remove strengthening materials.
    void RefreshByEquipmentStrengthenBag(client::StuffData* stuff, AddMaterial onAdd);

    void Highlight() { m_CtrlSelected->SetSelectedIndexSilently(1); }
    void HideHighlight() { m_CtrlSelected->SetSelectedIndexSilently(0); }
    void PlayWeaponLevelChangeEffect();

    void Dispose() override;

private:
    void Reset();
    // Returns false for null.
    bool Keep(client::StuffData* stuff);
    void RefreshBase(bool defaultClick);
    void RefreshEquipmentMarks();
    void RefreshWeaponMarks();
    void SetDefaultClick();
    UI_FodderCom& ShowAsFodder();
    UI_EquipmentCom& ShowAsEquipment(client::StuffData& piece);

    void RefreshStrengthenEquipment();
    void RefreshStrengthenFodder();
    void ShowSelectedFodder();
    Ref<client::AcceleratingHold> MakeHold(Element* button, void (UI_CultivateCom::*step)(int32_t), float radius);
    void OnHoldBegin();
    void OnAddTapped();
    void OnRemoveTapped();
    void OnAddStep(int32_t amount);
    void OnRemoveStep(int32_t amount);

    Ref<client::StuffData> stuff_;
    AddMaterial onBagClick_;
    Ref<client::AcceleratingHold> gesture_;
    Ref<client::AcceleratingHold> deleteGesture_;
};

} // namespace platform::ui::General
