#include "engine/assets/AudioClip.h"

#include "base/Text.h"

namespace Orvan {

ORVAN_DEFINE(AudioClip)

namespace {

constexpr std::string_view kPage = "OggS"; // begins each page

// The little-endian number at that place; 0 beyond the end.
template <class T> T NumberAt(std::string_view data, std::size_t place) {
    T number = 0;
    if (place <= data.size() && data.size() - place >= sizeof(T))
        std::memcpy(&number, data.data() + place, sizeof(T));
    return number;
}

// The first page tells the samples a second, the last one how many samples there are.
float LengthOf(std::string_view sound) {
    constexpr std::size_t kHead = 27; // of a page, before its table of sizes
    if (!sound.starts_with(kPage)) return 0;
    const std::size_t stream = kHead + NumberAt<std::uint8_t>(sound, kHead - 1);
    if (stream > sound.size() || !sound.substr(stream).starts_with("\1vorbis")) return 0;
    const auto rate = NumberAt<std::uint32_t>(sound, stream + 12);
    const auto samples = NumberAt<std::int64_t>(sound, sound.rfind(kPage) + 6);
    return rate > 0 && samples > 0 ? static_cast<float>(samples) / static_cast<float>(rate) : 0;
}

} // namespace

bool AudioClip::IsEven() const {
    constexpr std::string_view kStart = "\1vorbis"; // begins each part, with its channels and rate
    const std::string_view sound = AsText(mContent);
    const std::size_t first = sound.find(kStart);
    for (std::size_t part = first; part != sound.npos; part = sound.find(kStart, part + 1))
        if (sound.substr(part, 16) != sound.substr(first, 16)) return false;
    return true;
}

AudioClip::AudioClip(Bytes content) : mContent(std::move(content)), mLength(LengthOf(AsText(mContent))) {}

} // namespace Orvan
