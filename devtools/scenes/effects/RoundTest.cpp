/*
 * Lays a cube at each step of a growing spiral, in a routine that waits before each pass of its
 * loop. Four counters hold how far each side of the current ring has come, and are cleared when
 * the ring is complete.
 */
#include "devtools/scenes/TestScene.h"

namespace scenes {
namespace {

// Places cubes along a square spiral. Moving to the next ring takes a separate step.
class RoundTest final : public Behaviour {
    // Ring n has 8n - 2 moves, so 999 moves end in ring 16, after 15 ring changes. At 0.05 seconds
    // a pass that takes about 51 seconds.
    static constexpr int Moves = 999;

    void OnStart() override { StartRoutine(Do()); }

    Routine Do() {
        Vector3 place;
        int ring = 1;
        int up = 0;
        int right = 0;
        int down = 0;
        int left = 0;
        for (int moves = 0; moves < Moves;) {
            co_yield Wait::Seconds(0.05f);
            Vector3 way;
            // Up and right take 2 * ring - 1 steps, down and left take 2 * ring. Ring 1 goes 1, 1,
            // 2, 2 and ring 2 goes 3, 3, 4, 4, so each ring ends one place further out and the
            // sides never overlap.
            if (up < 2 * ring - 1) {
                up++;
                way = Vector3::Forward();
            } else if (right < up) {
                right++;
                way = Vector3::Right();
            } else if (down < 2 * ring) {
                down++;
                way = -Vector3::Forward();
            } else if (left < down) {
                left++;
                way = -Vector3::Right();
            } else {
                ring++;
                up = right = down = left = 0;
                continue;
            }
            place += way;
            Cube("Step", place, 0.5f);
            moves++;
        }
    }
};

const TestScene roundTest{"RoundTest", "Walks along a square spiral.",
                          [] {
                              LookFrom({0, 60, -15});
                              SceneObject::Create("Test").Add<RoundTest>();
                          },
                          55};

} // namespace
} // namespace scenes
