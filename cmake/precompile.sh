#!/bin/sh
# Runs the compiler, and writes a check sum beside the precompiled header: by that the compiler's cache knows
# the header without reading its 114 MB for every file. It is the sum of the header's source text, since the
# same text compiles to other bytes in each clone.
for word in "$@"; do
    case $word in *.gch) "$@" -E -P && sha256sum <"$word" >"$word.sum" || exit ;; esac
done
exec "$@"
