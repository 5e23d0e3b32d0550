// Each attack of the sample world, during its warning and at its impact.
#include "tour/Tour.h"

#include "client/support/Sparring.h"
#include "engine/shell/Settings.h"

namespace client {

namespace {

// One attack to watch. The role is the monster that is set up, which is the attacker in the
// monster tours and the target in the hero tours.
struct WatchedAttack {
    std::string name;
    int32_t role;
    int32_t skill;
    // How far from the origin the monster is placed, along the second coordinate. Close attacks
    // use about 1.5 to 3, thrown or far ones up to 6.
    float distance;
    std::vector<double> moments; // seconds after the start of the attack
};

// The member pointer decides who attacks: MonsterUses lets the monster use the skill, HeroUses the
// hero. Everything else is the same for both, so the tours differ only in their tables.
void WatchAttacks(Tour& tour, TestGame& game, void (Sparring::*use)(int32_t),
                  const std::vector<WatchedAttack>& attacks) {
    // This comes before the sparring is created, so an English tour costs nothing here.
    if (tour.IsEnglish()) return; // they contain no text
    Sparring sparring(game);
    // The setting is shared by the whole engine and stays on after this function returns. It keeps
    // the fighters going through the whole table.
    engine::Settings::Instance().NoHurt = true;
    for (const WatchedAttack& attack : attacks) {
        // Each attack starts from a fresh setup, so its distance doesn't depend on where the last
        // one ended.
        sparring.SetUp(attack.role, {0, attack.distance});
        (sparring.*use)(attack.skill);
        // The time runs on from one moment to the next and starts over only with the next attack.
        // The moments of an attack must therefore be in ascending order; an earlier one would be
        // shot without any step.
        double now = 0;
        for (int shot = 1; const double moment : attack.moments) {
            // Whole frames are stepped until the moment is reached, so a scene is late by less
            // than a frame. For 0.52 that is step 32, as 31 steps make only 0.517.
            for (; now < moment; now += 1.0 / 60) game.Step(1.0 / 60);
            // Scenes are numbered from 1 within an attack, so "nibble" gives nibble_1 and
            // nibble_2.
            tour.Scene(attack.name + "_" + std::to_string(shot++));
        }
        // Lets the rest of the attack play out before the next one is set up.
        game.Run(2);
    }
}

} // namespace

// Role 213 appears twice, since each row stands for a skill and not for a monster.
TOUR(Attacks, Monsters, Advanced) {
    WatchAttacks(tour, game, &Sparring::MonsterUses,
                 {{"nibble", 201, 2011, 1.5f, {0.25, 0.52}},
                  {"dusting", 202, 2021, 5, {0.9}},
                  {"slither", 203, 2031, 4, {0.4, 0.85}},
                  {"ring", 204, 2041, 1.5f, {0.7, 1.2}},
                  {"flop", 205, 2051, 1.8f, {0.45, 0.8}},
                  {"yawn", 206, 2061, 5, {1.3, 2.4}},
                  {"bayonet", 211, 2111, 2, {0.3, 0.52}},
                  {"cards", 212, 2121, 6, {1.1}},
                  {"tumble", 213, 2131, 2.2f, {0.45, 0.85}},
                  {"wall", 213, 2132, 3, {1}},
                  {"lamp", 215, 2151, 5, {0.6, 1.05}},
                  {"slap", 221, 2211, 1.5f, {0.25, 0.52}},
                  {"coat", 222, 2221, 5, {1.1}},
                  {"reach", 223, 2231, 3, {0.5, 0.7}}});
}

TOUR(Attacks, Armchair, Advanced) {
    WatchAttacks(tour, game, &Sparring::MonsterUses,
                 {{"stomp", 301, 3011, 2.5f, {0.6, 1}},
                  {"toss", 301, 3012, 5, {1.2, 1.6}},
                  {"castors", 301, 3013, 5, {0.6, 1.25}}});
}

TOUR(Attacks, Mattress, Advanced) {
    WatchAttacks(
        tour, game, &Sparring::MonsterUses,
        {{"flop", 305, 3051, 2.5f, {0.6, 1}}, {"springs", 305, 3052, 5, {1.3}}, {"over", 305, 3053, 5, {0.6, 1.25}}});
}

TOUR(Attacks, Wardrobe, Advanced) {
    WatchAttacks(tour, game, &Sparring::MonsterUses,
                 {{"doors", 306, 3061, 3, {0.5, 0.87}},
                  {"hangers", 306, 3062, 5, {1.4}},
                  {"somebody", 306, 3063, 5, {1.2}},
                  {"shelf", 306, 3064, 5, {1.2, 1.6}}});
}

// Two roles share this tour: 307 with the first four attacks and 308 with the others. In the
// battle tour of the bed, 308 turns up during the same fight.
TOUR(Attacks, Bed, Advanced) {
    WatchAttacks(tour, game, &Sparring::MonsterUses,
                 {{"lie_down", 307, 3071, 2.5f, {0.6, 1}},
                  {"sleepwalk", 307, 3072, 5, {0.6, 1.25}},
                  {"pillows", 307, 3073, 5, {1.2, 1.6}},
                  {"slippers", 307, 3074, 5, {1.2}},
                  {"got_you", 308, 3081, 3, {0.5, 0.87}},
                  {"look", 308, 3082, 5, {0.6, 1.6}},
                  {"dust", 308, 3083, 5, {1.8}},
                  {"below", 308, 3084, 5, {1.2, 1.6}}});
}

TOUR(Attacks, Pea, Advanced) {
    WatchAttacks(tour, game, &Sparring::MonsterUses,
                 {{"bounce", 309, 3091, 2.5f, {0.6, 1}},
                  {"roll", 309, 3092, 5, {0.6, 1.25}},
                  {"peas", 309, 3094, 5, {1.8}},
                  {"lumps", 309, 3095, 5, {1.2, 1.6}}});
}

TOUR(Attacks, Clock, Advanced) {
    WatchAttacks(tour, game, &Sparring::MonsterUses,
                 {{"pendulum", 302, 3021, 3, {0.5, 0.87}},
                  {"long_hand", 302, 3022, 5, {0.6, 1.6}},
                  {"numerals", 302, 3023, 5, {1.5}}});
}

TOUR(Attacks, Midnight, Advanced) {
    WatchAttacks(tour, game, &Sparring::MonsterUses,
                 {{"stroke", 303, 3031, 3, {0.55, 0.95}}, {"minutes", 303, 3032, 5, {1.5}}});
}

// Role 205 only stands there as the target. The three moments of the first row are 0.07 apart,
// about four frames, to catch a quick swing.
TOUR(Attacks, Heroes, Advanced) {
    WatchAttacks(tour, game, &Sparring::HeroUses,
                 {{"slice", 205, 1101, 1.9f, {0.13, 0.2, 0.27}},
                  {"crust", 205, 1103, 2.5f, {0.33}},
                  {"flatten", 205, 1202, 2, {0.68}},
                  {"letters", 205, 1302, 6, {0.5}},
                  {"lid", 205, 1501, 3, {0.5}}});
}

// The same target as for the heroes' own attacks, with later moments for skills that take longer
// to work.
TOUR(Attacks, Stones, Advanced) {
    WatchAttacks(tour, game, &Sparring::HeroUses,
                 {{"bun", 205, 1701, 5, {0.6, 1.1}},
                  {"dash", 205, 1702, 3, {0.33}},
                  {"planes", 205, 1703, 6, {0.65}},
                  {"nettles", 205, 1704, 4, {1.5}},
                  {"light", 205, 1706, 4, {1}},
                  {"dinner", 205, 1801, 3, {1.2}},
                  {"mailbag", 205, 1802, 5, {1.7}},
                  {"breath", 205, 1803, 4, {1.3}}});
}

} // namespace client
