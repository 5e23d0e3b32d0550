#include "client/features/heroes/equipment/views/EquipmentStrengthenSuccessPopup.h"

#include "base/Logger.h"
#include "client/features/heroes/cards/CultivateCom.h"
#include "client/features/heroes/equipment/EquipmentStrengthenController.h"
#include "client/features/heroes/equipment/views/AttributeItem.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"

#include <algorithm>

namespace client {

VIEW(EquipmentStrengthenSuccessPopup)

using ui::Forge::AddState;
using ui::Forge::AttributeDisplayData;
using ui::Forge::UI_AttributeItem;

void EquipmentStrengthenSuccessPopup::Show(EquipData& before, EquipData& after) {
    UIManager::Instance().Show<EquipmentStrengthenSuccessPopup>(Ref<EquipData>(&before), Ref<EquipData>(&after));
}

void EquipmentStrengthenSuccessPopup::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::Forge::UI_EquipmentStrengthenSuccessPopup>();
    main_->m_in->SetHook("fx",
                         Bind(this, [this] { light_.Play(main_->m_fx_IconLight, "UEF_WeaponUpgrade_02", 1.62f); }));
}

void EquipmentStrengthenSuccessPopup::OnShow() {
    const auto before = Param<Ref<EquipData>>(0);
    const auto after = Param<Ref<EquipData>>(1);
    main_->m_BaseAttributeCom->SetVisible(false);
    main_->m_ListAddAttribute->RemoveChildrenToPool();
    if (!before || !after) return;
    GAME_WARNING("装备强化界面刷新!");
    const auto gained = std::ssize(after->ValueAttributeList) - std::ssize(before->ValueAttributeList);
    if (gained > 0) { // the view below marks them, however soon this window is closed
        EquipmentStrengthenController::Instance().HasNewAttr = true;
        EquipmentStrengthenController::Instance().NewAttrCount = static_cast<int32_t>(gained);
    }
    main_->m_LoaderIcon->Content<ui::General::UI_CultivateCom>()->Refresh(after, CultivateType::BaseComInfo, false);
    main_->m_in->SetHook("ItemIn", Bind(this, [this, before, after] { ShowRows(*before, *after); }));
    main_->m_in->Play();
}

// The basic attribute, then what changed; with new attributes, the unchanged ones too.
void EquipmentStrengthenSuccessPopup::ShowRows(const EquipData& before, const EquipData& after) {
    const std::vector<EquipValueAttribute>& old = before.ValueAttributeList;
    const std::vector<EquipValueAttribute>& now = after.ValueAttributeList;
    if (old.empty() || now.empty()) return;
    std::vector<AttributeDisplayData> rows{AttributeDisplayData::Of(old[0], now[0])};
    rows[0].State = AddState::All;
    const size_t kept = std::min(old.size(), now.size());
    for (size_t i = 1; i < kept; i++) {
        const AttributeDisplayData row = AttributeDisplayData::Of(old[i], now[i]);
        if (row.State == AddState::All || now.size() > old.size()) rows.push_back(row);
    }
    const size_t firstNew = rows.size();
    for (size_t i = kept; i < now.size(); i++) rows.push_back(AttributeDisplayData::Of(now[i]));
    rows_.Start(static_cast<int>(rows.size()), "next", [this, rows, firstNew](int index) -> ui::Transition* {
        const auto at = static_cast<size_t>(index);
        if (at == 0) {
            main_->m_BaseAttributeCom->SetVisible(true);
            main_->m_BaseAttributeCom->RefreshBasicAttr(rows[0]);
            return main_->m_BaseAttributeCom->m_in;
        }
        const auto row = main_->m_ListAddAttribute->AddItemFromPool(UI_AttributeItem::URL)->As<UI_AttributeItem>();
        main_->m_ListAddAttribute->ResizeToFit();
        if (at < firstNew) {
            row->RefreshAdditionAttr(rows[at]);
            return row->m_in;
        }
        row->RefreshNewAdditionAttr(rows[at]);
        return row->m_New;
    });
}

void EquipmentStrengthenSuccessPopup::OnHide() {
    rows_.Stop();
    light_.Clear();
}

} // namespace client
