#pragma once
#include <exception>
#include <string>

#include "engine/Log.h"

namespace engine {

class Object;

// Runs a callback so that its exception is logged with `where` and goes no further.
template <class Function>
bool Guarded(const char* where, Function&& function) {
    try {
        function();
        return true;
    } catch (const std::exception& failure) {
        LogError("{}: {}", where, failure.what());
        return false;
    }
}

// The same for an object's callback; the log names its class and its path in the scene.
void LogFailure(const Object& object, const char* callback, const std::exception& failure);

template <class Function>
bool Guarded(const Object& object, const char* callback, Function&& function) {
    try {
        function();
        return true;
    } catch (const std::exception& failure) {
        LogFailure(object, callback, failure);
        return false;
    }
}

}  // namespace engine
