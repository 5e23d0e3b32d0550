"""The heroes, and the sleepwalker whom the fallen become."""
from clips import sway
from model import INK, SIDES, WHITE
from rig import CREAM, DARK_WOOD, GOLD, RED, TAN, UP, hair, person


def save_hero(c, name, **options):
    c.portrait(f"Skin_{name}", 1.25, 2.6)
    c.portrait(f"Drawing_{name}", 1.2, 2.7)
    c.save(name, animator="Hero", portrait=(1.62, 1.6), **options)


def face(skull, mood="open"):
    skull.eyes(0.19, -0.05, 0.135, mood)
    skull.cheeks(0.31, -0.18, 0.17)
    skull.curve(0x9A4A44, 0, -0.21, 0.15, 0.045, 0.03)


def nightcap(c, top, rgb, stripe):
    band = top.ball(stripe, (0, 1.8, -0.02), (0.92, 0.3, 0.86), side=UP)
    cap = band.rod(rgb, (0, 1.92, -0.06), (0.16, 2.16, -0.16), 0.66, 0.36, side=UP)
    tip = c.head.node("Tip", (0.16, 2.16, -0.16))
    cap.rod(rgb, (0.18, 2.18, -0.16), (0.52, 2.02, -0.2), 0.32, 0.12, node=tip).ball(stripe, (0.58, 1.92, -0.2), 0.24, side=UP)
    return [sway("Tip", 1.3, dict(Tip=(0, 0, -8)), dict(Tip=(0, 0, 10)))]


def rye():
    c, torso, skull = person(0xF2884B, 0x6B4A3E, DARK_WOOD)
    apron = torso.ball(CREAM, (0, 0.66, 0.17), (0.52, 0.6, 0.26))
    apron.mark(0xE0A458, 0, -0.05, 0.24, 0.15)
    torso.ball(RED, (0, 1.02, 0.04), (0.5, 0.18, 0.5), side=UP).ball(RED, (0.08, 0.94, 0.29), (0.14, 0.2, 0.08), turn=(0, 0, 20))
    face(skull)
    skull.mark(WHITE, -0.3, -0.08, 0.1, 0.06, opacity=0.8)  # flour
    band = hair(skull, 0xC8692F).cone(WHITE, (0, 1.8, -0.06), (0, 2.02, -0.1), 0.62, 0.66, side=UP)
    for x, y, z, size in ((-0.26, 2.1, -0.08, 0.44), (0.26, 2.1, -0.08, 0.44), (0, 2.12, -0.3, 0.46), (0, 2.18, 0.02, 0.5)):
        band.ball(WHITE, (x, y, z), size, side=UP)
    save_hero(c, "Rye")


def rye_in_pyjamas():
    c, torso, skull = person(0x8EC5F5, 0x8EC5F5, CREAM)
    for y in (-0.18, 0, 0.18):
        torso.curve(WHITE, 0, y, 0.52, 0.03, 0.06)
    face(skull)
    save_hero(c, "Rye_Pyjamas", always=nightcap(c, hair(skull, 0xC8692F), 0x8EC5F5, WHITE))


def posy():
    blue, plum = 0x3F86E8, 0x6A3B52
    c, torso, skull = person(blue, 0x2C4278, RED, skin=0xF5C49C)
    torso.stroke(0xC98A4B, 0.08, (0.2, 0.26), (0, 0.02), (-0.26, -0.2))
    torso.stroke(0xC98A4B, 0.08, (0.2, 0.26), (0, 0.02), (-0.26, -0.2), side="back")
    torso.mark(GOLD, 0.12, -0.12, 0.08)
    bag = torso.box(0xC98A4B, (-0.3, 0.5, -0.22), (0.42, 0.34, 0.2), 0.07, turn=(0, 35, 0))
    bag.box(WHITE, (-0.3, 0.7, -0.22), (0.28, 0.16, 0.04), 0.01, turn=(0, 35, 12))
    face(skull)
    cap = hair(skull, plum, 2).ball(blue, (0, 1.9, -0.04), (0.9, 0.38, 0.86), side=UP)
    cap.ball(0x2C4278, (0, 1.81, 0.4), (0.58, 0.09, 0.34), turn=(-6, 0, 0), side=(0, 0.2, 1))
    cap.mark(GOLD, 0, 0.08, 0.24, stamp="Bolt")
    tails = {}
    for s, name in zip(SIDES, ("TailL", "TailR")):
        node = c.head.node(name, (s * 0.46, 1.5, -0.15))
        skull.rod(plum, (s * 0.58, 1.42, -0.18), (s * 0.68, 1.1, -0.22), 0.32, 0.12, node=node).ball(GOLD, (s * 0.52, 1.52, -0.14), 0.16)
        tails[name] = s
    save_hero(c, "Posy", always=[sway("Tails", 0.9, {n: (0, 0, 10 * s) for n, s in tails.items()}, {n: (0, 0, -6 * s) for n, s in tails.items()})])


def moss():
    green, straw = 0x58AE5C, 0xF2D27C
    c, torso, skull = person(green, green, 0xF2C230, skin=TAN, sleeves=0xE8DDC0, girth=0.82)
    for s in SIDES:
        torso.mark(GOLD, s * 0.2, 0.02, 0.09)
    torso.mark(0x3E8848, 0, -0.18, 0.26, 0.18, "Square")
    skull.ball(0xE6E6EE, (0, 1.42, -0.14), (1.02, 0.7, 0.8), side=(0, 0.1, -1))
    skull.eyes(0.19, 0.02, 0.12, "happy")
    beard = skull.ball(WHITE, (0, 1.14, 0.3), (0.7, 0.52, 0.42), side=(0, 0.1, 1))
    for s in SIDES:
        beard.ball(WHITE, (s * 0.14, 1.3, 0.48), (0.3, 0.15, 0.14), turn=(0, 0, -s * 18), side=(0, 0.3, 1))
    beard.ball(0xE8907A, (0, 1.39, 0.53), 0.19, side=(0, 0.3, 1))
    brim = skull.ball(straw, (0, 1.78, -0.08), (1.5, 0.16, 1.3), turn=(-14, 0, 0), side=UP)
    crown = brim.ball(RED, (0, 1.86, -0.1), (0.76, 0.26, 0.72), turn=(-14, 0, 0), side=UP).ball(straw, (0, 1.97, -0.13), (0.68, 0.4, 0.64), side=UP)
    for s in SIDES:
        crown.ball(0x7ED45E, (s * 0.13, 2.25, -0.14), (0.28, 0.12, 0.16), turn=(0, 0, s * 35), side=UP)
    save_hero(c, "Moss", shadow=0.56)


def sleepwalker():
    gown = 0xDAD6FF
    c, torso, skull = person(gown, gown, 0xF5B8D0, skin=0xF5E6F0, skirt=0.24)
    torso.mark(0x9C8CE8, 0, 0, 0.22, stamp="Moon")
    skull.eyes(0.19, -0.03, 0.14, "asleep")
    skull.cheeks(0.31, -0.17, 0.17)
    skull.mark(INK, 0, -0.24, 0.08, 0.1)
    skull.ball(0xBDEBFF, (0.14, 1.3, 0.56), 0.22, opacity=0.7)
    save_hero(c, "Sleepwalker", always=nightcap(c, skull, 0x9C8CE8, WHITE))


for make in (rye, rye_in_pyjamas, posy, moss, sleepwalker):
    make()
