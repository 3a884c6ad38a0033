#pragma once

#include <cstdint>
#include <cstring>
#include <vector>

namespace engine {

/// The bytes from which the blocks of one picture are cut. Each begins where the card allows it.
class BlockStream {
public:
    void Begin() {
        _bytes.clear();
        ++_picture;
    }
    /// Numbers the pictures, so that others can note what they have put here already.
    std::uint64_t Picture() const { return _picture; }

    std::uint32_t Reserve(std::size_t size) {
        const std::size_t start = (_bytes.size() + Alignment - 1) / Alignment * Alignment;
        _bytes.resize(start + size);
        return static_cast<std::uint32_t>(start);
    }
    std::uint32_t Put(const void* data, std::size_t size) {
        const std::uint32_t start = Reserve(size);
        std::memcpy(&_bytes[start], data, size);
        return start;
    }
    /// Holds until the next call that adds.
    template <typename T>
    T* At(std::uint32_t start) {
        return reinterpret_cast<T*>(&_bytes[start]);
    }
    const std::vector<std::uint8_t>& Bytes() const { return _bytes; }

private:
    static constexpr std::size_t Alignment = 256;

    std::vector<std::uint8_t> _bytes;
    std::uint64_t _picture = 0;
};

} // namespace engine
