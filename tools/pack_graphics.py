#!/usr/bin/env python3
"""Packs a picture as a protected graphics file (.mgf): pack_graphics.py PICTURE FILE"""
import struct
import sys
import zlib

source, target = sys.argv[1:]
with open(source, "rb") as file:
    plain = file.read()
with open(target, "wb") as file:
    file.write(b"SDPG" + struct.pack("<II", len(plain), zlib.crc32(plain)) + zlib.compress(plain))
