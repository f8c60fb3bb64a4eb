#!/bin/sh
# Runs the compiler through ccache, with more care for precompiled headers.
case " $* " in
*" -x c++-header "*)
    # ccache would take the old one for an input of the new one.
    for argument; do
        case $argument in *.gch) rm -f "$argument" ;; esac
    done
    # The compiler knows the headers inside by their whole text, so a changed comment makes another one.
    export CCACHE_COMMENTS=1
    ;;
esac
exec ccache "$@"
