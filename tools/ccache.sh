#!/bin/sh
# Runs the compiler through ccache. A precompiled header that is made anew must not find the old one:
# ccache would take that for its input and could hand out a stale result.
case " $* " in
*" -x c++-header "*)
    for argument; do
        case $argument in *.gch) rm -f "$argument" ;; esac
    done
    ;;
esac
exec ccache "$@"
