// The pop-up in which the player picks a relic for a slot, or takes the slot's relic out.
#pragma once

#include "client/ui/common/FGUIBase.h"

#include <vector>

namespace battle {
struct RelicProto;
}
namespace platform::ui::BattleRoom {
class UI_ComRelicEmpty;
class UI_RelicChoosePop;
} // namespace platform::ui::BattleRoom

namespace client {

class RelicChooseView final : public FGUIBase {
public:
    enum class Result { TakeOff, PutOn };
    using ChooseResultDelegate = Delegate<void(Result, const Ref<battle::RelicProto>&)>;

    // `point` is the slot's place on the screen. onClose runs once however the pop-up closes, after the result.
    static void Show(std::vector<Ref<battle::RelicProto>> relics, Ref<battle::RelicProto> current, Vector2 point,
                     ChooseResultDelegate onResult, Action onClose);
    static void Close();

private:
    struct Request;

    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void OnHide() override;
    void SelectItem(ui::BattleRoom::UI_ComRelicEmpty& item, bool showsProperties);
    void Decide(Result result);

    Maybe<ui::BattleRoom::UI_RelicChoosePop> main_;
    Maybe<ui::BattleRoom::UI_ComRelicEmpty> lastSelectedItem_;
    std::shared_ptr<Request> request_;
};

} // namespace client
