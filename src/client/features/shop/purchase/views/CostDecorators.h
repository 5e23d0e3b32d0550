// The price on a button: one cell for each item, marked while the player lacks it.
#pragma once

#include "base/OwnerScope.h"
#include "client/features/items/stuff/StuffData.h"
#include "client/services/FrameBatch.h"
#include "client/ui/common/ComponentDecorator.h"
#include "platform/ui/List.h"

namespace client {

// For a component with "icon", "consume" and optionally "CtrlNotEnough".
class CostItemDecorator : public ComponentDecorator {
public:
    void Rfs(StuffData& stuff);

private:
    void OnInitializeComponent() override;
    void OnStuffChanged(StuffData* changed);
    void RefreshMark();

    Maybe<ui::Controller> notEnough_;
    Maybe<ui::Element> icon_;
    Maybe<ui::Element> consume_;
    Ref<StuffData> stuff_;
    FrameBatch refreshMark_{[this] { RefreshMark(); }};
    OwnerScope events_;
};

// For a component with the list "ListConsume" and optionally "CtrlHasCost".
class CostButtonDecorator : public ComponentDecorator {
public:
    void Rfs(const StuffData::Stuffs& costs);

private:
    void OnInitializeComponent() override;

    Maybe<ui::Controller> hasCost_;
    Maybe<ui::List> list_;
};

} // namespace client
