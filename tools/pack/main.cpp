/*
 * Checks a folder of assets, then packs it into bundles for a release. Returns 0 on success, 1
 * after an exception and 2 for wrong arguments.
 */
#include <cstdio>
#include <exception>

#include "core/startup/ContentCheck.h"
#include "io/assets/BundlePacker.h"
#include "platform/GameSettings.h"

int main(int argc, char** argv) {
    if (argc != 3) {
        std::fputs("usage: pack <folder of assets> <folder for the release>\n", stderr);
        return 2;
    }
    try {
        Orvan::GameSettings::Init();
        // An exception here prevents the packing.
        Orvan::CheckContent(argv[1]);
        std::printf("%d bundles\n", Orvan::PackRelease(argv[1], argv[2]));
        return 0;
    } catch (const std::exception& failure) {
        std::fprintf(stderr, "%s\n", failure.what());
        return 1;
    }
}
