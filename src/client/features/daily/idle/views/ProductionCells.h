// The rows of the idle screens that show outputs, projects and the cost of their levels.
#pragma once

#include "client/features/daily/idle/Production.h"
#include "client/ui/common/HostedModel.h"
#include "ui/AfkSystem.h"

namespace platform::ui::AfkSystem {

class UI_MainProductionItem : public UI_MainProductionItemBase {
public:
    void Refresh(const client::ProductionGroupData& groupData, double totalAddRate);
};

class UI_ProductionItem : public UI_ProductionItemBase {
public:
    // Enters as the group's type says, and calls `next` when the following row may begin: for Direct at once.
    void Refresh(const Ref<client::ProductionGroupData>& productionGroupData, double totalAddRate, base::Action next);
    const Ref<client::ProductionGroupData>& ProductionGroupData() const { return group_; }

private:
    void RefreshImp();

    Ref<client::ProductionGroupData> group_;
    double totalAddRate_ = 0;
};

class UI_TreasureItem : public UI_TreasureItemBase {
public:
    void Refresh(const Ref<client::AfkProject>& afkProject);
    const Ref<client::AfkProject>& AfkProject() const { return project_; }
    void SetSelected(bool isSelected);
    void PlayEffect();
    void OnHide();

private:
    Ref<client::AfkProject> project_;
    client::HostedEffect effect_;
};

class UI_ConsumeItem : public UI_ConsumeItemBase {
public:
    void Refresh(const Ref<client::StuffData>& stuffData);
    void PlayEffect();
    void UnloadEffect() { effect_.Clear(); }

private:
    client::HostedEffect effect_;
};

} // namespace platform::ui::AfkSystem
