// A shown run whose floors each have one keeper. The computer player only walks: the test works the windows.
//
//   KeeperRun run(game, {KeeperRun::Shop});
//   run.Give(config::Token::Silver, 100);
//   run.Meet("RelicRoomView");
#pragma once

#include "client/support/ShownRun.h"

namespace config {
enum class Token : int32_t;
}

namespace client {

class KeeperRun : public ShownRun {
public:
    enum Room : int32_t {
        Shop = 901,
        Healer,
        Swapper,
        Enhancer,
        WeaponShop,
        Pillow,       // choices for nothing, for silver and for life
        RelicBuyer,   // a choice for one relic
        Relay,        // has a relic for the second hero
        SilentChoice, // has no texts; its first option asks for six relics
        WithComics,   // a healer
        RelicGiver,   // has no texts either
        FreeEnhancer,
        FreeWeaponShop,
    };

    KeeperRun(TestGame& game, std::vector<int32_t> rooms);

    // Walks on until the window is open and the camera has arrived, passing the keepers in rifts. Throws if it never
    // opens.
    void Meet(NamedView view);

    // These change the run behind its record, which then no longer replays.
    static void Give(config::Token token, int32_t amount);
    static void GiveRelics(int32_t count);
    static void SetLife(float share);

private:
    TestGame& game_;
};

} // namespace client
