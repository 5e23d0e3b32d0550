// The bag of the morph screen, its part filter, and the preview of the next morph level.
#pragma once

#include "base/Subscription.h"
#include "client/features/heroes/cards/CultivateCom.h"
#include "client/features/heroes/morph/IMorphable.h"
#include "client/features/heroes/morph/MorphController.h"
#include "client/ui/common/BagGrid.h"
#include "ui/Morph.h"

namespace platform::ui::Morph {

class UI_BtnFilterItem : public UI_BtnFilterItemBase {
public:
    void Init(client::FilterPart part);
    client::FilterPart FilterPart = client::FilterPart::All;
};

class UI_BtnFilterFold : public UI_BtnFilterFoldBase {
public:
    void Init(client::FilterPart initPart, Action onFilterPartChanged);
    client::FilterPart CurrentFilter() const;
    void Dispose() override;

private:
    void OnFilterBtnItemCall(EventContext& context);

    Maybe<UI_BtnFilterItem> currentSelected_;
    Action onFilterPartChangedCall_;
    base::Subscription switch_;
};

class UI_MorphBag : public UI_MorphBagBase {
public:
    void Init(Action targetChangedCall, Action filterChangedCall);
    // Lists the items of a part, without a target.
    void Refresh(client::FilterPart initPart);
    // Lists them again.
    void RefreshView();
    void UnloadTargetItem(bool refreshBag);
    void UnInit() { UnloadTargetItem(true); }

    // The weapon or skill stone that the player has chosen.
    Maybe<client::IMorphable> Target() const { return target_.Get(); }
    bool IsEmpty() const { return grid_.Shown().empty(); }
    client::FilterPart CurrentFilterPart() const { return m_BtnFilter->CurrentFilter(); }

private:
    void BindList();
    void SetTarget(client::IMorphable* target);
    void RefreshBag();
    void OnBagItemRenderer(General::UI_CultivateCom& cell, client::StuffData* stuff);
    void OnClickItemInBag(General::UI_CultivateCom& cell, client::StuffData* tapped);
    void TapMaterial(const client::StuffData& material);

    client::BagGrid<General::UI_CultivateCom, client::StuffData> grid_;
    Ref<client::IMorphable> target_;
    Ref<client::StuffData> neededMaterial_; // the listed stock of what the target's next level costs
    Action targetChangedCall_;
    Action filterChangedCall_;
};

class UI_MorphAttributePreview : public UI_MorphAttributePreviewBase {
public:
    // `preview` is a copy of the item, one morph level higher.
    void Refresh(const client::IMorphable& current, const client::IMorphable& preview);
};

} // namespace platform::ui::Morph
