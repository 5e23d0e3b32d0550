/*
 * Plays the 3D show of a draw. The manager shuffles the results, picks the show's model by their
 * number and best quality, and creates a GachaShow, which loads everything hidden. StartPlay runs
 * the "Start" animation, StartEnd reports its end and starts the "End" animation with the bursts,
 * and the second callback reports that the show is over. Both waits run in waits_, so that Skip
 * and the destructor can cut them short.
 */
#include "client/features/shop/gacha/GachaShow.h"

#include "base/Logger.h"
#include "client/features/heroes/stones/SkillStoneBase.h"
#include "client/features/heroes/weapons/WeaponData.h"
#include "client/services/ARPGBasicConfig.h"
#include "client/services/AudioManager.h"
#include "config/records/SkillStoneDefine.h"
#include "framework/resource/EffectResource.h"
#include "framework/resource/ModelResource.h"
#include "platform/sound/AudioSource.h"
#include "platform/time/Random.h"
#include "platform/time/Waits.h"

#include <algorithm>

namespace client {

using config::Quality;

namespace {

constexpr int32_t MostCapsules = 10;

// A weapon or stone of the best kinds counts by its kind, even if it has yet to be ascended.
Quality QualityOf(const StuffData& result) {
    if (const auto* weapon = dynamic_cast<const WeaponData*>(&result);
        weapon && weapon->OriginQuality() > Quality::Rare)
        return weapon->OriginQuality();
    if (const auto* stone = dynamic_cast<const SkillStoneBase*>(&result);
        stone && stone->SkillStoneCfg() && stone->SkillStoneCfg()->Quality >= Quality::Epic)
        return stone->SkillStoneCfg()->Quality;
    // Other results prefer the quality of their original data, where there is one, to that of the
    // item itself.
    return result.OriginData ? result.OriginData->Quality() : result.Quality();
}

std::string ShowFor(size_t count, Quality best) {
    // Any number but one uses the show for ten, so eight results with an Epic among them give
    // GA_Toss_10_0. An empty list counts as Poor and gives GA_Toss_10_1.
    if (count != 1) return best == Quality::Epic ? "GA_Toss_10_0" : "GA_Toss_10_1";
    return best == Quality::Epic ? "GA_Toss_1_0" : best == Quality::Rare ? "GA_Toss_1_1" : "GA_Toss_1_2";
}

// The sounds of a model follow the player's volume.
void SetObjectAudioSource(SceneObject& object) {
    const AudioManager& audio = AudioManager::Instance();
    if (const auto source = object.Get<AudioSource>()) source->SetVolume(audio.IsMute() ? 0 : audio.EffectVolume());
    // Sources can sit at any depth of the model, hence the walk through all children.
    for (SceneObject* child : object.Children()) SetObjectAudioSource(*child);
}

} // namespace

GachaShow::GachaShow(std::string path, StuffData::Stuffs results)
    : Path(std::move(path)), StuffList(std::move(results)), model_(Make<UIModelResource>()) {
    model_->Load(framework::PoolType::HALL_EFFECT, Path, true);
    // Without the model there are no places to put capsules.
    if (!model_->Object()) return;
    model_->SetVisible(false);
    AddCapsules();
}

GachaShow::~GachaShow() {
    // The waits end first, so that none resumes on a destroyed show. The bursts and capsules hang
    // below the model and are unloaded before it.
    waits_.End();
    for (const auto& burst : bursts_) burst->Unload();
    for (const auto& capsule : capsules_) capsule->Unload();
    model_->Unload();
}

void GachaShow::AddCapsules() {
    const auto places = model_->Object()->FindChild("Frag");
    if (!places) return GAME_ERROR("抽卡特效没有找到Boom子物体，特效名称为{0}", Path);
    std::vector<Quality> qualities;
    for (const Ref<StuffData>& result : StuffList) qualities.push_back(QualityOf(*result));
    // Best first, so that shortening the list drops the lowest: of twelve results the two poorest
    // get no capsule. StuffList keeps its own order.
    std::ranges::sort(qualities, std::ranges::greater());
    qualities.resize(std::min<size_t>(qualities.size(), MostCapsules));
    for (size_t i = 0; i < qualities.size(); i++) {
        const auto capsulePlace = places->FindChild(std::to_string(i));
        const auto burstPlace = places->FindChild(Format("{0}Boom", i));
        // A model may have fewer places than there are results; those without a pair of places get
        // no capsule.
        if (!capsulePlace || !burstPlace) continue;
        // The look becomes part of the resource names, so it is kept between 0 and Epic. Capsule
        // and burst share it.
        const int32_t look = std::clamp(static_cast<int32_t>(qualities[i]), 0, static_cast<int32_t>(Quality::Epic));
        const auto& capsule = capsules_.emplace_back(Make<UIModelResource>());
        capsule->Load(framework::PoolType::HALL_MODEL, Format("GA_Frag_{0}", look), true);
        capsule->SetParent(capsulePlace);
        const auto& burst = bursts_.emplace_back(Make<EffectResource>());
        burst->Load(framework::PoolType::HALL_EFFECT, Format("GA_Frag_{0}_Boom", look), true);
        burst->SetParent(burstPlace);
    }
}

// --- playing

void GachaShow::StartPlay(Action onStartEnd, Action onShowEnd) {
    onStartEnd_ = std::move(onStartEnd);
    onShowEnd_ = std::move(onShowEnd);
    model_->SetVisible(true);
    // The volume is read once here, when playing starts.
    if (model_->Object()) SetObjectAudioSource(*model_->Object());
    waits_.Run(WaitForStart());
}

void GachaShow::Skip() {
    // Ends the wait for the start, which would otherwise reach StartEnd a second time.
    waits_.End();
    StartEnd();
}

Task<> GachaShow::WaitForStart() {
    // PlayState starts the animation and returns its length, which is then waited for.
    co_await Seconds(PlayState("Start"));
    StartEnd();
}

void GachaShow::StartEnd() {
    if (onStartEnd_) onStartEnd_();
    waits_.Run(WaitForEnd());
}

Task<> GachaShow::WaitForEnd() {
    PlayState("End");
    const float seconds = ARPGBasicConfig::Instance().GachaShowResultTime;
    // The bursts get the same length as the wait below, so they finish with the show.
    for (const auto& burst : bursts_) burst->Play(seconds, false);
    co_await Seconds(seconds);
    if (onShowEnd_) onShowEnd_();
}

float GachaShow::PlayState(std::string_view state) {
    const auto animator = model_->Animator();
    if (animator) animator->Play(state);
    // Asked right after Play, to learn whether the animator has the state. If not, or without an
    // animator, the length is 0 and the show goes on to its callbacks instead of hanging.
    if (animator && animator->IsInState(state)) return animator->StateSeconds();
    GAME_ERROR("等待动画结束超时: {0}, {1}", Path, state);
    return 0;
}

// --- which one

Quality GachaShowManager::GetStuffListTopQuality(const StuffData::Stuffs& results) {
    // The lowest value to start from, and the result for an empty list.
    Quality best = Quality::Poor;
    for (const Ref<StuffData>& result : results) best = std::max(best, QualityOf(*result));
    return best;
}

Ref<GachaShow> GachaShowManager::CreatGachaShow(StuffData::Stuffs results) {
    Random::Shuffle(results);
    // The path has to be worked out before the results are moved into the show.
    const std::string path = ShowFor(results.size(), GetStuffListTopQuality(results));
    return Make<GachaShow>(path, std::move(results));
}

} // namespace client
