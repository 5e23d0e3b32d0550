// The root of a battle's presentation. It owns one show of each kind from the launch of the core to its end.
//
//   if (const auto time = GameShows::Find<TimeShows>()) speed = time->GameSpeedMultiple();
#pragma once

#include "battle/shell/IGameShows.h"
#include "client/presentation/GameShowsBase.h"

#include <vector>

namespace client {

class GameShows final : public battle::IGameShows {
public:
    // A show of the current battle. Null without a battle, in a headless one, or if the show wasn't created.
    template <class T>
    static Maybe<T> Find() {
        const GameShows* root = Current();
        return root ? root->GetGameShows<T>() : nullptr;
    }

    template <class T>
    T* GetGameShows() const {
        for (const Ref<GameShowsBase>& show : shows_)
            if (auto* found = dynamic_cast<T*>(show.Get())) return found;
        return nullptr;
    }
    // Returns the existing show if there is one.
    template <class T>
    T& CreateGameShows() {
        if (T* existing = GetGameShows<T>()) return *existing;
        const Ref<T> show = Make<T>();
        shows_.push_back(show);
        shows_.back()->OnInit();
        return *show;
    }

    battle::ILevelShows* LevelShows() override { return level_; }
    battle::ICharacterShows* CharacterShows() override { return characters_; }
    battle::ISparkShows* SparkShows() override { return sparks_; }
    battle::IComplexShows* ComplexShows() override { return complex_; }
    battle::ICameraShows* CameraShows() override { return camera_; } // null in previews
    battle::IGuideShows* GuideShows() override { return guide_; }    // null in previews

    void InitAll() override;
    // A show that throws is logged; the others are still updated or released.
    void UpdateAll(FP deltaTime) override;
    void ReleaseAll() override;

private:
    static GameShows* Current();

    std::vector<Ref<GameShowsBase>> shows_; // in creation order
    battle::ILevelShows* level_ = nullptr;
    battle::ICharacterShows* characters_ = nullptr;
    battle::ISparkShows* sparks_ = nullptr;
    battle::IComplexShows* complex_ = nullptr;
    battle::ICameraShows* camera_ = nullptr;
    battle::IGuideShows* guide_ = nullptr;
};

} // namespace client
