/*
 * Builds floating figures from pooled components and moves them. Go picks the kind by linearTrace.
 * The base class places a figure each frame from its point in the scene and adds the glide that
 * Push asked for; then Animate lets the kind do its own part. A cast figure moves a node inside
 * its component, so its arc and the base's placing don't disturb each other. A vertical one leaves
 * its rise to an animation, and can count up until that begins.
 */
#include "client/ui/battle/hud/BattleFigureItem.h"

#include "base/Logger.h"
#include "client/services/ARPGBasicConfig.h"
#include "client/ui/battle/hud/PooledComponent.h"
#include "platform/scene/SceneObject.h"
#include "platform/tween/Ease.h"
#include "ui/BattleInside.h"

#include <charconv>

namespace client {

namespace {

using FigureStyle = BattleFigureDesc::Style;
using ui::BattleInside::UI_Figure;
using ui::BattleInside::UI_FigureSlender;

class BattleFigureItemCast final : public BattleFigureItemBase {
public:
    BattleFigureItemCast(const BattleFigureDesc& desc, PooledComponent<UI_Figure> figure, ui::Component& parent)
        : BattleFigureItemBase(desc, *figure.Get(), parent),
          figure_(std::move(figure)),
          origin_(figure_->m_node->Position()),
          dir_(desc.dir) {
        figure_->m_num->SetText(desc.text);
        if (!figure_->m_controller->TrySetSelectedIndex(static_cast<int>(desc.style)))
            GAME_ERROR("未定义对应的控制器索引，style: {0}", static_cast<int>(desc.style));
        figure_->m_prefix->SetSelectedIndex(static_cast<int>(desc.subStyle));
        if (desc.subStyle == BattleFigureDesc::SubStyle::Electric)
            figure_->m_icon->SetUrl(ui::Package::ItemUrl("BattleInside", "electric"));
        figure_->m_anim->Play();
    }
    // The component goes back to the pool after this, and its next user reads the node's position
    // as its own origin.
    ~BattleFigureItemCast() override { figure_->m_node->SetPosition(origin_); }

    bool IsDone() const override {
        return elapsed_ >= ARPGBasicConfig::Instance().DmNumMoveTime || figure_->IsDisposed();
    }

private:
    void Animate(float seconds) override {
        elapsed_ += seconds;
        // Past the end or with a disposed component, the node must not be touched any more.
        if (IsDone()) return;
        const ARPGBasicConfig& tuning = ARPGBasicConfig::Instance();
        // The eased value drives both axes: halfway through the time it is 0.75, so the figure has
        // gone three quarters of its range sideways, and the height curve is read at 0.75 too.
        const float t = Eased(Ease::OutQuad, elapsed_ / tuning.DmNumMoveTime);
        figure_->m_node->SetPosition(origin_ + Vector2{t * tuning.DmNumRange * dir_,
                                                       -tuning.DmNumMoveCurve.Evaluate(t) * tuning.DmNumHeightScale});
    }

    PooledComponent<UI_Figure> figure_;
    Vector2 origin_;
    float dir_;
    float elapsed_ = 0;
};

// Only a text that is a positive whole number gets a plus: "12" becomes "+12", while "0", "-5",
// "+5" and "x3" stay as they are.
std::string SignedScore(const std::string& text) {
    int32_t score = 0;
    const char* end = text.data() + text.size();
    return std::from_chars(text.data(), end, score).ptr == end && score >= 1 ? "+" + text : text;
}

// Of a score, or of a token without a name, such as "+5"; 0 for other texts.
int32_t GainIn(const BattleFigureDesc& desc) {
    const bool hasSign = desc.text.starts_with('+');
    // This and the other comparisons with GetItem rely on the order of the styles: those of gained
    // things come from GetItem on.
    if (desc.style < FigureStyle::GetItem || (desc.style == FigureStyle::GetItem && !hasSign)) return 0;
    int32_t gain = 0;
    // from_chars doesn't accept a leading plus, so it is skipped. If no number follows, gain stays
    // 0.
    std::from_chars(desc.text.data() + hasSign, desc.text.data() + desc.text.size(), gain);
    return gain;
}

class BattleFigureItemVertical final : public BattleFigureItemBase {
public:
    BattleFigureItemVertical(const BattleFigureDesc& desc, PooledComponent<UI_FigureSlender> figure,
                             ui::Component& parent)
        : BattleFigureItemBase(desc, *figure.Get(), parent), figure_(std::move(figure)) {
        constexpr int NoQuality = 6;
        Fill(desc);
        figure_->m_ctrlQuality->SetSelectedIndex(desc.quality ? static_cast<int>(*desc.quality) : NoQuality);
        if (IsName(desc)) name_ = desc.text;
        gain_ = GainIn(desc);
        style_ = desc.style;
        icon_ = desc.icon;
        Rise(desc.style >= FigureStyle::GetItem && !desc.text.empty() && !desc.text.starts_with('-'));
    }

    // The figure lasts as long as its animation, which is why the constructor has to end with
    // Rise.
    bool IsDone() const override { return !figure_->m_anim->IsPlaying() || figure_->IsDisposed(); }

    bool CountUp(const BattleFigureDesc& desc) override {
        if (secondsToRise_ <= 0 || !IsOwnedBy(desc.ownerID)) return false;
        // Amounts add up: "+5" and then "+3" with the same icon show "+8". Scores are passed on
        // without a sign, as Fill adds it.
        if (const int32_t gain = GainIn(desc); gain > 0 && gain_ > 0 && desc.style == style_ && desc.icon == icon_) {
            gain_ += gain;
            Fill({.style = style_,
                  .icon = icon_,
                  .text = Format(style_ == FigureStyle::GetItem ? "+{0}" : "{0}", gain_)});
        } else if (IsName(desc) && desc.text == name_) {
            // The first one counted as 1, so the second of a name shows "×2".
            ShowTemplate(2, *figure_->m_text, Format("{0} ×{1}", name_, ++count_));
        } else {
            return false;
        }
        Rise(true);
        return true;
    }
    void WaitOn() override {
        // A figure that is already rising is left alone, or its animation would start over.
        if (secondsToRise_ > 0) Rise(true);
    }

private:
    // Tokens show an amount instead of a name, or after it.
    static bool IsName(const BattleFigureDesc& desc) {
        if (desc.style != FigureStyle::GetItem || desc.text.empty()) return false;
        // A digit at the end marks an amount, so "Buttons +50" is no name. GainIn gives 0 for it
        // as well, so it doesn't count up.
        const char last = desc.text.back();
        return last < '0' || last > '9';
    }
    // What is gained waits a moment for more of its kind. "Buttons +50" waits too, or it would rise through the names
    // above it.
    void Rise(bool waits) {
        // The same delay goes to the animation and to the countdown in Animate, so that CountUp
        // and WaitOn stop working when the rise begins.
        secondsToRise_ = waits ? 0.4f : 0;
        figure_->m_anim->Play(1, secondsToRise_);
    }
    void Animate(float seconds) override { secondsToRise_ -= seconds; }
    void Fill(const BattleFigureDesc& desc) {
        switch (desc.style) {
        case FigureStyle::PlayerHurt:
        case FigureStyle::MonsterHurt:
        case FigureStyle::Crit: return ShowNumber(0, desc.text);
        case FigureStyle::Heal: return ShowNumber(1, desc.text);
        case FigureStyle::BeatScore: return;
        case FigureStyle::GetItem: return ShowTemplate(2, figure_->m_text->SetVar("url", desc.icon), desc.text);
        case FigureStyle::Score: return ShowTemplate(3, *figure_->m_score_Kill, SignedScore(desc.text));
        case FigureStyle::QuickKill: return ShowTemplate(4, *figure_->m_score_Bonus, desc.text);
        case FigureStyle::SpecialKill: return ShowTemplate(5, *figure_->m_score_Special, desc.text);
        }
    }
    void ShowNumber(int page, const std::string& text) {
        figure_->m_controller->SetSelectedIndex(page);
        figure_->m_num->SetText(text);
    }
    void ShowTemplate(int page, ui::TextField& field, const std::string& text) {
        figure_->m_controller->SetSelectedIndex(page);
        field.SetVar("num", text).FlushVars();
    }

    PooledComponent<UI_FigureSlender> figure_;
    std::string name_; // of a gained item
    int32_t count_ = 1;
    int32_t gain_ = 0; // of a score, or of a token without a name
    FigureStyle style_{};
    std::string icon_;
    float secondsToRise_ = 0;
};

} // namespace

std::unique_ptr<BattleFigureItemBase> BattleFigureItemBase::Go(const BattleFigureDesc& desc, ui::Component& parent) {
    if (desc.linearTrace) {
        auto figure = PooledComponent<UI_FigureSlender>::Take(PoolType::FGUI_FIGURE_S, "UI_FigureSlender");
        return figure ? std::make_unique<BattleFigureItemVertical>(desc, std::move(figure), parent) : nullptr;
    }
    auto figure = PooledComponent<UI_Figure>::Take(PoolType::FGUI_FIGURE, "UI_Figure");
    return figure ? std::make_unique<BattleFigureItemCast>(desc, std::move(figure), parent) : nullptr;
}

BattleFigureItemBase::BattleFigureItemBase(const BattleFigureDesc& desc, ui::Component& comp, ui::Component& parent)
    : comp_(comp),
      parent_(parent),
      carrier_(static_cast<SceneObject*>(desc.carrier.Get()), {}),
      relative_(desc.relative),
      worldPoint_(desc.followTarget + desc.relative),
      ownerID_(desc.ownerID),
      linearMoved_(desc.linearTrace),
      isLabel_(desc.style >= FigureStyle::GetItem) {
    // The pivot is also the anchor, so positions mean the figure's centre; Place and Cover count
    // on that.
    comp.SetPivot({0.5f, 0.5f}, true);
    parent.AddChild(Ref<ui::Element>(&comp));
    // Cover reads the position of a new figure before its first Update.
    Place();
}

void BattleFigureItemBase::Update(float seconds) {
    constexpr float GlideSpeed = 1500; // UI units a second
    // The glide stops at its goal: a push of 30 units is done in 0.02 seconds.
    glide_ = std::min(glide_ + GlideSpeed * seconds, endGlide_);
    Place();
    Animate(seconds);
}

void BattleFigureItemBase::Place() {
    // Without a position from the carrier the last point is kept, and the figure stays where its
    // carrier was.
    if (const auto carrier = carrier_.TargetPosition()) worldPoint_ = *carrier + relative_;
    Vector2 place = WorldAnchor::Project(worldPoint_, parent_) + Vector2{0, isLabel_ ? glide_ : -glide_};
    if (isLabel_) {
        constexpr float BelowBars = 240; // with room to rise
        const float side = comp_.Width() / 2;
        // Half the width stays free on both sides: a label 200 wide in a layer of 1000 keeps its
        // centre between 100 and 900. The inner max keeps the bounds in order when the label is
        // wider than the layer, as clamp requires.
        place.x = std::clamp(place.x, side, std::max(side, parent_.Width() - side));
        place.y = std::min(place.y + BelowBars, parent_.Height() - comp_.Height());
    }
    comp_.SetPosition(place);
}

bool BattleFigureItemBase::StacksWith(const BattleFigureItemBase& other) const {
    return ownerID_ == other.ownerID_ && linearMoved_ == other.linearMoved_ && isLabel_ == other.isLabel_;
}

float BattleFigureItemBase::Cover(const BattleFigureItemBase& previous) const {
    // The result is what the earlier figure lacks to a full height of distance. Take a height of
    // 40, the earlier one at 300 and this one at 290: a number yields 50, which lifts the earlier
    // one to 250; a label yields 30, which lowers it to 330. Zero or less means that they are
    // already clear of each other.
    const float distance = previous.comp_.Y() - comp_.Y();
    return comp_.Height() + (isLabel_ ? -distance : distance);
}

} // namespace client
