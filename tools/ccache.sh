#!/bin/sh
# Runs the compiler through ccache, with the options that precompiled headers need. If the cache folder cannot be
# written, the compiler runs without ccache.
cache=${CCACHE_DIR:-${XDG_CACHE_HOME:-${HOME:-}/.cache}/ccache}
mkdir -p "$cache" 2> /dev/null && [ -w "$cache" ] || exec "$@"
export CCACHE_DEPEND=1 CCACHE_SLOPPINESS=pch_defines,time_macros,include_file_mtime,include_file_ctime
exec ccache "$@"
