#pragma once
#include <string>

#include "engine/Object.h"
#include "engine/Ref.h"

namespace engine {

// Something that is loaded by its name: a picture, material, sound or template. In a template, an attribute fills a
// field of type Ref<…> by naming the asset.
class Asset : public Object {
public:
    const std::string& Name() const { return name_; }
    void SetName(std::string name) { name_ = std::move(name); }

private:
    std::string name_;
};

}  // namespace engine
