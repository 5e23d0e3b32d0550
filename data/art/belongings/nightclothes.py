"""Gear, in two sets: striped cotton, and wool."""
from belongings.shapes import sock
from model import SIDES, WHITE, around
from owned import owned
from rig import ABOVE, FRONT, GOLD, UP, WOOD


class Cloth:
    """The colours of a set, and how its cloth is marked."""

    def __init__(self, number, main, trim, light):
        self.number, self.main, self.trim, self.light = number, main, trim, light

    def rows(self, solid, width, *heights):
        """Woven stripes, or ribs of a thick yarn."""
        for y in heights:
            solid.stroke(self.light, 0.07 if self.number == 1 else 0.035, *((x * width / 2, y) for x in (-1, -0.5, 0, 0.5, 1)))

    def mitten(self, m):
        hand = m.rod(self.main, (0, 0.84, 0), (0, 0.46, 0), 0.58, 0.54)
        hand.rod(self.main, (-0.22, 0.46, 0.08), (-0.42, 0.68, 0.08), 0.22, side=FRONT)
        self.rows(hand, 0.4, 0.02, 0.16, -0.12)
        hand.cone(self.trim, (0, 0.06, 0), (0, 0.28, 0), 0.6, 0.54, side=(0, -1, 1))

    def shawl(self, m):
        cape = m.cone(self.main, (0, 0.1, 0), (0, 0.76, 0), 1.16, 0.44)
        self.rows(cape, 0.6, -0.2, -0.04, 0.12)
        cape.ball(self.trim, (0, 0.8, 0), (0.62, 0.26, 0.56), side=ABOVE)
        cape.ball(GOLD, (0, 0.66, 0.24), 0.16, side=FRONT)

    def cap(self, m):
        if self.number == 1:
            hat = m.cone(self.main, (0, 0.24, 0), (0.2, 0.84, 0), 0.94, 0.3)
            self.rows(hat, 0.4, -0.1, 0.08)
            hat.rod(self.main, (0.22, 0.82, 0), (0.5, 0.66, 0), 0.3, 0.16, side=UP).ball(self.trim, (0.58, 0.56, 0.02), 0.28, side=FRONT)
        else:
            hat = m.ball(self.main, (0, 0.44, 0), (0.96, 0.86, 0.9))
            for x in (-0.26, -0.09, 0.09, 0.26):
                hat.stroke(self.light, 0.035, (x * 1.1, 0), (x, 0.18), (x * 0.6, 0.34))
            hat.ball(self.trim, (0, 0.94, 0), 0.34, side=ABOVE)
        hat.ball(self.trim, (0, 0.24, 0.02), (1.04, 0.28, 0.96), side=FRONT)

    def shirt(self, m):
        for s in SIDES:
            arm = m.rod(self.main, (s * 0.28, 0.74, 0), (s * 0.52, 0.34, 0), 0.32, 0.26)
            arm.rod(self.trim, (s * 0.53, 0.31, 0), (s * 0.55, 0.28, 0), 0.28, side=(s, -1, 1))
        body = m.box(self.main, (0, 0.46, 0.02), (0.72, 0.84, 0.4), 0.12)
        if self.number == 1:
            for x in (-0.22, 0.22):
                body.stroke(self.light, 0.08, (x, -0.36), (x, 0.36))
            for y in (-0.2, 0.0, 0.2):
                body.mark(GOLD, 0, y, 0.09)
        else:
            self.rows(body, 0.56, -0.3, -0.22)
            body.mark(self.trim, 0, 0.04, 0.36, stamp="Heart")
        body.ball(self.trim, (0, 0.88, 0.04), (0.44, 0.16, 0.36), side=UP)

    def trousers(self, m):
        for s in SIDES:
            leg = m.rod(self.main, (s * 0.18, 0.7, 0), (s * 0.26, 0.2, 0), 0.42, 0.34)
            self.rows(leg, 0.2, -0.16, 0, 0.14)
            leg.cone(self.trim, (s * 0.26, 0.02, 0), (s * 0.26, 0.16, 0), 0.42, side=(0, -1, 1))
        m.box(self.trim, (0, 0.88, 0.02), (0.84, 0.2, 0.46), 0.08)

    def shoes(self, m):
        if self.number == 2:
            return sock(m, self.main, self.trim)
        sole = m.box(0x8E5A3C, (0, 0.07, 0), (1.2, 0.14, 0.5), 0.07)
        sole.ball(self.trim, (0.3, 0.18, 0), (0.6, 0.16, 0.44), side=ABOVE)
        toes = sole.ball(self.main, (-0.22, 0.3, 0), (0.8, 0.58, 0.62), side=ABOVE)
        for x in (-0.14, 0.04, 0.2):
            toes.stroke(self.light, 0.08, (x, 0.2 - x * x * 2), (x, 0), (x, -0.16))
        toes.ball(self.trim, (-0.36, 0.62, 0.02), 0.28, side=ABOVE)

    def ring(self, m):
        for rgb, width, z in ((0xB07818, 0.2, 0), (GOLD if self.number == 1 else self.main, 0.13, 0.02)):
            places = around(20, 0.36)
            m.line(rgb, width, *((x, 0.4 + y, z) for x, y in (*places, places[0])))
        if self.number == 1:
            m.ball(self.main, (0, 0.86, 0.05), (0.4, 0.34, 0.3)).mark(WHITE, -0.05, 0.06, 0.12)
        else:
            m.ball(self.trim, (0, 0.86, 0.05), 0.36)

    def neck(self, m):
        if self.number == 1:
            for s in SIDES:
                wing = m.cone(self.main, (s * 0.06, 0.3, 0), (s * 0.54, 0.3, 0), 0.2, 0.62)
                for x in (0.24, 0.4):
                    wing.line(self.light, 0.07, (s * x, 0.3 - x * 0.4, x * 0.5), (s * x, 0.3, x * 0.62), (s * x, 0.3 + x * 0.4, x * 0.5), side=FRONT)
            m.ball(self.trim, (0, 0.3, 0.08), (0.28, 0.3, 0.28))
            return
        for x, end in ((-0.12, -0.24), (0.16, 0.26)):
            tail = m.rod(self.main, (x, 0.6, 0.12), (end, 0.16, 0.16), 0.28, 0.28)
            self.rows(tail, 0.14, -0.1, 0.04)
            tail.ball(self.trim, (end, 0.06, 0.16), (0.32, 0.16, 0.2), side=(0, -1, 1))
        m.ball(self.main, (0, 0.76, 0), (0.96, 0.42, 0.7)).ball(self.trim, (0, 0.7, 0.32), (0.26, 0.24, 0.14), side=FRONT)


@owned("Equip_Random", "Goods_Equip", drop="Laundry")
def laundry(m):
    basket = m.cone(WOOD, (0, 0.02, 0), (0, 0.36, 0), 0.48, 0.66)
    for x, z, rgb in ((-0.13, -0.06, 0x8EC5F5), (0.14, -0.04, 0xF28CA8), (0, 0.12, WHITE)):
        basket.ball(rgb, (x, 0.42, z), (0.34, 0.24, 0.32), side=UP)
    return basket


@owned("Equip_RandomFine")
def fine_laundry(m):
    basket = laundry(m)
    basket.stroke(GOLD, 0.06, *((x / 10, 0.1) for x in (-2.6, -1.3, 0, 1.3, 2.6)))
    basket.mark(GOLD, 0, -0.03, 0.2, stamp="Star")


STRIPED, WOOLLEN = Cloth(1, 0x4F86D8, WHITE, 0xDCEBFF), Cloth(2, 0xC8404C, 0xFFE0B0, 0xF08C88)
for i, piece in enumerate(("Mitten", "Shawl", "Cap", "Shirt", "Trousers", "Shoes", "Ring", "Neck"), 1):
    for cloth in STRIPED, WOOLLEN:
        owned(f"Equip_{cloth.number}_{i}", drop=piece if cloth is STRIPED else None, turn=(14, 196, 0))(getattr(cloth, piece.lower()))
owned("Goods_HeroSkin", turn=(14, 196, 0))(STRIPED.shirt)
