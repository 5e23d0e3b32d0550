// A row of the table GuideTrigger: when it acts, and what it does then.
#pragma once

#include "client/features/progress/guide/GuideManager.h"
#include "config/records/GuideTriggerDefine.h"

#include <optional>
#include <string>
#include <string_view>

namespace platform::ui {
class Controller;
}

namespace client {

// A guide and its triggers, in table order.
class GuideLine final : public Object {
public:
    explicit GuideLine(int32_t id) : ID(id) {}

    const int32_t ID;
    GuideState State = GuideState::Unfinished;
    std::vector<Ref<GuideTrigger>> TriggerList;
};

class GuideTrigger final : public Object {
public:
    GuideTrigger(const config::GuideTriggerDefine& config, GuideLine& belongTo)
        : config_(config), belongTo_(&belongTo), guideID_(belongTo.ID) {}

    int32_t ID() const { return config_.ID; }
    int32_t GuideID() const { return guideID_; }
    int32_t Priority() const { return config_.Priority; }
    bool InBattle() const { return config_.InBattle; }
    GuideLine* BelongGuide() const { return belongTo_.Get(); } // null after the session
    client::GuideState GuideState() const;
    std::string ToString() const;

    // Returns whether it has acted.
    bool Trigger(GuideOccasion occasion);
    bool CheckOccasion(GuideOccasion occasion) const;
    bool CheckConditions() const;
    void Execute();

    // --- actions, also for the tutorials of a run

    // Selects a page of a component's controller, which shows or hides a pointer. Logs an error if the component isn't
    // there; the tutorial then goes on without the pointer.
    static void ExecuteSwitchControl(const config::GuideResult& result);
    // `controllerPath` is "Package/Component/Controller". With the parameter "All", every such component changes; a
    // number is handed to the feature's open view, which finds the hero, shop or pool of that id first.
    static void ExecuteSwitchControl(int32_t index, std::string_view controllerPath, std::string_view parameter);
    // `name` is "Package/Component".
    static void OpenUI(std::string_view name);

private:
    bool CheckCondition(const config::GuideCondition& condition) const;

    const config::GuideTriggerDefine& config_;
    const WeakRef<GuideLine> belongTo_;
    const int32_t guideID_;
};

} // namespace client
