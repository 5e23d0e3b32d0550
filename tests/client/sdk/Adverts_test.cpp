#include "SdkTest.h"
#include "client/app/Restart.h"
#include "client/features/items/tokens/TokenController.h"
#include "client/sdk/views/AdvertisingView.h"
#include "client/services/AudioManager.h"
#include "client/ui/boot/StoryVideoView.h"
#include "client/ui/common/WaitingMaskView.h"
#include "platform/files/Folders.h"
#include "platform/video/VideoClip.h"

namespace client {
namespace {

struct AdvertTest : SdkTest {
    void Request() {
        platform.ShowRewardedVideo([this] { rewards++; }, 0);
        game.Run(0.5);
    }
    void WatchToTheEnd() {
        EXPECT_EQ(game.Find("AdvertisingView/BtnClose"), nullptr);
        game.Run(5.5);
        game.Tap("AdvertisingView/BtnClose");
    }
    int rewards = 0;
};

TEST_F(AdvertTest, OnlyAWatchedAdvertPaysAndOnlyOnce) {
    Request();
    game.PressBack();
    EXPECT_EQ(game.Text("AdvertisingView/TxtCD"), "5");
    game.Tap("AdvertisingView/JumpBtn");
    EXPECT_EQ(rewards, 0);
    Request();
    WatchToTheEnd();
    const auto ends = Events("event_c_end_rewarded_video_ads");
    ASSERT_EQ(ends.size(), 2u);
    EXPECT_FALSE(ends[0]["properties"]["ads_rewarded"].AsBool());
    EXPECT_TRUE(ends[1]["properties"]["ads_rewarded"].AsBool());
    Reply("OnRewardedAdsClosed");
    EXPECT_EQ(rewards, 1);
}

TEST_F(AdvertTest, AWatchedAdvertBringsEnergyFromTheServer) {
    TokenController::Instance().RequestPlayAdsGainEnergy([this] { rewards++; });
    game.Run(0.5);
    EXPECT_EQ(rewards, 0);
    WatchToTheEnd();
    EXPECT_TRUE(game.RunUntil([this] { return rewards == 1; }));
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

TEST_F(AdvertTest, AnAdvertThatLoadsTooLateIsNotShown) {
    host.silent = {"AdsManager.load"};
    Request();
    EXPECT_TRUE(WaitingMaskView::HasKey("WaitingMask.LoadingAds"));
    game.Command("time 6");
    EXPECT_TRUE(game.RunUntil([&] { return game.Shows("广告准备中"); }, 7));
    EXPECT_FALSE(WaitingMaskView::HasKey("WaitingMask.LoadingAds"));
    Reply("OnRewardedAdsLoadSuccess");
    EXPECT_FALSE(game.IsOpen("AdvertisingView"));
    EXPECT_EQ(rewards, 0);
}

TEST_F(AdvertTest, TheGamesOwnVideoStandsInWhereThereIsNoAdvert) {
    host.channel = "leidian";
    Request();
    WatchToTheEnd();
    SdkSettings::Instance().AdsModule = "NVAds";
    platform.InitAdsModule();
    game.Command(R"(push $player UpdateAdSetting {"isFakeAd": true})");
    Request();
    WatchToTheEnd();
    EXPECT_EQ(rewards, 2);
    EXPECT_FALSE(host.lastArgs.contains("AdsManager.showRewardedVideo"));
}

TEST_F(AdvertTest, WithoutAnAdvertSdkTheGamesOwnVideoPays) {
    SdkSettings::Instance().AdsModule = "DefaultAdsModule";
    platform.InitAdsModule();
    Request();
    EXPECT_EQ(rewards, 0);
    WatchToTheEnd();
    EXPECT_EQ(rewards, 1);
}

TEST_F(AdvertTest, TheMusicComesBackHoweverTheWindowCloses) {
    AudioManager::Instance().SetMusicVolume(0.6f);
    Request();
    Request();
    EXPECT_EQ(AudioManager::Instance().MusicVolume(), 0);
    Restart();
    game.Run(1);
    EXPECT_EQ(AudioManager::Instance().MusicVolume(), 0.6f);
    EXPECT_EQ(rewards, 0);
}

TEST_F(AdvertTest, AMissingVideoDoesNotLockThePlayerIn) {
    AdvertisingView::Show("Missing", {});
    game.Tap("AdvertisingView/BtnClose");
    EXPECT_FALSE(game.IsOpen("AdvertisingView"));
}

TEST_F(AdvertTest, TheStoryReportsWhetherItWasSkipped) {
    std::vector<bool> skipped;
    const auto note = [&](bool isSkipped) { skipped.push_back(isSkipped); };
    StoryVideoView::Show(1, note);
    game.Run(7);
    EXPECT_TRUE(skipped.empty());
    game.Run(2);
    StoryVideoView::Show(1, note);
    game.Tap("StoryVideoView/LoaderVideo");
    game.Tap("StoryVideoView/JumpBtn");
    game.Run(9);
    StoryVideoView::Show(999, note);
    EXPECT_EQ(skipped, (std::vector{false, true, false}));
}

TEST_F(AdvertTest, ClipsAreDecodedAndDamagedOnesDoNoHarm) {
    const std::string bytes = Folders::Packaged().Read("VideoClips/Video_Nodford.ogv").value();
    const auto clip = VideoClip::Open(bytes, "story");
    ASSERT_TRUE(clip);
    EXPECT_EQ(clip->Seconds(), 8);
    EXPECT_NEAR(clip->Sound()->Seconds(), 8, 0.1);
    const auto redWhereTheMoonEnds = [&](double seconds) {
        clip->SeekTo(seconds);
        return clip->Frame()->Row(160)[240].r;
    };
    EXPECT_GT(redWhereTheMoonEnds(100), 240);
    EXPECT_NEAR(redWhereTheMoonEnds(0), 144, 8);

    EXPECT_FALSE(VideoClip::Open("", "empty"));
    for (size_t at = 10; at < bytes.size(); at *= 3) {
        std::string damaged = bytes;
        damaged[at] ^= 0x55;
        for (const std::string& file : {damaged, bytes.substr(0, at)})
            if (const auto rest = VideoClip::Open(file, "damaged")) rest->SeekTo(1);
    }
}

} // namespace
} // namespace client
