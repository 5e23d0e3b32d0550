"""The show of a draw: capsules drop into the light, wobble and burst open. The place "0" is for the best one."""
from assets import behaviour, thing, write
from clips import clip, sway
from effect import POP, burst, effect, flash, sprite, stream
from model import WHITE, Model
from owned import picture
from palette import AMBER, CREAM, GOLD, LEAF, LILAC, SKY, VIOLET
from rig import UP

# As the frames of items: nothing common looks golden. The last is also for all that is better.
QUALITIES = (0xB59A82, 0xCFCAC6, LEAF, SKY, VIOLET)
SPACING = 0.92


def capsule(rgb):
    m = Model()
    ball = m.ball(rgb, (0, 0, 0), 0.8)
    ball.stroke(WHITE, 0.07, (-0.39, 0), (-0.2, -0.05), (0, -0.07), (0.2, -0.05), (0.39, 0), side="back")
    ball.mark(WHITE, 0.15, 0.22, 0.17, 0.1, roll=-30, side="back")
    return m


picture(capsule(0xE6E0E4), "Drawing_Capsule", turn=(0, 0, 0))  # layouts tint it
for quality, rgb in enumerate(QUALITIES):
    write(f"Res/UIModels/GA_Frag_{quality}.template", thing(f"GA_Frag_{quality}", thing("Mesh", *capsule(rgb).parts())))
    reach = 0.5 + 0.12 * quality
    effect(f"GA_Frag_{quality}_Boom",
           flash("Burst", rgb, reach, 0.6, spin=60), flash("Ring", CREAM, reach, 0.4, thickness=0.08),
           burst("Spark", (rgb, CREAM), 0.16, 8 + 4 * quality, speed=(reach * 2, reach * 4), life=(0.4, 0.8)),
           *([flash("Star", CREAM, reach * 0.7, 0.8, spin=-90)] if quality >= 3 else []))


def show(name, places, seconds):
    """Each place is (x, y). The capsules come one after another, the best one last."""
    everyone = range(len(places))
    hidden = {f"{i}_at": (0, 7, 0) for i in everyone}
    pose, keys, step = dict(hidden), [], 0.5 / len(places)
    for turn, i in enumerate(reversed(everyone)):
        keys.append((step * turn, dict(pose)))
        pose[f"{i}_at"] = (0, 0, 0)
    keys.append((0.5, dict(pose)))
    for share, side in ((0.6, 0), (0.68, 16), (0.76, -16), (0.84, 12), (0.92, -8), (1, 0)):
        keys.append((share, {**pose, **{f"{i}": (0, 0, side if i % 2 else -side) for i in everyone}}))
    states = {"States": [
        clip("Start", seconds, *keys),
        clip("End", 1.2, (0, {f"{i}_size": (1, 1, 1) for i in everyone}), (0.08, {f"{i}_size": (1.3, 1.3, 1.3) for i in everyone}),
             (0.2, {f"{i}_size": (0, 0, 0) for i in everyone}), (1, {f"{i}_size": (0, 0, 0) for i in everyone}))]}
    anchors = [thing(str(i), at=(x, y, 0)) for i, (x, y) in enumerate(places)]
    bursts = [thing(f"{i}Boom", at=(x, y, -0.5)) for i, (x, y) in enumerate(places)]
    write(f"Res/UIModels/{name}.template", thing(name, behaviour("Animator", Controller=states), thing("Frag", *anchors, *bursts)))


# The duckling that minds the machines.
duck = Model()
body = duck.ball(GOLD, (0, 0.45, 0), (0.95, 0.8, 1.05))
head = body.ball(GOLD, (0, 1.1, 0.1), 0.72, side=UP)
head.eyes(0.16, 0.06, 0.1)
head.ball(AMBER, (0, 1.05, 0.5), (0.3, 0.12, 0.26), side=(0, 0, 1))
write("Res/UIModels/UI_Anu_00.template", thing("UI_Anu_00", behaviour(
    "Animator", Always=[sway("Sway", 1.6, {"Mesh": (0, 0, -4)}, {"Mesh": (0, 0, 4)})]), thing("Mesh", *duck.parts())))

# The best ones in the middle.
TEN = [(x * SPACING, y * SPACING) for x, y in
       ((-0.5, 0), (0.5, 0), (0, 1), (0, -1), (-1, 1), (1, 1), (-1, -1), (1, -1), (-1.5, 0), (1.5, 0))]
for look in range(3):
    show(f"GA_Toss_1_{look}", [(0, 0)], 1.5)
for look in range(2):
    show(f"GA_Toss_10_{look}", TEN, 2)

write("Scenes/Gacha.scene", thing(
    "Gacha",
    thing("Camera", behaviour("VirtualCamera", FieldOfView=40), at=(0, 0, -9)),
    thing("Night", sprite("Square", 0x2E2140, 20, order=-30), at=(0, 0, 6)),
    thing("Light", sprite("Glow", LILAC, 4.5, opacity=0.3, add=True, order=-20), sprite("Burst", LILAC, 4, opacity=0.1, add=True, order=-19),
          at=(0, 0, 4)),
    thing("Stars", stream("Star", (GOLD, CREAM), 0.08, 6, radius=(1, 5), speed=0, rise=(0.05, 0.2), life=(2, 3.5), sizes=POP, order=-18),
          at=(0, 0, 3))))
