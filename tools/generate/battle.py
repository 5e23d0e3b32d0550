#!/usr/bin/env python3
"""Generates the interfaces through which the battle core calls the client, from data/battle/interfaces.tsv:

  battle/shell/I*.h              one interface per file
  battle/shell/GameRisingEvent.h and GameRisingEvents.cpp
                                 functions that raise events: GameRisingEvent::RiseShowGate calls
                                 IGameEventHandler::OnShowGate
  battle/shell/Doubles.h         replacements that record every call, for running without a client
                                 (battle/shell/Headless.h)
"""
import re

import tables

EXTENDS = {
    "ISparkDoll": ["ISyncTransform"],
    "IPortalDoll": ["ISyncTransform"],
    "ICharacterDoll": ["ISyncTransform"],
    "IEffectDoll": ["ISyncTransform", "ISceneObjectBehavior"],
}
# Created by the client and stored by the core; the other interfaces belong to one of these.
KEPT = {"IGameShows", "IGameEventHandler", "ISyncTransform"}
ABOUT = {
    "IGameEventHandler": "Receives the events of a battle. Its answers never influence the core.",
    "IDPTaskEventHandler": "Receives the events that count towards quests.",
    "IGameShows": "Presents a battle: scenes, creatures, effects, sounds and camera.",
    "ILevelShows": "Loads and shows the scenes of rooms.",
    "ICharacterShows": "Creates the scene objects of creatures.",
    "ISparkShows": "Creates the scene objects of skills, buffs and displays.",
    "IComplexShows": "Plays sounds, effects and slow motion, and opens the views of a battle.",
    "ICameraShows": "Controls the camera.",
    "IGuideShows": "Shows what tutorials and stories need.",
    "ISyncTransform": "A scene object that follows an object of the core. A smooth change is continuous motion, any other a jump.",
    "ISceneObjectBehavior": "A scene object that can be shown and hidden.",
    "ISparkDoll": "The scene object of a skill, a buff or a display.",
    "IEffectDoll": "An effect that no creature or skill owns.",
    "IPortalDoll": "The scene object of a portal.",
    "ICharacterDoll": "The scene object of a creature. Accepts every call in any state, also repeatedly and after the creature's death.",
}
PLAIN = {"void": "void", "bool": "bool", "int": "int32_t", "float": "float", "FP": "FP", "FPVector2": "FPVector2"}
NUMBERS = {"FPVector3", "FPQuaternion"}
# Passed by reference, or by pointer if they can be null.
OBJECTS = {"Table": "engine", "RGPlayer": "battle", "CharacterConfig": "battle"}
VALUES = {"BattleKeyData", "ChallengeProto", "ExhibitDesc", "HurtingReason", "KillInfo", "MapData", "PlayEffectCls", "RelicProto",
          "RoomTopologyLocation", "StuffProto"}
CONFIG_ENUMS = {"AnimatorType", "BeatUIEffect", "RoomClearEvent", "Token"}
# Events that are also written to the action log; their functions are in src/battle/shell/GameRisingEvent.cpp.
WRITTEN = {"OnRoomLoaded", "OnEnterDoor"}

rows = tables.read("battle/interfaces.tsv")
interfaces: dict[str, list[dict[str, str]]] = {}
for row in rows:
    interfaces.setdefault(row["interface"], []).append(row)
files: dict[str, str] = {}


class Header:
    """Collects the declarations and includes that a header needs for its types."""

    def __init__(self) -> None:
        self.includes: set[str] = set()
        self.declared: dict[str, set[str]] = {}

    def declare(self, space: str, text: str) -> None:
        self.declared.setdefault(space, set()).add(text)

    def type(self, word: str, is_result: bool = False) -> str:
        if word.startswith("awaitable"):
            self.includes.add('"base/Task.h"')
            result = word[len("awaitable "):]
            return f"Task<{self.type(result, True) if result else 'void'}>"
        if many := re.fullmatch(r"(?:list<(\w+)>|(\w+)\[\])", word):
            self.includes.add("<vector>")
            element = many[1] or many[2]
            if element == "RelicProto":
                self.includes.add('"base/Object.h"')
                self.type(element)
                return "const std::vector<Ref<RelicProto>>&"
            return f"const std::vector<{self.type(element, True)}>&"
        if word == "map<int,ICreatureInfo>":
            self.includes.add('"base/OrderedMap.h"')
            self.type("ICreatureInfo")
            return "const OrderedMap<int32_t, ICreatureInfo*>&"
        if word in PLAIN:
            if word.startswith("FP"):
                self.includes.add(f'"base/math/{word}.h"')
            return PLAIN[word]
        if word in NUMBERS:
            self.includes.add(f'"base/math/{word}.h"')
            return word if is_result else f"const {word}&"
        if word == "string":
            self.includes.add("<string_view>")
            return "std::string_view"
        if word == "object":
            self.includes.add('"base/Value.h"')
            return "const Value&"
        if word == "Action":
            self.includes.add('"base/Delegate.h"')
            return "const Action&"
        if word in VALUES:
            self.declare("battle", f"struct {word};")
            return word if is_result else f"const {word}&"
        if word in OBJECTS:
            self.declare(OBJECTS[word], f"{'struct' if word == 'CharacterConfig' else 'class'} {word};")
            return f"{'const ' if word != 'RGPlayer' else ''}{word}*"
        if word.endswith("Define"):
            self.declare("config", f"struct {word};")
            return f"const {word}*"
        if re.match(r"I[A-Z][a-z]|IDP", word) and word != "InputType":
            self.declare("battle", f"class {word};")
            if is_result and "ISyncTransform" in [word, *EXTENDS.get(word, [])]:
                self.includes.add('"base/Object.h"')
                return f"Ref<{word}>"
            return f"{word}*"
        self.declare("config" if word in CONFIG_ENUMS else "battle", f"enum class {word} : int32_t;")
        return word

    def parameters(self, row: dict[str, str]) -> list[tuple[str, str]]:
        # A comma can also be part of a type.
        pairs = [one.rsplit(" ", 1) for one in re.split(r", ", row["arguments"]) if one]
        return [(self.type(word), name) for word, name in pairs]

    def text(self, about: str, body: str, includes: set[str] = frozenset()) -> str:
        self.includes |= includes | {'"battle/Names.h"', "<cstdint>"}
        own = "".join(f"#include {one}\n" for one in sorted(one for one in self.includes if one[0] == '"'))
        std = "".join(f"#include {one}\n" for one in sorted(one for one in self.includes if one[0] == "<"))
        spaces = "".join(f"namespace {space} {{\n{chr(10).join(sorted(lines))}\n}}\n" for space, lines in sorted(self.declared.items())
                         if space != "battle")
        declared = "".join(f"{line}\n" for line in sorted(self.declared.get("battle", [])))
        return (f"// {about}\n// Generated by tools/generate/battle.py from data/battle/interfaces.tsv.\n#pragma once\n\n{own}\n{std}\n"
                f"{spaces}{chr(10) if spaces else ''}namespace battle {{\n\n{declared}{chr(10) if declared else ''}{body}\n}} // namespace battle\n")


def joined(parameters: list[tuple[str, str]]) -> str:
    return ", ".join(f"{word} {name}" for word, name in parameters)


for name, operations in interfaces.items():
    header = Header()
    bases = EXTENDS.get(name, ["Object"] if name in KEPT else [])
    lines = ""
    for row in operations:
        result = header.type(row["result"], True)
        lines += f'    virtual {result} {row["operation"]}({joined(header.parameters(row))}) = 0;\n'
    if not bases:
        lines = f"    virtual ~{name}() = default;\n\n{lines}"
    heritage = f" : {', '.join(f'public {base}' for base in bases)}" if bases else ""
    header.declared.get("battle", set()).discard(f"class {name};")
    includes = {f'"battle/shell/{base}.h"' if base != "Object" else '"base/Object.h"' for base in bases}
    files[f"shell/{name}.h"] = header.text(ABOUT[name], f"class {name}{heritage} {{\npublic:\n{lines}}};\n", includes)


def rising_name(operation: str) -> str:
    return operation if operation == "OnEnterFirstRoom" else f"Rise{operation[2:]}"


def write_events() -> None:
    header = Header()
    lines = body = ""
    for row in interfaces["IGameEventHandler"][1:]:
        parameters = header.parameters(row)
        lines += f'    static void {rising_name(row["operation"])}({joined(parameters)});\n'
        if row["operation"] in WRITTEN:
            continue
        names = ", ".join(name for _, name in parameters)
        body += f"""void GameRisingEvent::{rising_name(row["operation"])}({joined(parameters)}) {{
    Tell([&](IGameEventHandler& handler) {{ handler.{row["operation"]}({names}); }});
}}
"""
    header.declare("battle", "class IDPTaskEventHandler;")
    header.declare("battle", "class IGameEventHandler;")
    files["shell/GameRisingEvent.h"] = header.text(
        "Raises the events of a battle in the client's handler. Does nothing without a handler.",
        f"""class GameRisingEvent {{
public:
    static void AddHandler(Ref<IGameEventHandler> handler); // replaces the previous one
    static void Release();
    // The client's quest counters; null without a client.
    static IDPTaskEventHandler* TaskEvent();

{lines}
private:
    template <class F>
    static void Tell(F tell);
}};
""", {'"base/Object.h"'})
    files["shell/GameRisingEvents.cpp"] = f"""// Generated by tools/generate/battle.py from data/battle/interfaces.tsv.
#include "battle/shell/TellClient.h"

namespace battle {{

{body}
}} // namespace battle
"""


def write_doubles() -> None:
    body = ""
    # Dolls first, because the others create them. IGameShows has a hand-written double, HeadlessShows.
    dolls = ["ISyncTransform", *EXTENDS]
    for name in [*dolls, *(one for one in interfaces if one not in (*dolls, "ISceneObjectBehavior", "IGameShows"))]:
        double = f"{name[1:]}Double"
        bases = EXTENDS.get(name, [])
        # A doll's double also implements the operations of its base interface.
        operations = [row for base in bases for row in interfaces[base]] + interfaces[name]
        lines = ""
        for row in operations:
            header = Header()
            result = header.type(row["result"], True)
            parameters = header.parameters(row)
            names = "".join(f", {one}" for _, one in parameters)
            call = f'Note("{row["operation"]}"{names});'
            if doll := re.fullmatch(r"Ref<I(\w+)>", result):
                call += f" return Make<{doll[1]}Double>(log_);"
            elif result == "Task<void>":
                call += " co_return;"
            elif result.startswith("Task<"):
                call += f" co_return {result[5:-1]}();"
            elif result != "void":
                call += " return {};"
            lines += f'    {result} {row["operation"]}({joined(parameters)}) override {{ {call} }}\n'
        body += (f"class {double} : public Double<{name}> {{\npublic:\n    using Double::Double;\n{lines}}};\n\n")
    includes = {f'"battle/shell/{name}.h"' for name in interfaces} | {'"battle/shell/Double.h"'}
    files["shell/Doubles.h"] = Header().text("Test doubles of the client: they record each call and return a default value or a new double.", body, includes)


write_events()
write_doubles()
tables.write(files)
