/*
 * Shows a picture or a text over a hero's head for a set time. Show plays the opening animation,
 * whose end starts the timer for Hide, while LateUpdate moves the bubble with the hero's model.
 * Hide plays the animation backwards and ends in ResetAll, which also clears the state before a
 * new message.
 */
#include "client/ui/battle/story/ChatBubble.h"

#include "base/Logger.h"
#include "battle/config/ConfigData.h"
#include "battle/creatures/IHumanBodyInfo.h"
#include "battle/creatures/IPlayerCreatureInfo.h"
#include "client/presentation/dolls/DollBody.h"
#include "client/ui/battle/hud/WorldAnchor.h"
#include "client/ui/common/IconLookup.h"
#include "config/records/ChatBubbleDefine.h"
#include "framework/localization/LocalizationManager.h"
#include "platform/loop/Loop.h"
#include "platform/scene/SceneObject.h"
#include "platform/time/Waits.h"
#include "platform/ui/Completion.h"

namespace platform::ui::BattleInside {

COMPONENT(UI_ChatBubble)

UI_ChatBubble::UI_ChatBubble() = default;
UI_ChatBubble::~UI_ChatBubble() = default;

void UI_ChatBubble::Show(battle::IPlayerCreatureInfo& target, int32_t chatBubbleID) {
    // The lookup comes before ResetAll, so an unknown id leaves the bubble now on show untouched.
    const auto define = battle::ConfigData().GetChatBubbleByID(chatBubbleID);
    if (!define) return;
    ResetAll();
    target_ = &target;
    dollHeight_ = target.HumanBodyInfo() ? target.HumanBodyInfo()->Height().ToFloat() : 0;
    ShowContent(*define);
    SetVisible(true);
    m_show->Play(Bind(this, [this, seconds = define->BubbleTime] {
        delayedHide_ = CallLater(seconds, Bind<&UI_ChatBubble::Hide>(this), TimeKind::Unscaled);
    }));
    lateUpdate_ = Loop::On(Phase::Late, Bind<&UI_ChatBubble::LateUpdate>(this));
}

void UI_ChatBubble::ShowContent(const config::ChatBubbleDefine& define) {
    if (!define.DecImage.empty()) {
        m_CtrlStyle->SetSelectedPage("image");
        m_Img->SetUrl(client::FindIconUrl("BattleInside", define.DecImage));
    } else if (define.DecText.ID != 0) {
        m_CtrlStyle->SetSelectedPage("text");
        m_text->SetText(framework::LocalizedStr(define.DecText));
    } else {
        GAME_ERROR("ChatBubble表, ID: {0}中未定义DecText和DecImage字段", define.ID);
    }
}

void UI_ChatBubble::Hide() {
    // LateUpdate calls Hide at every frame while the model is gone. Without this guard the closing
    // animation would start over each time.
    if (std::exchange(isHiding_, true)) return;
    delayedHide_ = {};
    m_show->PlayReverse(Bind<&UI_ChatBubble::ResetAll>(this));
}

void UI_ChatBubble::ResetAll() {
    if (m_show->IsPlaying()) m_show->Stop();
    delayedHide_ = {};
    lateUpdate_ = {};
    isHiding_ = false;
    SetVisible(false);
}

void UI_ChatBubble::LateUpdate() {
    // The projection below needs the parent.
    if (IsDisposed() || !Parent()) return ResetAll();
    const battle::ICreatureInfo* hero = target_.Get();
    SceneObject* model = hero ? client::DollBody::ObjectOf(hero) : nullptr;
    if (!model) return Hide();
    const Vector3 head = model->GetTransform().Position() + Vector3{0, dollHeight_, 0};
    // Puts the middle of the lower edge on the head: for a bubble of 100 by 40 and a head at (300,
    // 200), the corner is (250, 160).
    SetTopLeft(client::WorldAnchor::Project(head, *Parent()) - Vector2{Width() / 2, Height()});
}

} // namespace platform::ui::BattleInside
