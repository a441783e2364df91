#!/usr/bin/env python3
"""Writes C++ from one schema file.

    generate.py PART SCHEMA --root FOLDER --prefix NAME --out FOLDER --depfile FILE

PART is `records` (the schema's enumerations and structs), `clients` (the client of its service) or `server` (the
base class with which a server answers the service). SCHEMA lies below --root; its C++ goes to
OUT/PREFIX/PART/<path below root>.h and .cpp and is included by that path without OUT.

Thrift's own compiler checks the schema and describes it (in XML, the only form that keeps enumerations as types).
What its language lacks stands in annotations:
    (name = "End")     the true name of a field that the compiler refuses
    (secret = "")      a credential, masked in the log
    (id = "317")       a call's or one-way message's number
    (event = "110")    a pushed event and its number
"""
import argparse
import re
import subprocess
import sys
import tempfile
import xml.etree.ElementTree as ElementTree
from pathlib import Path

XML = "{http://thrift.apache.org/xml/idl}"
SCALARS = {
    "bool": ("bool", "Bool"), "byte": ("std::int8_t", "Byte"), "i8": ("std::int8_t", "Byte"),
    "i16": ("std::int16_t", "I16"), "i32": ("std::int32_t", "I32"), "i64": ("std::int64_t", "I64"),
    "double": ("double", "Double"), "string": ("std::string", "Text"), "binary": ("::kivo::wire::Bytes", "Binary"),
}


def fail(message):
    sys.exit("schema: " + message)


def annotations(node):
    return {a.get("key"): a.get("value") for a in node.findall(XML + "annotation")}


class Module:
    """One schema file as the compiler describes it."""

    def __init__(self, path, xml):
        document = ElementTree.parse(xml).getroot().find(XML + "document")
        self.name = path.stem
        self.path = path
        self.namespace = next(
            (n.get("value") for n in document.findall(XML + "namespace") if n.get("name") == "cpp"), None)
        if not self.namespace:
            fail(f"{path} has no namespace")
        self.namespace = self.namespace.replace(".", "::")
        self.enums = document.findall(XML + "enum")
        self.structs = document.findall(XML + "struct")
        self.services = document.findall(XML + "service")
        self.enum_names = {e.get("name") for e in self.enums}


class Schema:
    """The file to translate and all that it includes."""

    def __init__(self, path, root):
        self.files = {}  # name -> path; the compiler knows an included file by its bare name
        self.includes = []  # of the file itself
        self.collect(path)
        with tempfile.TemporaryDirectory() as out:
            run = subprocess.run(["thrift", "--allow-neg-keys", "-strict", "--gen", "xml", "-r", "-o", out, str(path)],
                                 capture_output=True, text=True)
            if run.returncode:
                sys.exit(run.stdout + run.stderr)
            self.modules = {name: Module(file, f"{out}/gen-xml/{name}.xml") for name, file in self.files.items()}
        self.main = self.modules[path.stem]
        self.root = root

    def collect(self, path):
        if self.files.setdefault(path.stem, path) != path:
            fail(f"two files are named {path.stem}")
        for name in re.findall(r'^\s*include\s+"([^"]+)"', path.read_text(), re.M):
            file = (path.parent / name).resolve()
            if path == next(iter(self.files.values())):
                self.includes.append(file)
            self.collect(file)

    def below_root(self, path):
        return path.relative_to(self.root).with_suffix("")

    def named(self, node):
        """The qualified name that a type node refers to, and whether it is an enumeration."""
        module = self.modules[node.get("type-module")]
        name = node.get("type-id")
        return f"::{module.namespace}::{name}", name in module.enum_names

    def cpp(self, node, in_list=False):
        kind = node.get("type")
        if kind == "bool" and in_list:
            return "::kivo::wire::Flag"
        if kind in SCALARS:
            return SCALARS[kind][0]
        if kind == "id":
            name, is_enum = self.named(node)
            return name if is_enum else f"::kivo::Shared<{name}>"
        if kind == "list":
            return f"std::vector<{self.cpp(node.find(XML + 'elemType'), True)}>"
        if kind == "map":
            return (f"::kivo::wire::Map<{self.cpp(node.find(XML + 'keyType'))}, "
                    f"{self.cpp(node.find(XML + 'valueType'))}>")
        return fail(f"{self.main.path}: {kind} isn't supported")


class Records:
    """The records header and source."""

    def __init__(self, schema, include):
        self.schema = schema
        self.include = include
        self.containers = {}  # C++ type -> name of its table

    def header(self):
        main = self.schema.main
        out = ["#pragma once", '#include "protocol/wire/Field.h"']
        if main.services:
            out.append('#include "protocol/wire/Service.h"')
        out += [f'#include "{self.include(file)}"' for file in self.schema.includes]
        out += ["", f"namespace {main.namespace} {{", ""]
        for enum in main.enums:
            name = enum.get("name")
            out.append(f"enum class {name} : std::int32_t {{")
            out += [f"    {m.get('name')} = {m.get('value')}," for m in enum]
            out += ["};", f"extern const ::kivo::wire::EnumTable {name}Table;",
                    f"inline const ::kivo::wire::EnumTable& EnumTableOf({name}) {{ return {name}Table; }}", ""]
        out += [f"struct {s.get('name')};" for s in main.structs]
        for struct in main.structs:
            out += ["", f"struct {struct.get('name')} final : ::kivo::wire::Record {{",
                    f"    KIVO_RECORD({struct.get('name')})"]
            for field in struct.findall(XML + "field"):
                out.append(f"    ::kivo::wire::Field<{self.schema.cpp(field)}> {property_name(field)};")
            out.append("};")
        out += [""] + [f"extern const ::kivo::wire::ServiceInfo {s.get('name')}Info;\n" for s in main.services]
        return out + ["}"]

    def source(self, header):
        main = self.schema.main
        tables = []
        for enum in main.enums:
            name = enum.get("name")
            tables.append(f"static constexpr wire::EnumTable::Member {name}Members[] = {{")
            tables += [f'    {{"{m.get("name")}", {m.get("value")}}},' for m in enum]
            tables += ["};", f"constinit const wire::EnumTable {name}Table({name}Members);", ""]
        for struct in main.structs:
            tables += self.struct(struct)
        for service in main.services:
            tables += self.service(service)
        return [f'#include "{header}"', "", '#include "protocol/wire/Describe.h"', "",
                '#pragma GCC diagnostic ignored "-Winvalid-offsetof"', "",
                f"namespace {main.namespace} {{", "", "namespace wire = ::kivo::wire;", ""] + tables + ["}"]

    def type(self, node, out, in_list=False):
        """The expression of a type for the tables; tables of lists and maps are written to `out` first."""
        kind = node.get("type")
        if kind in SCALARS:
            return f"{{wire::Kind::{SCALARS[kind][1]}}}"
        if kind == "id":
            name, is_enum = self.schema.named(node)
            return f"{{wire::Kind::Enum, &{name}Table}}" if is_enum else f"{{wire::Kind::Record, &{name}::Schema}}"
        cpp = self.schema.cpp(node, in_list)
        if cpp not in self.containers:
            if kind == "list":
                element = node.find(XML + "elemType")
                inner = self.type(element, out, True)
                made = f"ListInfo {{}} = wire::DescribeList<{self.schema.cpp(element, True)}>({inner});"
            else:
                key, value = node.find(XML + "keyType"), node.find(XML + "valueType")
                inner = f"{self.type(key, out)}, {self.type(value, out)}"
                made = f"MapInfo {{}} = wire::DescribeMap<{self.schema.cpp(key)}, {self.schema.cpp(value)}>({inner});"
            name = f"container{len(self.containers) + 1}"
            out.append("static constexpr wire::" + made.replace("{}", name, 1))
            self.containers[cpp] = name
        return f"{{wire::Kind::{kind.capitalize()}, &{self.containers[cpp]}}}"

    def struct(self, struct):
        name = struct.get("name")
        declared = struct.findall(XML + "field")
        fields = sorted(declared, key=lambda f: int(f.get("field-id")))
        out = []
        rows = []
        for field in fields:
            if property_name(field) in (name, "Schema", "GetSchema"):
                fail(f"{self.schema.main.path}: {name}.{property_name(field)} needs another name")
            secret = "true" if "secret" in annotations(field) else "false"
            rows.append(f'    {{"{property_name(field)}", {field.get("field-id")}, {secret}, {self.type(field, out)}, '
                        f"KIVO_FIELD_PLACE({name}, {property_name(field)})}},")
        table = order = "{}"
        if rows:
            table = name + "Fields"
            out += [f"static constexpr wire::FieldInfo {table}[] = {{"] + rows + ["};"]
        if fields == declared:
            order = "nullptr"
        else:
            order = name + "Order"
            numbers = ", ".join(str(fields.index(f)) for f in declared)
            out.append(f"static constexpr std::uint8_t {order}[] = {{{numbers}}};")
        out += [f'constinit const wire::RecordInfo {name}::Schema = {{"{name}", {table}, {order}, sizeof({name}), &wire::Create<{name}>}};',
                f"KIVO_RECORD_SOURCE({name})"]
        defaults = [self.default(f) for f in declared if f.find(XML + "default") is not None]
        if defaults:
            out += [f"{name}::{name}() {{"] + defaults + ["}"]
        else:
            out.append(f"{name}::{name}() = default;")
        return out + [""]

    def default(self, field):
        name = property_name(field)
        value = field.find(XML + "default")[0]
        tag = value.tag.removeprefix(XML)
        if tag in ("map", "list"):
            if len(value):
                fail(f"{self.schema.main.path}: {name}: only empty structs, lists and maps can be defaults")
            return f"    {name}.Edit();"
        text = value.get("value") or value.text or ""
        if field.get("type") == "id":
            text = f"static_cast<{self.schema.named(field)[0]}>({text})"
        elif tag == "string":
            text = '"' + text.replace("\\", "\\\\").replace('"', '\\"') + '"'
        elif field.get("type") == "bool":
            text = "true" if text == "1" else "false"
        return f"    {name} = {text};"

    def service(self, service):
        out = []
        groups = []
        for group in ("events", "calls", "oneways"):
            messages = [m for m in Service(self.schema, service).messages if m.group == group]
            if not messages:
                groups.append("{}")
                continue
            groups.append(f"{service.get('name')}{group.capitalize()}")
            out.append(f"static constexpr wire::ServiceMessage {groups[-1]}[] = {{")
            for m in messages:
                response = f"&{m.response}::Schema" if m.response else "nullptr"
                out.append(f'    {{{m.id}, "{service.get("name")}.{m.name}", &{m.body}::Schema, {response}}},')
            out.append("};")
        name = service.get("name")
        return out + [f'constinit const wire::ServiceInfo {name}Info = {{"{name}", {", ".join(groups)}}};', ""]


def property_name(field):
    name = annotations(field).get("name", field.get("name"))
    return name[0].upper() + name[1:]


class Message:
    def __init__(self, schema, method):
        notes = annotations(method)
        self.name = method.get("name")
        self.group = "events" if "event" in notes else "oneways" if method.get("oneway") == "true" else "calls"
        self.id = notes.get("event") or notes.get("id") or fail(f"{schema.main.path}: {self.name} has no id")
        argument = method.find(XML + "arg")
        if argument is None:
            fail(f"{schema.main.path}: {self.name} has no record")
        self.body = schema.named(argument)[0]
        returns = method.find(XML + "returns")
        self.response = schema.named(returns)[0] if self.group == "calls" else None
        self.returns = f"::kivo::RpcCall<{self.response}>" if self.response else "void"


class Service:
    """The client and the server side of the file's service."""

    def __init__(self, schema, node):
        self.schema = schema
        self.name = node.get("name")
        self.messages = [Message(schema, m) for m in node.findall(XML + "method")]
        self.events = [m for m in self.messages if m.group == "events"]
        self.calls = [m for m in self.messages if m.group == "calls"]
        self.operations = [m for m in self.messages if m.group != "events"]
        self.info = f"::{schema.main.namespace}::{self.name}Info"
        self.space = "GameServer" if schema.main.namespace.startswith("DataGameServer") else "MainServer"

    @staticmethod
    def signature(message):
        return f"{message.returns} {message.name}(::kivo::Shared<{message.body}> message)"

    def client_header(self, records):
        out = ["#pragma once", '#include "game/net/rpc/ServiceClient.h"', f'#include "{records}"', "",
               f"namespace NetworkClient::{self.space} {{", "", f"class IService{self.name} {{", "public:",
               f"    virtual ~IService{self.name}() = default;", ""]
        out += [f"    ::kivo::Event<const {m.body}&> On{m.name};" for m in self.events] + [""] * bool(self.events)
        out += [f"    virtual {self.signature(m)} = 0;" for m in self.operations]
        out += ["};", "",
                f"class Service{self.name} final : public IService{self.name}, public ::kivo::ServiceClient {{", "public:",
                "    struct Ids {"]
        out += [f"        static constexpr int On{m.name} = {m.id};" for m in self.events]
        out += [f"        static constexpr int {m.name} = {m.id};" for m in self.calls]
        out += ["    };", "", f"    explicit Service{self.name}(::kivo::IRpcCallManager& callManager);", ""]
        out += [f"    {self.signature(m)} override;" for m in self.operations]
        out += ["", "private:", "    void Deliver(int messageId, const ::kivo::wire::Record& event) override;", "};", ""]
        return out + ["}"]

    def client_source(self, header):
        name = f"Service{self.name}"
        out = [f'#include "{header}"', "", f"namespace NetworkClient::{self.space} {{", "",
               f"{name}::{name}(::kivo::IRpcCallManager& callManager) : ServiceClient(callManager, {self.info}) {{}}", ""]
        for m in self.operations:
            signature = self.signature(m).replace(f" {m.name}(", f" {name}::{m.name}(", 1)
            body = f"Send({m.id}, std::move(message));"
            if m.response:
                body = f"return {m.returns}(Call({m.id}, std::move(message), {m.response}::Schema));"
            out.append(f"{signature} {{ {body} }}")
        if self.events:
            out += ["", f"void {name}::Deliver(int messageId, const ::kivo::wire::Record& event) {{",
                    "    switch (messageId) {"]
            out += [f"    case {m.id}: On{m.name}.Raise(static_cast<const {m.body}&>(event)); return;" for m in self.events]
            out += ["    }", "}"]
        else:
            out += ["", f"void {name}::Deliver(int, const ::kivo::wire::Record&) {{}}"]
        return out + ["", "}"]

    def server_header(self, records):
        out = ["#pragma once", '#include "protocol/server/ServiceHandler.h"', f'#include "{records}"', "",
               f"namespace DevServer::{self.space} {{", "",
               "// Override what the server answers; every other call is answered with an error.",
               f"class {self.name}Handler : public ::kivo::ServiceHandler {{", "public:",
               f"    {self.name}Handler();", ""]
        for m in self.operations:
            out.append(f"    virtual {m.response or 'void'} {m.name}(const {m.body}& message);")
        out += [""] * bool(self.events)
        out += [f"    void Push{m.name}(const {m.body}& event) {{ Push({m.id}, event); }}" for m in self.events]
        out += ["", "private:",
                "    ::kivo::wire::SharedRecord Handle(int messageId, const ::kivo::wire::Record& message) override;", "};", ""]
        return out + ["}"]

    def server_source(self, header):
        name = f"{self.name}Handler"
        out = [f'#include "{header}"', "", f"namespace DevServer::{self.space} {{", "",
               f"{name}::{name}() : ServiceHandler({self.info}) {{}}", ""]
        for m in self.operations:
            out.append(f"{m.response or 'void'} {name}::{m.name}(const {m.body}&) {{ throw ::kivo::NotAnswered(); }}")
        if not self.operations:
            out += ["", f"::kivo::wire::SharedRecord {name}::Handle(int, const ::kivo::wire::Record&) {{ return {{}}; }}"]
            return out + ["", "}"]
        out += ["", f"::kivo::wire::SharedRecord {name}::Handle(int messageId, const ::kivo::wire::Record& message) {{",
                "    switch (messageId) {"]
        for m in self.operations:
            call = f"{m.name}(static_cast<const {m.body}&>(message))"
            out.append(f"    case {m.id}: " + (f"return ::kivo::Shared<{m.response}>({call});" if m.response
                                               else f"{call}; break;"))
        return out + ["    }", "    return {};", "}", "", "}"]


def write(path, lines):
    """Leaves a file that is already right alone, so that nothing is compiled for it."""
    text = "\n".join(lines).replace("\n\n\n", "\n\n") + "\n"
    path.parent.mkdir(parents=True, exist_ok=True)
    if not path.exists() or path.read_text() != text:
        path.write_text(text)


def main():
    arguments = argparse.ArgumentParser()
    arguments.add_argument("part", choices=["records", "clients", "server"])
    arguments.add_argument("schema", type=lambda p: Path(p).resolve())
    arguments.add_argument("--root", type=lambda p: Path(p).resolve(), required=True)
    arguments.add_argument("--prefix", required=True)
    arguments.add_argument("--out", type=Path, required=True)
    arguments.add_argument("--depfile", type=Path)
    given = arguments.parse_args()

    schema = Schema(given.schema, given.root)

    def include(file, part="records"):
        return f"{given.prefix}/{part}/{schema.below_root(file)}.h"

    header = include(given.schema, given.part)
    if given.part == "records":
        records = Records(schema, include)
        files = records.header(), records.source(header)
    else:
        if len(schema.main.services) != 1:
            fail(f"{given.schema} should hold one service")
        service = Service(schema, schema.main.services[0])
        if given.part == "clients":
            files = service.client_header(include(given.schema)), service.client_source(header)
        else:
            files = service.server_header(include(given.schema)), service.server_source(header)
    target = given.out / header
    write(target, files[0])
    write(target.with_suffix(".cpp"), files[1])
    if given.depfile:
        given.depfile.parent.mkdir(parents=True, exist_ok=True)
        escaped = [str(f).replace(" ", "\\ ") for f in (target, *schema.files.values())]
        given.depfile.write_text(f"{escaped[0]}: " + " ".join(escaped[1:]) + "\n")


main()
