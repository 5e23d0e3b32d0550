/*
 * Keeps a speech box beside the creature that talks and can type its line letter by letter. The
 * static calls look the open view up through UIManager, so a caller holds no pointer to it. Show
 * opens the view when needed and fills it through RefreshUI; after that Update runs each frame,
 * places the box and passes the end of the typing to the caller's callback. The life of the box
 * hangs on target_: once the creature is gone, the next update closes the view.
 */
#include "client/ui/battle/rooms/NPCDialogView.h"

#include "base/EngineLog.h"
#include "battle/creatures/IPlayerCreatureInfo.h"
#include "battle/shell/GameCoreFacade.h"
#include "client/presentation/PlayerLifeEvents.h"
#include "client/run/RogueLikeGame.h"
#include "client/services/ARPGBasicConfig.h"
#include "client/ui/battle/GameMainView.h"
#include "client/ui/battle/HudEvents.h"
#include "client/ui/battle/hud/BattleHUDView.h"
#include "client/ui/battle/hud/WorldAnchor.h"
#include "framework/event/EventDispatcher.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"
#include "platform/loop/Loop.h"
#include "platform/ui/TypingEffect.h"
#include "ui/BattleInside.h"

#include <algorithm>

namespace client {

VIEW(NPCDialogView)

namespace {

constexpr float TipOffset = 120; // from the left edge
constexpr float TipMargin = 50;
constexpr float DialogMargin = 16;
constexpr float DialogTopMargin = 120; // below the top bar

Maybe<NPCDialogView> OpenNpcDialog() {
    return UIManager::Instance().GetUI<NPCDialogView>();
}

} // namespace

NPCDialogView::NPCDialogView() = default;
NPCDialogView::~NPCDialogView() = default;

void NPCDialogView::Show(const std::string& text, battle::ICreatureInfo* target, Arguments args,
                         Action dialogFinished) {
    if (!target) return EngineLog::Error("参数错误");
    if (!OpenNpcDialog()) UIManager::Instance().Show<NPCDialogView>();
    // Looked up again after the opening; if there is still no view, the line and its callback are
    // dropped.
    if (const auto view = OpenNpcDialog()) view->RefreshUI(text, target, args, std::move(dialogFinished));
}

void NPCDialogView::Close(const battle::ICreatureInfo* target) {
    const auto view = OpenNpcDialog();
    if (view && (!target || IsOpenFor(target))) view->CloseSelf();
}

bool NPCDialogView::IsTyping() {
    const auto view = OpenNpcDialog();
    return view && view->typingEffect_;
}

bool NPCDialogView::IsOpenFor(const battle::ICreatureInfo* creature) {
    const auto view = OpenNpcDialog();
    return view && view->target_.Get() == creature;
}

void NPCDialogView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::BattleInside::UI_NPCDialogWnd>();
    main_->SetTouchable(false);
}

void NPCDialogView::OnShow() {
    main_->SetVisible(false); // until it is placed
    Shown().Add(EventDispatcher::Listen(EventDef::PlayerDieEvent, [](battle::IPlayerCreatureInfo*) { Close(); }));
    // This switches the whole window, while Update turns main_ visible each frame. If both used
    // main_, the next update would undo the hiding.
    Shown().Add(EventDispatcher::Listen(EventDef::SetGameMainViewEnable,
                                        Bind(this, [this](bool isShown) { Win()->SetVisible(isShown); })));
    Shown().Add(Loop::On(Phase::Update, Bind<&NPCDialogView::Update>(this)));
}

void NPCDialogView::OnHide() {
    // Ends what FollowTarget reports to the HUD through SetSpeech on each update.
    BattleHUDView::EndSpeech();
    typingEffect_ = nullptr;
    dialogFinished_ = {};
    target_ = nullptr;
}

void NPCDialogView::RefreshUI(const std::string& text, battle::ICreatureInfo* target, Arguments args,
                              Action dialogFinished) {
    // Dropped even if the new line isn't typed. Update then finds no effect and returns before the
    // callback, instead of ending the old line's typing in the new line's name.
    typingEffect_ = nullptr;
    target_ = target;
    main_->m_Dialog->m_text->SetText(text);
    if (args.showTypingEffect) ShowTypingEffect(args.interval);
    dialogFinished_ = std::move(dialogFinished);
    if (args.showOpenEffect) main_->m_Dialog->m_show->Play();
    main_->m_Dialog->m_CtrlSize->SetSelectedIndex(args.style == DialogPopStyle::Big ? 1 : 0);
    // The event heard in OnShow tells only of later changes, so the present state is read here.
    Win()->SetVisible(RogueLikeGame::Instance().IsBattleUIShowing());
}

void NPCDialogView::ShowTypingEffect(float interval) {
    FP multiple;
    // Fast mode shortens both times: an interval of 0.06 at a multiple of 2 becomes 0.03. A
    // multiple of zero or less counts as 1, which keeps the divisions below valid.
    const float speed = battle::GameCoreFacade::Racing.IsFastMode(multiple) && multiple > 0 ? multiple.ToFloat() : 1;
    typingEffect_ = Make<ui::TypingEffect>(main_->m_Dialog->m_text);
    typingEffect_->Run(interval / speed, ARPGBasicConfig::Instance().ShowOptionDelay / speed);
}

void NPCDialogView::Update() {
    if (!target_) return Close();
    main_->SetVisible(true);
    FollowTarget();
    if (!typingEffect_ || typingEffect_->IsTyping()) return;
    typingEffect_ = nullptr; // first, because the callback may start the next line
    // The exchange empties the member before the call. A callback that calls Show stores a new
    // dialogFinished_, and clearing the member afterwards would lose it.
    if (const Action finished = std::exchange(dialogFinished_, {})) finished();
}

void NPCDialogView::FollowTarget() {
    const Vector2 head = WorldAnchor::ProjectHead(*target_.Get(), *main_);
    const Vector2 size = main_->m_Dialog->m_bg->Size();
    // The box starts with its bottom at the head but never above the top margin. A head at (500,
    // 300) and a size of 400 by 100 give x 380 and y 200.
    Rect box{head.x - TipOffset, std::max(head.y - size.y, DialogTopMargin), size.x, size.y};
    // Beside the boards if the tip still reaches the head from there, otherwise below them.
    for (const Rect& board : GameMainView::ShownBoards()) {
        // The boards come in root coordinates and the box is in main_'s. Each board is tested
        // against the box as the boards before it have left it.
        const Vector2 corner = main_->RootToLocal(board.Corner());
        if (!box.Overlaps(Rect::Of(corner, board.Size()))) continue;
        const float left = corner.x - DialogMargin - size.x;
        // With the head at 500 and a width of 400, a board at x 700 gives left 284; the tip
        // reaches up to 634, so the box moves beside it. A board at 500 gives left 84 and a reach
        // of 434, so the box goes below.
        if (left >= DialogMargin && head.x <= left + size.x - TipMargin)
            box.x = left;
        else
            box.y = corner.y + board.height + DialogMargin;
    }
    // A box that reaches over the screen's edge couldn't be read.
    box.x = std::clamp(box.x, DialogMargin, std::max(DialogMargin, main_->Width() - size.x - DialogMargin));
    main_->m_Dialog->SetPosition(box.Corner());
    BattleHUDView::SetSpeech(Rect::Of(main_->LocalToRoot(box.Corner()), box.Size()));
    // The tip's centre stays under the head but at least TipMargin from the box's ends; half its
    // width is taken off because SetX places its left edge.
    if (const auto tip = main_->m_Dialog->GetChild("tip"))
        tip->SetX(std::clamp(head.x - box.x, TipMargin, size.x - TipMargin) - tip->Width() / 2);
}

} // namespace client
