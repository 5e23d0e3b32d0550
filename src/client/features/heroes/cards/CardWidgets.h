// The labels, rows and icons that the item cards are assembled from.
#pragma once

#include "client/features/heroes/retinues/RetinueBase.h"
#include "client/features/items/cards/CardParts.h"
#include "client/features/items/stuff/StuffData.h"
#include "client/ui/common/ComponentDecorator.h"
#include "config/enums/AffixesType.h"
#include "ui/General.h"

namespace client {

class ICultivatePopupInfoHelper;
class Weapon;
struct WeaponAttr;

template <class Row>
void ShowRetinueAttribute(Row& row, const RetinueAttr& attr) {
    using FloatUtility::ToAttributePercentStr;
    row.m_miniIcon->SetUrl(ItemUtility::GetAttributeIconURL(attr.AttributeType, IconType::MediumIcon));
    UiToolkitExtension::RefreshValues(row.m_TxtAttr, {{"type", DisplayTextOf(attr.AttributeType)},
                                                      {"fightNum", ToAttributePercentStr(attr.FightValue)},
                                                      {"helpNum", ToAttributePercentStr(attr.SupportValue)}});
}

// An affix line on any component with the members of "ComSkillAffix".
class AffixDecorator : public ComponentDecorator {
public:
    void Refresh(config::AffixesType type, int32_t affixInitialID, int32_t lockState);

private:
    void OnInitializeComponent() override;

    Maybe<ui::Controller> lockState_;
    Maybe<ui::Controller> affixType_;
    Maybe<ui::Controller> unknown_;
    Maybe<ui::TextField> desc_;
};

// Empty for an unknown affix.
std::string AffixText(int32_t affixID);

// One "ComUpgradeConsumeItem" row for each item with a count: what is held, and what is needed.
void FillUpgradeCosts(ui::List* list, const StuffData::Stuffs& costs);

} // namespace client

namespace platform::ui::General {

class UI_ComQuality : public UI_ComQualityBase {
public:
    // "Rare+2"
    void Refresh(config::Quality quality, int32_t ascendLv);
    void SetQuality(config::Quality quality, int32_t level) { Refresh(quality, level); }
};

class UI_ComSkillAffix : public UI_ComSkillAffixBase {
public:
    // Affix id 0 shows an unknown affix. For `lockState` see AffixViewData.
    void Refresh(config::AffixesType type, int32_t affixInitialID, int32_t lockState);
};

class UI_ComWeaponAttributeItem : public UI_ComWeaponAttributeItemBase {
public:
    void Refresh(const client::WeaponAttr& attr);
};

class UI_ComWeaponAttributeItem2 : public UI_ComWeaponAttributeItem2Base {
public:
    void Refresh(const client::WeaponAttr& attr);
};

class UI_ComRetinueAttr : public UI_ComRetinueAttrBase {
public:
    void Refresh(const client::RetinueAttr& attr);
};

// The icon of a weapon, stone or retinue with its quality and ascension.
class UI_IconAscendCom : public UI_IconAscendComBase {
public:
    void Refresh(const client::ICultivatePopupInfoHelper& helper, bool showMorph);
    void Refresh(const client::RetinueBase* retinue);

private:
    void Show(const client::StuffData& stuff, int32_t ascendLv, std::string_view icon);
};

class UI_ComRetinue : public UI_ComRetinueBase {
public:
    // Without `needNew` the new mark stays as it is.
    void Refresh(client::RetinueBase& retinue, bool needNew);
    Maybe<client::RetinueBase> Stuff() const;

private:
    Ref<client::StuffData> stuff_;
};

class UI_BtnWeaponPopupUpgrade : public UI_BtnWeaponPopupUpgradeBase {
public:
    void Refresh(const client::Weapon& weapon);
};

} // namespace platform::ui::General
