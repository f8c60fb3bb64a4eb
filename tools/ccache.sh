#!/bin/sh
# Runs the compiler through ccache, in the way that precompiled headers need.
export CCACHE_DEPEND=1 CCACHE_SLOPPINESS=pch_defines,time_macros,include_file_mtime,include_file_ctime
exec ccache "$@"
