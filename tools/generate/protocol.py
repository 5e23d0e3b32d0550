#!/usr/bin/env python3
"""Generates the protocol's messages as C++ code.

Each schema file NAME.proto becomes a light header with plain structs and a source file with their descriptions;
Reflection.h lists the descriptions of the files. messages.tsv becomes Exchanges.h and .cpp: the request and reply of
each member of id.proto, the request's time-out in seconds (0: the request is mandatory), and the part that a successful
reply must contain.
"""
import pathlib
import re
import sys
from dataclasses import dataclass, field

import tables

# Never logged: these fields in any message, and what players write to one another.
# The ids of users and devices are all that some editions need for a login.
SECRETS = {"access_token", "auth_code", "user_login_token", "session_id", "game_session_id", "secret_key", "key", "keys",
           "log_upload_url", "record_upload_url", "user_id", "account_id", "uuid"}
PRIVATE = {"ChatMsg.content", "ChatPrivateC2S.content"}

HEADERS = {"code": "Code", "id": "MessageID", "types": "Types", "fight": "Fight", "entry": "Entry", "push": "Push",
           "request": "Request"}

SCALARS = {"int32": ("int32_t", "Int32"), "int64": ("int64_t", "Int64"), "uint32": ("uint32_t", "UInt32"),
           "uint64": ("uint64_t", "UInt64"), "bool": ("bool", "Bool"), "float": ("float", "Float"),
           "string": ("std::string", "String")}


@dataclass
class Field:
    label: str  # "", "repeated" or "map"
    type: str
    name: str
    number: int
    key: str = ""
    comment: str = ""


@dataclass
class Message:
    name: str  # "Outer_Inner" for a nested one
    own_name: str
    index: int  # index in its file or enclosing message
    parent: str = ""
    fields: list[Field] = field(default_factory=list)
    nested: int = 0  # number of nested messages; a map counts as one, since it is encoded as a list of entries


@dataclass
class Enum:
    name: str
    values: list[tuple[str, int, str]] = field(default_factory=list)


@dataclass
class Schema:
    name: str
    imports: list[str] = field(default_factory=list)
    enums: list[Enum] = field(default_factory=list)
    messages: list[Message] = field(default_factory=list)


def parse(path: pathlib.Path) -> Schema:
    schema = Schema(path.stem)
    open_blocks: list[Message | Enum] = []
    for line_number, line in enumerate(path.read_text(encoding="utf-8").splitlines(), 1):
        code, _, comment = line.partition("//")
        code, comment = code.strip(), comment.strip()
        scope = "".join(block.own_name + "_" for block in open_blocks if isinstance(block, Message))
        if not code or re.match(r"(syntax|package|reserved)\b", code):
            continue
        if imported := re.fullmatch(r'import "(\w+)\.proto";', code):
            schema.imports.append(imported[1])
        elif start := re.fullmatch(r"(message|enum) (\w+) \{(\})?", code):
            if start[1] == "enum":
                block = Enum(scope + start[2])
                schema.enums.append(block)
            else:
                outer = open_blocks[-1] if open_blocks else None
                index = outer.nested if outer else sum(not message.parent for message in schema.messages)
                block = Message(scope + start[2], start[2], index, outer.name if outer else "")
                schema.messages.append(block)
                if outer:
                    outer.nested += 1
            if not start[3]:
                open_blocks.append(block)
        elif code == "}":
            open_blocks.pop()
        elif value := re.fullmatch(r"(\w+) = (-?\d+);", code):
            open_blocks[-1].values.append((value[1], int(value[2]), comment))
        elif entry := re.fullmatch(r"map<(\w+), ([\w.]+)> (\w+) = (\d+);", code):
            open_blocks[-1].fields.append(Field("map", entry[2], entry[3], int(entry[4]), entry[1], comment))
            open_blocks[-1].nested += 1
        elif one := re.fullmatch(r"(?:(repeated|optional) )?([\w.]+) (\w+) = (\d+);", code):
            label = "repeated" if one[1] == "repeated" else ""
            open_blocks[-1].fields.append(Field(label, one[2], one[3], int(one[4]), comment=comment))
        else:
            sys.exit(f"{path}:{line_number}: error: can't read: {line}")
    return schema


def pascal(name: str) -> str:
    return "".join(word[:1].upper() + word[1:] for word in name.split("_"))


def json_name(name: str) -> str:
    return re.sub(r"_(.)", lambda match: match[1].upper(), name)


def member(message: Message, one: Field) -> str:
    name = pascal(one.name)
    return name + "_" if name == message.own_name else name


class Types:
    """The file and C++ name of each message and enumeration."""

    def __init__(self, schemas: list[Schema]):
        self.messages = {message.name: message for schema in schemas for message in schema.messages}
        self.enums = {enum.name for schema in schemas for enum in schema.enums}

    def resolve(self, message: Message, name: str) -> str:
        """The flat name of a type that is referred to by a field of the message."""
        name = name.removeprefix(".network.protocol.").replace(".", "_")
        nested = f"{message.name}_{name}"
        return nested if nested in self.messages or nested in self.enums else name

    # Qualified, because members can have the same name as their type.
    def value(self, message: Message, name: str) -> str:
        return SCALARS[name][0] if name in SCALARS else "protocol::" + self.resolve(message, name)

    def declaration(self, message: Message, one: Field) -> str:
        value = self.value(message, one.type)
        if one.label == "repeated":
            declared = f"std::vector<{value}> {member(message, one)}"
        elif one.label == "map":
            declared = f"base::OrderedMap<{SCALARS[one.key][0]}, {value}> {member(message, one)}"
        elif self.resolve(message, one.type) in self.messages:
            declared = f"Optional<{value}> {member(message, one)}"
        else: # numbers start at 0; what has a constructor costs every includer time when it is told to
            declared = f"{value} {member(message, one)}" + ("" if one.type == "string" else "{}")
        return f"    {declared};" + (f" // {one.comment}" if one.comment else "")

    def describe(self, message: Message, one: Field) -> str:
        resolved = self.resolve(message, one.type)
        is_message, is_enum = resolved in self.messages, resolved in self.enums
        kind = "Message" if is_message else "Enum" if is_enum else SCALARS[one.type][1]
        parts = [f'.name = "{one.name}"', f'.jsonName = "{json_name(one.name)}"', f".number = {one.number}",
                 f".offset = offsetof({message.name}, {member(message, one)})", f".kind = Kind::{kind}"]
        if one.label == "repeated":
            parts.append(f".list = &ListOf<{self.value(message, one.type)}>")
        if one.label == "map":
            parts.append(f".map = &MapOf<{SCALARS[one.key][0]}, {self.value(message, one.type)}>")
            parts.append(f".keyKind = Kind::{SCALARS[one.key][1]}")
        if is_message:
            parts.append(f".message = &{resolved}::Schema")
        if is_enum:
            parts.append(f".names = [] {{ return DescribeEnum({resolved}{{}}); }}")
        if one.name in SECRETS or f"{message.name}.{one.name}" in PRIVATE:
            parts.append(".isSecret = true")
        return "    {" + ", ".join(parts) + "},"

    def in_order(self, messages: list[Message]) -> list[Message]:
        """Sorts messages after those contained in their lists and maps."""
        ordered: dict[str, Message] = {}
        own = {message.name for message in messages}

        def place(message: Message):
            if message.name in ordered:
                return
            for one in message.fields:
                held = self.resolve(message, one.type)
                if one.label and held in own and held != message.name:
                    place(self.messages[held])
            ordered[message.name] = message

        for message in messages:
            place(message)
        return list(ordered.values())


def check(schemas: list[Schema], types: Types, rows: list[dict[str, str]]) -> None:
    """Stops at a mistake that would otherwise show up as a compiler error, or as a message that nobody can read."""
    def fail(place: str, message: str) -> None:
        sys.exit(f"data/protocol/{place}: error: {message}")

    for schema in schemas:
        for message in schema.messages:
            numbers: dict[int, str] = {}
            for one in message.fields:
                place = f"{schema.name}.proto: {message.name}.{one.name}"
                resolved = types.resolve(message, one.type)
                if one.type not in SCALARS and resolved not in types.messages and resolved not in types.enums:
                    fail(place, f"there is no type {one.type}")
                if one.number in numbers:
                    fail(place, f"has the number {one.number} of {numbers[one.number]}")
                numbers[one.number] = one.name

    names = [row["name"] for row in rows]
    for row in rows:
        if row["name"] not in message_ids(schemas):
            fail("messages.tsv", f"{row['name']} isn't in id.proto (tabs separate the columns)")
        if names.count(row["name"]) > 1:
            fail("messages.tsv", f"{row['name']} has two rows")
        for column in ("request", "reply"):
            if row[column] and row[column] not in types.messages:
                fail("messages.tsv", f"{row['name']}: there is no message {row[column]}")
    for name in message_ids(schemas):
        if name not in names:
            fail("id.proto", f"{name} needs a row in messages.tsv, which names its request and reply")


def message_ids(schemas: list[Schema]) -> dict[str, int]:
    return {name: number for schema in schemas if schema.name == "id"
            for enum in schema.enums for name, number, _ in enum.values}


def header(schema: Schema, types: Types) -> str:
    out = [f"// Generated by tools/generate/protocol.py from {schema.name}.proto.", "#pragma once", ""]
    out += [f'#include "protocol/{HEADERS[name]}.h"' for name in schema.imports]
    out += ['#include "protocol/Message.h"' if schema.messages else '#include "base/Enum.h"']
    out += ["", "namespace protocol {", ""]
    for enum in schema.enums:
        out.append(f"enum class {enum.name} : int32_t {{")
        out += [f"    {name} = {number}," + (f" // {comment}" if comment else "") for name, number, comment in enum.values]
        out += ["};", f"base::EnumValues DescribeEnum({enum.name});", ""]
    messages = types.in_order(schema.messages)
    out += [f"struct {message.name};" for message in messages]
    for message in messages:
        out += ["", f"struct {message.name} {{"]
        out += [types.declaration(message, one) for one in message.fields]
        out += ["    UnknownFields Unknown;", "    static const MessageType Schema;", "};"]
    return "\n".join(out + ["", "} // namespace protocol", ""])


def reflection(name: str) -> str:
    return pascal(name) + "Reflection"


def list_of(type: str, name: str, values: list[str]) -> tuple[list[str], str]:
    """The code of a table, and an expression that refers to it."""
    return ([f"static constexpr {type} {name}[] = {{{', '.join(values)}}};"], name) if values else ([], "{}")


def source(schema: Schema, types: Types) -> str:
    out = [f"// Generated by tools/generate/protocol.py from {schema.name}.proto.",
           f'#include "protocol/{HEADERS[schema.name]}.h"', '#include "protocol/Reflection.h"', "", "namespace protocol {", ""]
    for enum in schema.enums:
        out.append(f"base::EnumValues DescribeEnum({enum.name}) {{")
        values = ", ".join(f'{{"{name}", {number}}}' for name, number, _ in enum.values)
        out += [f"    static constexpr base::EnumValue values[] = {{{values}}};", "    return values;", "}", ""]
    for message in schema.messages:
        table = "{}"
        if message.fields:
            table = f"fields{message.name}"
            out.append(f"static constexpr Field {table}[] = {{")
            out += [types.describe(message, one) for one in sorted(message.fields, key=lambda one: one.number)]
            out.append("};")
        full_name = message.name.replace("_", ".")
        parent = f"&{message.parent}::Schema" if message.parent else "nullptr"
        out.append(f'constinit const MessageType {message.name}::Schema = '
                   f'Describe<{message.name}>("{full_name}", {table}, offsetof({message.name}, Unknown), '
                   f"{reflection(schema.name)}::Descriptor, {parent}, {message.index});")
    imports, import_list = list_of("const FileDescriptor*", "imports",
                                   [f"&{reflection(name)}::Descriptor" for name in schema.imports])
    messages, message_list = list_of("const MessageType*", "messages",
                                     [f"&{message.name}::Schema" for message in schema.messages if not message.parent])
    enums, enum_list = list_of("EnumType", "enums", [f'{{"{enum.name.replace("_", ".")}", '
                                                     f"[] {{ return DescribeEnum({enum.name}{{}}); }}}}" for enum in schema.enums])
    out += ["", *imports, *messages, *enums,
            f'constinit const FileDescriptor {reflection(schema.name)}::Descriptor = '
            f'{{"{schema.name}.proto", {import_list}, {message_list}, {enum_list}}};']
    return "\n".join(out + ["", "} // namespace protocol", ""])


def reflections(schemas: list[Schema]) -> str:
    out = ["// Generated by tools/generate/protocol.py: the files of the schema; see Schema.h.", "#pragma once", "",
           '#include "protocol/Schema.h"', "", "namespace protocol {", ""]
    out += [f"struct {reflection(schema.name)} {{ static const FileDescriptor Descriptor; }};" for schema in schemas]
    return "\n".join(out + ["", "} // namespace protocol", ""])


def exchanges(rows: list[dict[str, str]], schemas: list[Schema]) -> tuple[str, str]:
    made = "// Generated by tools/generate/protocol.py from messages.tsv."
    names = sorted({row[column] for row in rows for column in ("request", "reply") if row[column]})
    head = [made, "#pragma once", "", '#include "protocol/MsgRegister.h"', "", "namespace protocol {", ""]
    head += [f"struct {name};" for name in names] + [""]
    includes = ["Entry", "MsgRegister", "Push", "Request", "Schema"]
    body = [made, *(f'#include "protocol/{name}.h"' for name in includes), "",
            "namespace protocol {", "", "static constexpr ExchangeInfo table[] = {"]
    for row in rows:
        request, reply = row["request"], row["reply"]
        id = f"MessageID::{row['name']}"
        head.append(f"template <> struct Exchange<{id}> {{ using Request = {request or 'NoMessage'}; "
                    f"using Reply = {reply or 'NoMessage'}; }};")
        body.append(f"    {{{id}, {f'&{request}::Schema' if request else 'nullptr'}, "
                    f"{f'&{reply}::Schema' if reply else 'nullptr'}, {row['seconds'] or 0}, \"{row['needs']}\"}},")
    body += ["};", "", "std::span<const ExchangeInfo> MsgRegister::All() {", "    return table;", "}", ""]
    names = ", ".join(f"&{message.name}::Schema" for schema in schemas for message in schema.messages)
    body += ["std::span<const MessageType* const> AllMessages() {",
             f"    static constexpr const MessageType* all[] = {{{names}}};", "    return all;", "}", "",
             "} // namespace protocol", ""]
    return "\n".join(head + ["", "} // namespace protocol", ""]), "\n".join(body)


def main():
    schemas = [parse(tables.ROOT / f"data/protocol/{name}.proto") for name in HEADERS]
    types = Types(schemas)
    rows = tables.read("protocol/messages.tsv")
    check(schemas, types, rows)
    rows.sort(key=lambda row: message_ids(schemas)[row["name"]])  # look-ups by id search in this order
    files = {}
    for schema in schemas:
        files[f"{HEADERS[schema.name]}.h"] = header(schema, types)
        files[f"{HEADERS[schema.name]}.cpp"] = source(schema, types)
    files["Reflection.h"] = reflections(schemas)
    files["Exchanges.h"], files["Exchanges.cpp"] = exchanges(rows, schemas)
    tables.write(files)


main()
