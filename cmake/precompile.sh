#!/bin/sh
# Runs the compiler and writes a check sum beside the precompiled header that it made: by that the cache knows the header
# without reading its 114 MB for every file.
"$@" || exit
for word in "$@"; do
    case $word in *.gch) sha256sum <"$word" >"$word.sum" ;; esac
done
