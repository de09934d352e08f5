/*
 * Runs the registered benchmarks with the console silenced, and returns 1 when an argument is not
 * recognized.
 */
#include <benchmark/benchmark.h>

#include "engine/device/Console.h"

int main(int argc, char** argv) {
    using namespace Orvan;
    Console::SetSink([](ConsoleLevel, const std::string&) {}); // the log would hide the figures
    benchmark::Initialize(&argc, argv);
    if (benchmark::ReportUnrecognizedArguments(argc, argv)) return 1;
    benchmark::RunSpecifiedBenchmarks();
}
