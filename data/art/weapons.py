"""Weapons and what else hangs on a hero. A weapon is held at its origin and points along z."""
from assets import behaviour, thing, write
from clips import sway
from model import INK, SIDES, WHITE, Model
from owned import owned, picture
from rig import CREAM, DARK_WOOD, GOLD, RED, STEEL, UP, WOOD


ICON_TURN = (-42, 78, 0)


def save(name, model, middle=0.4, turn=(-50, 90, 0)):
    """In battle, in a hero's hand in menus, and alone on show, where it is turned by `turn`."""
    write(f"Res/Models/{name}.template", thing(name, thing("Mesh", *model.parts(), scale=1.15)))  # easier to see
    write(f"Res/UIModels/{name}_UI.template", thing(name + "_UI", *model.parts()))
    floating = sway("Float", 3, dict(Float=(0, -20, 0)), dict(Float=(0, 20, 0), Float_at=(0, 0.08, 0)))
    centred = thing("Turned", thing("Mesh", *model.parts(), at=(0, 0, -middle)), turn=turn, scale=1.4)
    write(f"Res/UIModels/{name}_Show.template",
          thing(name + "_Show", behaviour("Animator", Always=[floating]), thing("Float", centred, at=(0, 1, 0))))


def knife(name, handle, blade, ornament=None, glow=None, icon=None):
    m = Model()
    grip = m.rod(handle, (0, 0, -0.14), (0, 0, 0.16), 0.13)
    steel = grip.ball(blade, (0, -0.03, 0.6), (0.19, 0.28, 0.92))
    grip.ball(GOLD, (0, 0, 0.2), (0.16, 0.26, 0.08))
    for side in ("left", "right"):
        if ornament:
            steel.mark(ornament[1], -0.12, 0, 0.15, stamp=ornament[0], side=side)
        else:
            steel.stroke(0x8C98B0, 0.02, *((i * 0.06, -0.05 - 0.04 * (i % 2)) for i in range(-5, 6)), side=side)
    if glow:
        steel.glow(glow, (0, 0, 0.65), 1.1)
    save(name, m)
    picture(m, *([icon] if icon else (f"Weapon_{name}", f"Skill_{name}")), turn=ICON_TURN)


def rolling_pin(name, barrel, handles, veins=None):
    m = Model()
    for start, end in ((-0.14, 0.22), (1.08, 1.3)):
        m.rod(handles, (0, 0, start), (0, 0, end), 0.12)
    roller = m.cone(barrel, (0, 0, 0.24), (0, 0, 1.06), 0.36)
    for x in (-0.17, 0.17) if veins else ():
        roller.line(veins, 0.025, (x, -0.06, 0.32), (x, 0.06, 0.55), (x, -0.04, 0.72), (x, 0.07, 0.98))
    save(name, m, 0.58)
    picture(m, f"Weapon_{name}", f"Skill_{name}", turn=ICON_TURN)
    return m


def bow(name, limbs, tips):
    m = Model()
    m.line(CREAM, 0.02, (0, 0.26, -0.66), (0, 0.26, 0.66))
    for s in SIDES:
        m.rod(limbs, (0, -0.04, s * 0.08), (0, 0.04, s * 0.4), 0.12, 0.1)
        m.rod(tips, (0, 0.04, s * 0.4), (0, 0.26, s * 0.66), 0.1, 0.06)
    letter = m.box(WHITE, (0.02, -0.12, 0), (0.05, 0.34, 0.26), 0.015)
    for side in ("left", "right"):
        letter.mark(RED, 0, 0, 0.13, stamp="Heart", side=side)
    save(name, m, 0)
    picture(m, f"Weapon_{name}", f"Skill_{name}", turn=ICON_TURN)
    return m


def stapler():
    m = Model()
    base = m.box(0x5A5470, (0, -0.04, 0.3), (0.2, 0.09, 0.8), 0.03)
    rail = base.box(STEEL, (0, 0.09, 0.3), (0.13, 0.09, 0.68), 0.02, turn=(-8, 0, 0), side=(0, 1, 0))
    rail.box(RED, (0, 0.2, 0.29), (0.22, 0.16, 0.8), 0.07, turn=(-12, 0, 0), side=(0, 1, 0))
    base.ball(INK, (0, 0.05, -0.06), 0.17)
    save("Stapler", m, 0.3, (-15, 90, 0))
    picture(m, "Weapon_Stapler", "Skill_Stapler", turn=ICON_TURN)


def nightcap():
    m = Model()
    band = m.ball(WHITE, (0, 0.7, 0), (0.92, 0.3, 0.86))
    band.rod(0x9C8CE8, (0, 0.82, -0.04), (0.3, 1.2, -0.14), 0.66, 0.16, side=(0, 1, 0.5)).ball(WHITE, (0.42, 1.24, -0.14), 0.24)
    save("Acc_Nightcap", m, 0, (0, 0, 0))


@owned("Goods_Weapon", "weapon", "navchallenge", drop="Weapon", turn=(0, 180, 0))
def any_weapon(m):
    """A rolling pin and a bread knife, crossed."""
    m.rod(WOOD, (-0.5, 0.02, 0), (0.5, 0.98, 0), 0.1)
    m.cone(0xEBC088, (-0.3, 0.21, 0), (0.3, 0.79, 0), 0.3)
    grip = m.rod(DARK_WOOD, (-0.46, 0.94, 0.2), (-0.26, 0.74, 0.2), 0.13)
    grip.ball(STEEL, (0.12, 0.38, 0.2), (0.94, 0.27, 0.14), turn=(0, 0, -45), side=UP).ball(GOLD, (-0.22, 0.71, 0.2), (0.1, 0.28, 0.18), turn=(0, 0, -45), side=UP)


knife("BreadKnife", DARK_WOOD, STEEL)
knife("CakeKnife", 0xF28CB0, 0xF5F0FF, ("Heart", 0xF2608C))
knife("WishKnife", 0x7A5CD0, 0xFFE9A0, ("Star", 0xF28A3C), glow=0xFFB040, icon="Morph_CakeKnife")
rolling_pin("RollingPin", 0xEBC088, WOOD)
marble_pin = rolling_pin("MarblePin", 0xF2F2FA, GOLD, 0x8C98B8)
bow("LetterBow", WOOD, DARK_WOOD)
airmail_bow = bow("AirmailBow", 0x4F8FE8, RED)
stapler()
nightcap()

# What these turn into looks the same in a fight.
for z, size in ((0.3, 0.4), (1.0, 0.5)):
    marble_pin.stamp(GOLD, "Note", (-0.2, 0.36, z), size, (0, -90, -42))
picture(marble_pin, "Morph_SingingPin", turn=ICON_TURN)
for s in SIDES:
    airmail_bow.ball(WHITE, (-0.1, -0.2, s * 0.3), (0.1, 0.2, 0.5), turn=(s * 30, 0, 0))
picture(airmail_bow, "Morph_MigrantBow", turn=ICON_TURN)
