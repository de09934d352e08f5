#include "core/content/ManifestModel.h"
#include "engine/device/Console.h"

using namespace Orvan;

// What a content server may send as a manifest: packed, and as its text.
extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    Console::SetSink([](ConsoleLevel, const std::string&) {});
    const std::string text(data, data + size);
    ManifestModel& model = *New<ManifestModel>();
    model.LoadLocal("a.vexel3d,00,1");
    try {
        ManifestModel::MainifestToString(Bytes(data, data + size));
    } catch (const Error&) {
    }
    try {
        model.LoadRemote(text);
    } catch (const Error&) {
    }
    model.Diff();
    model.GetTotalSizeStr();
    ObjectHeap::Destroy(model);
    ObjectHeap::Collect();
    return 0;
}
