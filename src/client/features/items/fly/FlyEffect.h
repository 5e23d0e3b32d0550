// Flies gained tokens and hero experience to the bar that counts them. It plays the show queue's FlyEffectShowData.
//
//   FlyEffect::PlayToken(config::Token::Gold, 150);
#pragma once

#include "client/features/items/fly/FlyLauncher.h"
#include "client/services/shows/ShowSystemRefactor.h"

#include <deque>

namespace client {

class FlyEffect final : public engine::Singleton<FlyEffect, engine::InClient> {
public:
    // Plays a currency's flight at once, from the middle of the screen to its bar.
    static void PlayToken(config::Token token, int32_t num);
    // One icon for each unit up to the row's ConstNum, then logarithmically more.
    static int32_t FlyNum(const config::FlyEffectDefine& define, int32_t num);

    // True while a flight of this item runs or counts up, or while any flight of this goods type waits.
    bool IsFlying(config::GoodsType effectType, int32_t id) const;

private:
    struct Waiting {
        Ref<FlyEffectShowData> data;
        ShowEnd end;
    };
    struct Running;

    void OnInitialize() override;
    void OnDataArrived(FlyEffectShowData& data, DataOperator op, const ShowEnd& end);
    void StartNext();
    void TweenAddToken(const Ref<Running>& running);

    std::deque<Waiting> showDatas_;
    std::vector<WeakRef<Running>> running_;
    FlyLauncher launcher_;
    OwnerScope countUps_;
    OwnerScope scope_;
};

} // namespace client
