// The window that shows what the player has gained. Requests are shown one after another; when a window closes, its
// items fly to their places and its callback runs. Most features use it through RewardFlow.h.
#pragma once

#include "client/features/items/stuff/StuffData.h"
#include "client/ui/common/FGUIBase.h"
#include "client/ui/common/HostedModel.h"
#include "config/enums/GeneralRewardWnd.h"

namespace platform::ui::General {
class UI_GeneralRewardWnd;
}

namespace client {

struct GeneralRewardInfo;

class GeneralRewardView final : public FGUIBase {
public:
    using Type = config::GeneralRewardWnd;
    using Stuffs = StuffData::Stuffs;

    GeneralRewardView();
    ~GeneralRewardView() override;

    // These three ignore an empty list, and don't call back then. `values` fill the content text of the type's row.
    static void Show(Type type, const Stuffs& rewards, Action closeCall = {}, const std::vector<Value>& values = {});
    static void ShowWithContent(Type type, const Stuffs& rewards, std::string content, Action closeCall = {});
    // Doesn't merge equal items.
    static void ShowWithoutOverlay(Type type, const Stuffs& rewards, Action closeCall = {},
                                   const std::vector<Value>& values = {});
    static void DirectShow(const Stuffs& rewards, std::string title, std::string content, int32_t frameIdx,
                           Action closeCall = {});

    // Opens the next request, unless a window is open.
    static void TryShow();
    // Forgets all requests. No callback runs.
    static void Clear();

    void CloseSelf() override;

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void OnHide() override;
    void PlayCells();

    Maybe<ui::General::UI_GeneralRewardWnd> main_;
    std::string layoutTitle_;
    Ref<GeneralRewardInfo> info_;
    Stuffs rewardList_;
    HostedEffect effect_;
};

} // namespace client
