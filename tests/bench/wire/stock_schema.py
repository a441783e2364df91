#!/usr/bin/env python3
"""Writes stock Thrift C++ for a schema, in namespaces and with field names of its own.

    stock_schema.py SCHEMA OUT

Both kinds of records can then be in one program, and fields that are named like their type compile. Neither kind of
name reaches the wire. All sources are gathered in OUT/stock.cpp.
"""
import re
import subprocess
import sys
from pathlib import Path

schema, out = Path(sys.argv[1]).resolve(), Path(sys.argv[2])
done = {}


def copy(path):
    if path.stem in done:
        return
    text = path.read_text()
    done[path.stem] = None
    for name in re.findall(r'^\s*include\s+"([^"]+)"', text, re.M):
        copy((path.parent / name).resolve())
    text = re.sub(r'^(\s*include\s+")(?:.*/)?', r"\1", text, flags=re.M)
    text = re.sub(r"^service .*?^}", "", text, flags=re.M | re.S)
    text = re.sub(r"^namespace cpp \S+", f"namespace cpp Stock.{path.stem}", text, flags=re.M)
    text = re.sub(r"^(\s*-?\d+: optional (?:[\w.]+|\w+<.*?>+)) (\w+)", r"\1 f_\2", text, flags=re.M)
    done[path.stem] = out / "schema" / path.name
    done[path.stem].parent.mkdir(parents=True, exist_ok=True)
    done[path.stem].write_text(text)


copy(schema)
subprocess.run(["thrift", "--allow-neg-keys", "--gen", "cpp:no_skeleton", "-r", "-out", out, done[schema.stem]],
               check=True, stdout=subprocess.DEVNULL, stderr=subprocess.DEVNULL)
(out / "stock.cpp").write_text("".join(f'#include "{source.name}"\n' for source in sorted(out.glob("*_types.cpp"))))
