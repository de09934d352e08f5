/*
 * Collects file names until the frame ends, then has the installed writer draw each one.
 */
#include "engine/device/ScreenCapture.h"

#include <vector>

#include "base/Error.h"
#include "engine/device/Console.h"

namespace Orvan {
namespace {

std::vector<std::string> sRequests;

} // namespace

void ScreenCapture::Request(const std::string& file) {
    sRequests.push_back(file);
}

void ScreenCapture::WriteAll() {
    // The list is emptied first: a request made while writing waits for the next call.
    for (const std::string& file : std::exchange(sRequests, {})) {
        try {
            if (!writer) throw Error("nobody draws the screen");
            writer(file);
        } catch (const std::exception& failure) {
            Console::Exception("picture of the screen " + file, failure);
        }
    }
}

} // namespace Orvan
