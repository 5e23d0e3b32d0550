"""The draw shop's box. A duckling looks out of it, dives for one thing or for several, and throws them out."""
from assets import behaviour, thing, write
from clips import clip
from model import Model
from palette import AMBER, GOLD, VIOLET
from rig import UP

box = Model()
crate = box.box(VIOLET, (0, 0.4, 0), (1.5, 0.8, 1.1), 0.08)
crate.mark(GOLD, 0, 0, 0.42, stamp="Star")
for x in (-0.45, 0.45):
    box.box(GOLD, (x, 0.4, 0), (0.12, 0.82, 1.12), 0.03)
box.box(GOLD, (0, 0.8, 0), (1.6, 0.1, 1.2), 0.04)

duck = Model()
body = duck.ball(GOLD, (0, 0, 0), (0.95, 0.8, 0.9))
head = body.ball(GOLD, (0, 0.62, 0.08), 0.68, side=UP)
head.eyes(0.16, 0.06, 0.1)
head.ball(AMBER, (0, 0.58, 0.46), (0.3, 0.12, 0.26), side=(0, 0, 1))

out = {"Duck_at": (0, 0, 0)}
deep = {"Duck_at": (0, -0.65, 0), "Duck_size": (0.65, 0.65, 0.65)}


def dive(name, seconds, dives):
    keys = [(0, out)]
    for i in range(dives):
        start = 0.8 * i / dives
        step = 0.8 / dives
        keys += [(start + step * 0.3, {**deep, "Box": (0, 0, 0)}), (start + step * 0.5, {**deep, "Box": (0, 0, 5)}),
                 (start + step * 0.7, {**deep, "Box": (0, 0, -5)}), (start + step, {"Duck_at": (0, 0.2, 0), "Box": (0, 0, 0)})]
    return clip(name, seconds, *keys, (1, out))


states = {"States": [
    clip("Idle", 2, (0, out), (0.25, {**out, "Duck": (0, 0, -6)}), (0.5, out), (0.75, {**out, "Duck": (0, 0, 6)}), (1, out), loop=True),
    dive("Pose1", 1.1, 1), dive("Pose2", 1.7, 3)]}
write("Res/UIModels/UI_Lottery_00.template", thing(
    "UI_Lottery_00", behaviour("Animator", Controller=states),
    thing("Duck", *duck.parts(), at=(0, 1, -0.6)), thing("Box", *box.parts())))
