#include "engine/data/Zip.h"

#include <zip.h>

namespace engine {

namespace {

constexpr zip_int64_t kMaxEntries = 100'000;

struct Discarder {
    void operator()(zip_t* archive) const { zip_discard(archive); }
};
using Archive = std::unique_ptr<zip_t, Discarder>;

[[noreturn]] void Fail(zip_error_t* error) {
    const std::string reason = zip_error_strerror(error);
    zip_error_fini(error);
    throw ZipError("archive: " + reason);
}

Archive Open(zip_source_t* source, int flags) {
    zip_error_t error;
    zip_error_init(&error);
    Archive archive(zip_open_from_source(source, flags, &error));
    if (!archive) {
        zip_source_free(source);
        Fail(&error);
    }
    return archive;
}

Bytes ReadEntry(zip_t* archive, zip_uint64_t index, uint64_t largest) {
    const std::unique_ptr<zip_file_t, decltype(&zip_fclose)> file(zip_fopen_index(archive, index, 0), zip_fclose);
    if (!file) Fail(zip_get_error(archive));
    // Counts the unpacked bytes, because the size that the archive states may be false.
    Bytes content;
    zip_int64_t got;
    do {
        const size_t length = content.size();
        content.resize(length + (1 << 16));
        got = zip_fread(file.get(), content.data() + length, 1 << 16);
        content.resize(length + static_cast<size_t>(std::max<zip_int64_t>(got, 0)));
        if (content.size() > largest) throw ZipError("archive: too large when unpacked");
    } while (got > 0);
    if (got < 0) Fail(zip_file_get_error(file.get()));
    return content;
}

}  // namespace

std::vector<ZipEntry> Unzip(std::span<const uint8_t> archive, uint64_t largest) {
    // The library would accept empty data as an archive without files.
    if (archive.empty()) throw ZipError("archive: empty");
    zip_error_t error;
    zip_error_init(&error);
    zip_source_t* source = zip_source_buffer_create(archive.data(), archive.size(), 0, &error);
    if (!source) Fail(&error);
    const Archive opened = Open(source, ZIP_RDONLY | ZIP_CHECKCONS);
    const zip_int64_t count = zip_get_num_entries(opened.get(), 0);
    if (count > kMaxEntries) throw ZipError("archive: too many files");
    std::vector<ZipEntry> entries;
    for (zip_int64_t i = 0; i < count; ++i) {
        const auto index = static_cast<zip_uint64_t>(i);
        const char* name = zip_get_name(opened.get(), index, 0);
        if (!name) Fail(zip_get_error(opened.get()));
        if (std::string_view(name).ends_with('/')) continue;  // skips folders
        entries.push_back({name, ReadEntry(opened.get(), index, largest)});
        largest -= entries.back().content.size();
    }
    return entries;
}

Bytes Zip(const std::vector<ZipEntry>& entries) {
    zip_error_t error;
    zip_error_init(&error);
    zip_source_t* source = zip_source_buffer_create(nullptr, 0, 0, &error);
    if (!source) Fail(&error);
    Archive archive = Open(source, ZIP_TRUNCATE);
    // Keeps the source after the archive is closed, because the finished bytes are read from it then.
    zip_source_keep(source);
    const std::unique_ptr<zip_source_t, decltype(&zip_source_free)> result(source, zip_source_free);
    for (const ZipEntry& entry : entries) {
        // With ZIP_FL_ENC_GUESS, a name's encoding is stored only if the name needs it. So all versions of the library
        // write the same bytes.
        zip_source_t* content = zip_source_buffer(archive.get(), entry.content.data(), entry.content.size(), 0);
        const zip_int64_t index =
            content ? zip_file_add(archive.get(), entry.name.c_str(), content, ZIP_FL_ENC_GUESS) : -1;
        if (index < 0) {
            zip_source_free(content);
            Fail(zip_get_error(archive.get()));
        }
        // A fixed date, so that the same files always give the same archive.
        zip_file_set_dostime(archive.get(), static_cast<zip_uint64_t>(index), 0, 0x21, 0);
    }
    if (zip_close(archive.get()) != 0) Fail(zip_get_error(archive.get()));
    (void)archive.release();

    zip_stat_t size;
    if (zip_source_stat(source, &size) != 0 || zip_source_open(source) != 0) Fail(zip_source_error(source));
    Bytes bytes(size.size);
    const zip_int64_t got = zip_source_read(source, bytes.data(), bytes.size());
    zip_source_close(source);
    if (got != static_cast<zip_int64_t>(bytes.size())) throw ZipError("archive: could not be read back");
    return bytes;
}

}  // namespace engine
