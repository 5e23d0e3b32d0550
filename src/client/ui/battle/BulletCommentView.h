// A burst of spectators' comments that scroll across the screen in waves. The view closes after the last one.
#pragma once

#include "client/ui/common/FGUIBase.h"

namespace config {
struct BulletCommentDefine;
}
namespace platform::ui::BattleInside {
class UI_BulletCommentView;
}

namespace client {

class BulletCommentView final : public FGUIBase {
public:
    // A row of the table BulletComment. A burst that is still running goes on beside the new one.
    static void Show(int32_t id);

    bool OnEscapeButtonDown() override { return true; }

private:
    struct Comment {
        Ref<ui::Element> element;
        int32_t text = 0;
        float speed = 0; // in UI units a second
    };

    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void OnHide() override;
    Task<> PlayBurst(int32_t id);
    Task<> SendComment(const config::BulletCommentDefine& define);
    Task<> CloseWhenDone();
    int32_t DrawText(const config::BulletCommentDefine& define) const;
    void JoinLane(Comment& comment, float distance) const;
    float SideMargin() const;

    Maybe<ui::BattleInside::UI_BulletCommentView> main_;
    std::vector<Comment> flying_;
    int32_t sendingBursts_ = 0;
};

} // namespace client
