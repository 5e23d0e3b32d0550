// A hero's awakenings: a chain of stages, what the selected one gives and costs, and the button that awakens the next.
#pragma once

#include "client/ui/common/FGUIBase.h"
#include "client/ui/common/HostedModel.h"
#include "ui/HeroAwaken.h"

#include <vector>

namespace config {
// Forward declarations are enough here, because the header uses these types just through pointers,
// references and Maybe. Code that reads their members must include the full definitions.
struct HeroAwakenDefine;
}
namespace client {
class HeroData;
}

namespace platform::ui::HeroAwaken {

// One stage.
class UI_AwakenItem : public UI_AwakenItemBase {
public:
    std::string Name;
    std::string AffixDesc;
    Maybe<const config::HeroAwakenDefine> AwakenDef;
    int32_t AwakenIdx = 0;
    bool IsActivated = false;

    void Refresh(const client::HeroData& hero, int32_t awakenIdx);
    void PlayActivatedSuccessEffect();
    void DestroyEffect();

private:
    void RefreshEffect();
    void LoadAndPlayActivatedLoopEffect(float delay);

    // Three separate holders, so that one effect can be cleared while the others stay as they are.
    client::HostedEffect canActiveEffect_;
    client::HostedEffect activateEffect_;
    client::HostedEffect activatedLoopEffect_;
};

} // namespace platform::ui::HeroAwaken

namespace client {

class AwakenMainView final : public FGUIBase {
public:
    static void Show(int32_t heroID);

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void OnHide() override;
    void OnCmd(const ViewCmd& cmd) override;

    HeroData* Hero() const;
    void OnAwakenItemClicked(ui::HeroAwaken::UI_AwakenItem& item);
    void ShowLocks(const config::HeroAwakenDefine& stage, bool isNext);
    void ShowCosts(const config::HeroAwakenDefine& stage);
    void OnAwakenClicked();
    void OnAwakened(int32_t stage);

    Maybe<ui::HeroAwaken::UI_AwakenMain> main_;
    // Raw pointers: emptying or destroying these vectors deletes no element, and a pointer kept
    // here after its element is gone would dangle.
    std::vector<ui::HeroAwaken::UI_AwakenItem*> awakenItems_;
    std::vector<ui::HeroAwaken::UI_line*> lines_;
    HostedEffect bgEffect_;
    int32_t heroID_ = 0;
    // Starts at -1, which is no position in a vector, so 0 can still mean a real first entry.
    // Check it before using it as an index.
    int32_t selected_ = -1;
};

} // namespace client
