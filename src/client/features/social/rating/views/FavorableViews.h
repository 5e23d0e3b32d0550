// Whether the player likes the game, and what could be better.
#pragma once

#include "client/ui/common/FGUIBase.h"

namespace platform::ui::FavorableComment {
class UI_FavorableCommentWnd;
class UI_FavorableSuggestionWnd;
} // namespace platform::ui::FavorableComment

namespace client {

class FavorableCommentView final : public FGUIBase {
public:
    static void Show(int32_t triggerID, Action onClosed = {});
    // Without an answer this counts as an unfavourable one.
    void CloseSelf() override;

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;

    void Complain();
    void Comment();

    Maybe<ui::FavorableComment::UI_FavorableCommentWnd> main_;
    int32_t id_ = 0;
    Action onClosed_;
};

class FavorableSuggestionView final : public FGUIBase {
public:
    static void Show(int32_t triggerID, Action onSent = {});
    void CloseSelf() override;

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;

    std::string Suggestion() const;
    void ShowCharacterNum();
    void Send();

    Maybe<ui::FavorableComment::UI_FavorableSuggestionWnd> main_;
    int32_t id_ = 0;
    Action onSent_;
};

} // namespace client
