"""The nodes that all characters share, and the assets that are made of each character."""
from assets import behaviour, thing, write
from effect import sprite
from model import SIDES, Model, add, times, turned
from motion import battle_controller, menu_controller

SKIN, TAN = 0xFFD9B8, 0xE0A878
GOLD, BRASS, STEEL, WOOD, DARK_WOOD, CREAM, RED = 0xFFD25E, 0xE8B04A, 0xD5DEEA, 0xD09A5E, 0x8E5A3C, 0xFFF4DE, 0xE8524E
# Sides of a host. What is UP covers it from above and from the front; what is DOWN stays behind it.
UP, DOWN, ABOVE, FRONT = (0, 1, 0.5), (0, -1, 0), (0, 1, 0), (0, 0, 1)
SHADOWS = -15  # the order in which they are drawn


class Character(Model):
    """The heights are those of the joints. data/config/Skeleton names the same paths."""

    def __init__(self, hips=0.45, neck=1.05, shoulder=(0.33, 0.92), hand=(0.4, 0.5), legs=0.15):
        super().__init__()
        self.root = self.node("Root")
        self.hips = self.root.node("Hips", (0, (hips + neck) / 2, 0))
        self.body = self.hips.node("Body", (0, hips, 0))
        self.head = self.body.node("Head", (0, neck, 0))
        self.legs = {s: self.hips.node(name, (s * legs, hips, 0)) for s, name in zip(SIDES, ("LegL", "LegR"))}
        self.arms = {s: self.body.node(name, (s * shoulder[0], shoulder[1], 0)) for s, name in zip(SIDES, ("ArmL", "ArmR"))}
        self.hands = {s: self.arms[s].node(name, (s * hand[0], hand[1], 0)) for s, name in zip(SIDES, ("LeftHand", "RightHand"))}
        self.body.node("Chest", (0, (hips + neck) / 2, 0.25))

    def limbs(self, sleeve, hand, trousers, shoe, thickness=0.2, torso=None, skirt=None):
        for s in SIDES:
            arm, wrist = self.arms[s], self.hands[s].at
            (torso or arm).rod(sleeve, arm.at, add(wrist, (0, 0.06, 0)), thickness, node=arm).ball(
                hand, wrist, max(thickness * 1.05, 0.17), side=(0, -0.3, 1))
            leg = self.legs[s]
            x = leg.at[0]
            shin = (skirt or torso or leg).rod(trousers, leg.at, (x, 0.16, 0), thickness * 1.1, node=leg, side=DOWN)
            shin.ball(shoe, (x, 0.1, 0.06), (0.26, 0.2, 0.36), side=(0, 0.2, 1))

    def portrait(self, name, middle, size):
        """`size` is the side of the square that is shown."""
        turn, scale = (9, 198, 0), 1 / size
        write(f"Res/UIModels/Portraits/{name}.template",
              thing(name, *self.parts(), turn=turn, scale=scale, at=times(turned((0, middle, 0), turn), -scale)))

    def save(self, name, *, portrait, icon=None, animator="Monster", gait="walk", stance=None, shadow=0.5, scale=1, always=None,
             states=None):
        """`portrait` is the height of the face and the size of the square around it."""
        is_hero = animator == "Hero"
        controller = ("Assets/Res/Models/Animators/Hero_Default.controller" if is_hero else
                      battle_controller(name, animator, gait, stance or {}, states))
        self.portrait(f"Head_{icon or name}", *portrait)
        mesh = lambda: thing("Mesh", *self.parts(), tag="CreatureMesh", scale=scale)

        shown = controller
        if is_hero:
            # A model's name has no skin in it, so menus look for its controllers as those of skin "00".
            shown = "Assets/Res/UIModels/Animators/00_UI.controller"
        write(f"Res/UIModels/{name}_UI.template", thing(name + "_UI", behaviour("Animator", ControllerAsset=shown, Always=always), mesh()))

        # The battle is seen from above: faces look up, and heroes stand in a ring.
        self.head.turn = (-17, 0, 0)
        ground = [sprite("Dot", 0x1A1030, shadow * scale, opacity=0.3, facing="Ground", order=SHADOWS, name="Shadow")] if shadow else []
        if is_hero:
            ground += [sprite("Ring", 0xFFE58A, 0.74, thickness=0.2, facing="Ground", order=SHADOWS + 1, name="Ring"),
                       sprite("Drop", 0xFFE58A, 0.17, facing="Ground", order=SHADOWS + 1, at=(0, 0, 0.9), name="Heading")]
        write(f"Res/Models/{name}.template", thing(name, behaviour("Animator", ControllerAsset=controller, Always=always),
                                                   behaviour("ModelCompsHolder", shadowAnchor="Mesh/Root"), mesh(), *ground))
        self.head.turn = None


def person(coat, trousers, shoes, *, skin=SKIN, sleeves=None, girth=0.64, skirt=None):
    """Returns the character, its torso and its skull. `skirt` is the height of a long coat's hem."""
    c = Character(shoulder=(girth / 2 + 0.02, 0.92), hand=(girth / 2 + 0.09, 0.52))
    skirt = skirt and c.body.cone(coat, (0, skirt, 0), (0, 0.62, 0), girth + 0.2, girth - 0.06)
    torso = (skirt or c.body).ball(coat, (0, 0.74, 0), (girth, 0.8, girth * 0.85), side=UP)
    c.limbs(sleeves or coat, skin, trousers, shoes, torso=torso, skirt=skirt)
    skull = c.head.ball(skin, (0, 1.45, 0.02), (0.98, 0.88, 0.9))
    return c, torso, skull


def hair(skull, rgb, fringe=3):
    """Covers the back and the top of a person's head, with locks on the brow."""
    skull.ball(rgb, (0, 1.5, -0.12), (1.04, 0.92, 0.88), side=(0, 0.25, -1))
    top = skull.ball(rgb, (0, 1.76, 0.0), (0.86, 0.4, 0.8), side=(0, 1, 0.45))
    for i in range(fringe):
        x = (i - (fringe - 1) / 2) * 0.25
        top.ball(rgb, (x, 1.72 - abs(x) * 0.2, 0.36 - abs(x) * 0.25), (0.32, 0.22, 0.2), turn=(0, 0, -x * 90), side=(x, 0.3, 1))
    return top


for menu_kind in ("UI", "Show"):
    write(f"Res/UIModels/Animators/00_{menu_kind}.controller", menu_controller())
write("Res/Models/Materials/Runtime/M_Boss_OutLine_00.mat", {"Shader": "Outline", "_BaseColor": "#FF5A48"})
write("Res/Models/Materials/Runtime/EF_Frozen_00.mat", {"Shader": "Frozen"})
