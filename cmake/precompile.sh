#!/bin/sh
# Runs the compiler, and writes a check sum beside the precompiled header: by that the cache knows the header without
# reading its 114 MB for every file. It is the sum of the text that went in, since the same text comes out otherwise in
# each clone.
for word in "$@"; do
    case $word in *.gch) "$@" -E -P && sha256sum <"$word" >"$word.sum" || exit ;; esac
done
exec "$@"
