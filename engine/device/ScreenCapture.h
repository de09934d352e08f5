#pragma once

#include <string>

namespace Orvan {

class Texture;

// Pictures of the whole screen, taken at the end of a frame by whoever can draw.
class ScreenCapture {
public:
    // Writes a PNG file when the running frame ends.
    static void Request(const std::string& file);

    // Draws the present state into the file; throws when it cannot. Null: nobody draws.
    static inline void (*writer)(const std::string& file) = nullptr;
    // The same, into a new texture.
    static inline Texture* (*reader)() = nullptr;

private:
    friend class EngineLoop;
    static void WriteAll(); // a failure is logged
};

} // namespace Orvan
