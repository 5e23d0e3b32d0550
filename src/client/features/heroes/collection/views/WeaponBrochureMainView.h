// The catalogue of weapons, with filters by shininess, type and ownership.
#pragma once

#include "client/features/heroes/collection/BrochureController.h"
#include "client/ui/common/FGUIBase.h"

namespace config {
struct WeaponDefine;
}
namespace platform::ui::Manual {
class UI_ComFilterType;
class UI_WeaponBrochureMain;
} // namespace platform::ui::Manual

namespace client {

class WeaponBrochureMainView final : public FGUIBase {
private:
    // One set of choices per property.
    struct Filters {
        std::set<config::Shiny> shiny;
        std::set<config::WeaponType> type;
        std::set<OwnType> own;
        // Tells whether anything is chosen, not whether anything is filtered out: with both
        // ownership kinds chosen it is false, though all weapons pass that test.
        bool IsEmpty() const { return shiny.empty() && type.empty() && own.empty(); }
    };

    void OnBind(ui::Component& pane) override;
    void OnShow() override;

    // Returns a copy, so changing it has no effect until Save.
    static Filters Saved();
    static void Save(const Filters& filters);
    static bool Passes(const config::WeaponDefine& weapon, const Filters& filters);

    void RefreshWeapons(bool isAnimated);
    void OnWeaponTapped(ui::EventContext& context);

    bool IsPanelOpen() const;
    // Never saves; OnTogglePanel does that beforehand.
    void SetPanelOpen(bool isOpen);
    void OnTogglePanel();
    void OnFold(ui::EventContext& context);
    void OnClean();
    void FillPanel();
    // Defined in the source file, which is enough because its only callers are there.
    template <class Item, class Value>
    void AddGroup(int32_t group, const std::vector<Value>& values, std::set<Value> Filters::*chosen,
                  Value Item::*valueOf);
    void RefreshFilterBar();

    Maybe<ui::Manual::UI_WeaponBrochureMain> main_;
    Filters edited_; // in the open panel, until it is saved
};

} // namespace client
