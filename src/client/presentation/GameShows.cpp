#include "client/presentation/GameShows.h"

#include "battle/rundata/RGDataManager.h"
#include "battle/shell/GameEnvironment.h"
#include "battle/shell/Shows.h"
#include "client/presentation/CameraShows.h"
#include "client/presentation/ComplexShows.h"
#include "client/presentation/DeathShows.h"
#include "client/presentation/GameShowsUtils.h"
#include "client/presentation/GuideShows.h"
#include "client/presentation/LevelShows.h"
#include "client/presentation/RageShows.h"
#include "client/presentation/TimeShows.h"
#include "client/presentation/dolls/CharacterShows.h"
#include "client/presentation/dolls/SparkShows.h"
#include "client/presentation/drops/DropShows.h"
#include "client/presentation/effects/SharedEffectManager.h"
#include "platform/loop/Loop.h"

namespace client {

GameShows* GameShows::Current() {
    return dynamic_cast<GameShows*>(battle::Shows::GameShows().Get());
}

void GameShows::InitAll() {
    level_ = &CreateGameShows<client::LevelShows>();
    characters_ = &CreateGameShows<client::CharacterShows>();
    sparks_ = &CreateGameShows<client::SparkShows>();
    complex_ = &CreateGameShows<client::ComplexShows>();
    CreateGameShows<DeathShows>();
    CreateGameShows<DropShows>();
    CreateGameShows<TimeShows>();
    if (battle::GameEnvironment::Mode() != engine::GameMode::Game) return;

    camera_ = &CreateGameShows<client::CameraShows>();
    if (!GameShowsUtils::IsBeatMode(battle::RGDataManager::Instance().RGData->LevelConstData.LevelID))
        CreateGameShows<RageShows>();
    guide_ = &CreateGameShows<client::GuideShows>();
    SharedEffectManager::CreateInstance();
}

void GameShows::UpdateAll(FP deltaTime) {
    for (size_t i = 0; i < shows_.size(); i++) Loop::Fence("A show's update", [&] { shows_[i]->OnUpdate(deltaTime); });
}

void GameShows::ReleaseAll() {
    for (const Ref<GameShowsBase>& show : shows_) {
        show->scope_.End();
        Loop::Fence("A show's release", [&] { show->OnUninit(); });
    }
    level_ = nullptr;
    characters_ = nullptr;
    sparks_ = nullptr;
    complex_ = nullptr;
    camera_ = nullptr;
    guide_ = nullptr;
    std::exchange(shows_, {}).clear();
    SharedEffectManager::Release();
}

} // namespace client
