#include "patches/PatchSlot.h"

#include "patches/Interpreter.h"

// The linker sets these to the beginning and the end of the section with all slots.
extern "C" {
[[gnu::weak, gnu::visibility("hidden")]] extern PatchSlot __start_patch_slots[], __stop_patch_slots[];
}

namespace {

// Patch slots, keyed by class and then by the operation's name. Each operation is listed both by its name alone, as
// "Open", and with its parameters, as "Open(int)".
using Operations = std::map<std::string, std::map<std::string, std::vector<PatchSlot*>, std::less<>>, std::less<>>;

// Adds a slot under the names in its signature: "static const Plot &City::Open(int) const"
void Add(Operations& known, PatchSlot& slot) {
    const std::string_view signature = slot.operation->signature;
    size_t name = 0, parameters = 0;
    for (int depth = 0; depth > 0 || signature[parameters] != '('; ++parameters) {
        const char letter = signature[parameters];
        depth += (letter == '<') - (letter == '>');
        if (depth == 0 && (letter == ' ' || letter == '&' || letter == '*')) name = parameters + 1;
    }
    size_t end = parameters;
    for (int depth = 0; end == parameters || depth > 0; ++end)
        depth += (signature[end] == '(') - (signature[end] == ')');
    const std::string_view full = signature.substr(name, parameters - name);
    const size_t scope = full.rfind("::");
    auto& operations = known[std::string(full.substr(0, scope))];
    const std::string operation(full.substr(scope + 2));
    operations[operation].push_back(&slot);
    operations[operation + std::string(signature.substr(parameters, end - parameters))] = {&slot};
}

const Operations& KnownOperations() {
    static const Operations operations = [] {
        Operations known;
        for (PatchSlot& slot : PatchSlot::All()) Add(known, slot);
        return known;
    }();
    return operations;
}

}  // namespace

void StartForPatch(Component* owner, Routine routine) {
    if (!owner) throw WrongValue("only the routines of a component can be started");
    owner->StartRoutine(std::move(routine));
}

Routine NoSteps() { co_return; }

LooseFunction CallbackForPatch(const Ref<void>& function, Value (*call)(void* function, const Ref<void>* given),
                               const ScriptType* const* parameters) {
    return {[=](const Values& arguments) { return call(function.Get(), TakeAll(parameters, arguments).data()); }};
}

std::span<PatchSlot> PatchSlot::All() { return {__start_patch_slots, __stop_patch_slots}; }

bool PatchSlot::HasClass(std::string_view type) { return KnownOperations().contains(type); }

PatchSlot* PatchSlot::Find(std::string_view type, std::string_view operation) {
    const auto operations = KnownOperations().find(type);
    if (operations == KnownOperations().end()) return nullptr;
    const auto slots = operations->second.find(operation);
    if (slots == operations->second.end()) return nullptr;
    if (slots->second.size() == 1) return slots->second.front();
    std::string choice;
    for (const PatchSlot* slot : slots->second) choice += fmt::format("\n    {}", slot->operation->signature);
    throw WrongValue(fmt::format("say which {} is meant, with its parameters:{}", operation, choice));
}

Ref<void> PatchSlot::Run(std::initializer_list<const void*> given) {
    if (patch->isRunning) return nullptr;
    // The patch may set `patch` to null while it runs. The Patch itself lives on in its PatchScript.
    Patch& running = *patch;
    running.isRunning = true;
    Ref<void> result;
    try {
        Values loose;
        const ScriptType* const* type = operation->parameters;
        for (const void* argument : given) loose.push_back((*type++)->give(argument));
        result = operation->result->take(running.function.call(loose));
    } catch (const std::exception& fault) {
        LogError("The patch of {} fails: {}", operation->signature, fault.what());
        if (dynamic_cast<const Interpreter::Exhausted*>(&fault)) patch = nullptr;
    }
    running.isRunning = false;
    return result;
}

LooseFunction PatchableOperation::AsFunction() const {
    if (!invoke) throw WrongValue(fmt::format("only the patch of {} can call it", signature));
    return {[this](const Values& arguments) { return invoke(TakeAll(parameters, arguments).data()); }};
}
