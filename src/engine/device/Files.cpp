#include "engine/device/Files.h"

#include <unistd.h>

#include <cerrno>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <filesystem>
#include <system_error>

#include "engine/Engine.h"

namespace engine {

namespace fs = std::filesystem;

namespace {

class Folders : public Module {
public:
    ~Folders() override {
        if (scratch.empty()) return;
        std::error_code ignored;
        fs::remove_all(scratch, ignored);
    }
    const std::string& Device() {
        if (device.empty()) {
            std::string name = (fs::temp_directory_path() / "karnvelde-XXXXXX").string();
            if (!mkdtemp(name.data())) throw FileError(name + ": " + std::strerror(errno));
            device = scratch = name;
        }
        return device;
    }
    std::string device, scratch;
    std::string package = (fs::read_symlink("/proc/self/exe").parent_path() / "package").string();
};

std::string MakeFolder(const char* name) {
    const std::string folder = Engine::Get<Folders>().Device() + "/" + name;
    Files::CreateFolder(folder);
    return folder;
}

[[noreturn]] void Fail(const std::string& path, const std::string& reason) { throw FileError(path + ": " + reason); }

void Check(const std::string& path, const std::error_code& error) {
    if (error) Fail(path, error.message());
}

struct Closer {
    void operator()(std::FILE* file) const { std::fclose(file); }
};
using File = std::unique_ptr<std::FILE, Closer>;

File Open(const std::string& path, const char* mode) {
    File file(std::fopen(path.c_str(), mode));
    if (!file) Fail(path, std::strerror(errno));
    return file;
}

// Returns whether a file must survive a power failure. Temporary files needn't, and waiting for the disk takes long.
bool IsLasting(const std::string& path) {
    static const std::string temporary = fs::temp_directory_path().string();
    return !path.starts_with(temporary);
}

void WriteAll(const std::string& path, const char* mode, std::span<const uint8_t> content) {
    const fs::path folder = fs::path(path).parent_path();
    if (!folder.empty()) Files::CreateFolder(folder.string());
    File file = Open(path, mode);
    bool isWritten = std::fwrite(content.data(), 1, content.size(), file.get()) == content.size();
    isWritten = std::fflush(file.get()) == 0 && isWritten;
    // The content must be on the disk before the file replaces an older one.
    if (isWritten && *mode == 'w' && IsLasting(path)) isWritten = fsync(fileno(file.get())) == 0;
    if (!isWritten) Fail(path, std::strerror(errno));
}

}  // namespace

std::string Files::PrivateFolder() { return MakeFolder("files"); }
std::string Files::CacheFolder() { return MakeFolder("cache"); }
std::string Files::PersistentFolder() { return MakeFolder("data"); }
std::string Files::PackageFolder() { return Engine::Get<Folders>().package; }
void Files::SetDeviceFolder(std::string folder) { Engine::Get<Folders>().device = std::move(folder); }
void Files::SetPackageFolder(std::string folder) { Engine::Get<Folders>().package = std::move(folder); }

bool Files::Exists(const std::string& path) {
    std::error_code missing;
    return fs::is_regular_file(Resolve(path), missing);
}

bool Files::FolderExists(const std::string& path) {
    std::error_code missing;
    return fs::is_directory(Resolve(path), missing);
}

int64_t Files::Size(const std::string& path) {
    std::error_code error;
    const auto size = fs::file_size(Resolve(path), error);
    Check(path, error);
    return static_cast<int64_t>(size);
}

Bytes Files::Read(const std::string& path) {
    const std::string real = Resolve(path);
    if (FolderExists(real)) Fail(path, "is a folder");
    const File file = Open(real, "rb");
    Bytes content;
    std::error_code unknown;
    const auto size = fs::file_size(real, unknown);
    if (!unknown) content.reserve(size + 1);
    size_t length = 0;
    do {
        content.resize(std::max<size_t>(content.capacity(), length + 4096));
        length += std::fread(content.data() + length, 1, content.size() - length, file.get());
    } while (length == content.size());
    if (std::ferror(file.get())) Fail(path, std::strerror(errno));
    content.resize(length);
    return content;
}

std::string Files::ReadText(const std::string& path) {
    const Bytes content = Read(path);
    std::string_view text = AsText(content);
    if (text.starts_with("\xEF\xBB\xBF")) text.remove_prefix(3);
    return std::string(text);
}

void Files::Write(const std::string& path, std::span<const uint8_t> content) {
    const std::string unfinished = path + ".new";
    try {
        WriteAll(unfinished, "wb", content);
        Move(unfinished, path);
    } catch (const FileError&) {
        std::error_code ignored;
        fs::remove(unfinished, ignored);
        throw;
    }
}

void Files::Append(const std::string& path, std::span<const uint8_t> content) { WriteAll(path, "ab", content); }

void Files::CreateFolder(const std::string& path) {
    std::error_code error;
    fs::create_directories(path, error);
    Check(path, error);
}

void Files::Copy(const std::string& from, const std::string& to) { Write(to, Read(from)); }

void Files::Move(const std::string& from, const std::string& to) {
    std::error_code error;
    fs::rename(from, to, error);
    Check(to, error);
}

void Files::Delete(const std::string& path) {
    std::error_code error;
    fs::remove_all(path, error);
    Check(path, error);
}

namespace {
template <class Iterator, class Wanted>
std::vector<std::string> ListNames(const std::string& folder, const Wanted& isWanted) {
    const fs::path root = Files::Resolve(folder);
    std::error_code error;
    std::vector<std::string> names;
    for (Iterator entry(root, error), end; !error && entry != end; entry.increment(error))
        if (isWanted(*entry)) names.push_back(entry->path().lexically_relative(root).generic_string());
    Check(folder, error);
    std::sort(names.begin(), names.end());
    return names;
}
bool IsFile(const fs::directory_entry& entry) {
    std::error_code missing;
    return entry.is_regular_file(missing);
}
bool IsFolder(const fs::directory_entry& entry) {
    std::error_code missing;
    return entry.is_directory(missing);
}
}  // namespace

std::vector<std::string> Files::List(const std::string& folder) {
    return ListNames<fs::directory_iterator>(folder, IsFile);
}
std::vector<std::string> Files::ListAll(const std::string& folder) {
    return ListNames<fs::recursive_directory_iterator>(folder, IsFile);
}
std::vector<std::string> Files::ListFolders(const std::string& folder) {
    return ListNames<fs::directory_iterator>(folder, IsFolder);
}

int64_t Files::FreeSpace(const std::string& folder) {
    std::error_code error;
    const fs::space_info space = fs::space(folder, error);
    return error ? -1 : static_cast<int64_t>(space.available);
}

std::optional<std::string> Files::Inside(const std::string& folder, std::string_view name) {
    // Names with a backslash are refused. On other systems it separates folders, and archives made there may contain
    // it.
    if (name.empty() || name.find_first_of(std::string_view("\\\0", 2)) != name.npos) return std::nullopt;
    const fs::path path(name);
    if (path.is_absolute() || !path.has_filename()) return std::nullopt;
    for (const fs::path& part : path)
        if (part == ".." || part == ".") return std::nullopt;
    return (fs::path(folder) / path).string();
}

std::string Files::Resolve(std::string_view path) {
    constexpr std::string_view scheme = "jar:file://", insideArchive = "!/assets/", beside = "!assets/";
    const bool asAddress = path.starts_with(scheme);
    if (asAddress) path.remove_prefix(scheme.size());
    const std::string_view mark = asAddress ? insideArchive : beside;
    const size_t end = path.find(mark);
    if (end == path.npos) return std::string(path);
    return fmt::format("{}/{}", path.substr(0, end), path.substr(end + mark.size()));
}

}  // namespace engine
