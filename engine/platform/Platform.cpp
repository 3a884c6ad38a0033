/*
 * Describes the running program once, on the first call, and hands out that same changeable object
 * from then on. The build id is read from the notes of the program as it lies in memory, so no
 * file is opened for it.
 */
#include "engine/platform/Platform.h"

#include <SDL.h>
#include <link.h>
#include <sodium.h>

#include <string_view>

namespace engine {

namespace {

/// The linker's note in the program, of the segment's notes; empty when it left none.
std::string BuildIdAmong(const char* notes, std::size_t size) {
    // The name and the content of a note each fill up to four bytes: 4 stay 4, 5 become 8.
    const auto padded = [](std::size_t bytes) { return (bytes + 3) / 4 * 4; };
    for (std::size_t at = 0; at + sizeof(ElfW(Nhdr)) <= size;) {
        const auto& note = *reinterpret_cast<const ElfW(Nhdr)*>(notes + at);
        const char* const name = notes + at + sizeof note;
        const char* const content = name + padded(note.n_namesz);
        // Note types are numbered by each owner for itself, so the number counts only together
        // with the owner's name.
        if (note.n_type == NT_GNU_BUILD_ID && std::string_view(name, 3) == "GNU") {
            // The hex writer also puts a zero at the end, so 20 bytes need 41 characters; the last
            // is dropped again.
            std::string digits(2 * note.n_descsz + 1, '\0');
            sodium_bin2hex(digits.data(), digits.size(), reinterpret_cast<const unsigned char*>(content),
                           note.n_descsz);
            digits.pop_back();
            return digits;
        }
        at += sizeof note + padded(note.n_namesz) + padded(note.n_descsz);
    }
    return {};
}

std::string ReadBuildId() {
    std::string id;
    // The program itself comes first.
    dl_iterate_phdr(
        [](dl_phdr_info* program, std::size_t, void* found) {
            std::string& build = *static_cast<std::string*>(found);
            for (int i = 0; i < program->dlpi_phnum && build.empty(); ++i)
                if (const ElfW(Phdr)& part = program->dlpi_phdr[i]; part.p_type == PT_NOTE)
                    build =
                        BuildIdAmong(reinterpret_cast<const char*>(program->dlpi_addr + part.p_vaddr), part.p_memsz);
            // Anything but zero ends the walk, so the libraries that follow the program are not
            // searched.
            return 1;
        },
        &id);
    return id;
}

Platform Describe() {
    Platform platform;
    platform.Name = SDL_GetPlatform();
    platform.BuildId = ReadBuildId();
#ifndef NDEBUG
    platform.IsDevelopment = true;
#endif
    return platform;
}

} // namespace

Platform& Platform::Current() {
    static Platform platform = Describe();
    return platform;
}

} // namespace engine
