#pragma once
#include <exception>
#include <string>

#include "engine/Log.h"

namespace engine {

class Object;

// Runs a callback and returns true. If it throws, logs the exception with `where` and returns false.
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

// Logs an exception from an object's callback, with the object's class and, for components, its path in the scene.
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
