/*
 * Measures the frame rate in OnFrame and draws it in DrawOverlay, with memory figures on request,
 * a tip and the newest errors. The error list is static, so errors can be added before a profiler
 * exists. Measurements and memory sums belong to each profiler.
 */
#include "core/log/OrvanProfiler.h"

#include <fmt/format.h>

#include "core/log/UtilLog.h"
#include "engine/EngineLoop.h"
#include "engine/assets/Texture.h"

namespace Orvan {

ORVAN_DEFINE(OrvanProfiler)

namespace {

constexpr std::size_t kMaxErrors = 500; // far more than a screen has room for

double Mebibytes(std::size_t bytes) {
    return static_cast<double>(bytes) / 1048576;
}

// Counts living objects times the size of their type; DrawOverlay adds the bytes of the textures
// to this.
std::size_t EngineObjectBytes() {
    std::size_t bytes = 0;
    for (const TypeInfo* type : TypeInfo::All()) {
        if (type->IsA(EngineObject::StaticType())) bytes += ObjectHeap::AliveCount(*type) * type->Size();
    }
    return bytes;
}

} // namespace

void OrvanProfiler::Describe(TypeInfo& type) {
    type.Field("fpsMeasuringDelta", &OrvanProfiler::fpsMeasuringDelta)
        .Field("fontSize", &OrvanProfiler::fontSize)
        .Field("IsShowResouce", &OrvanProfiler::IsShowResouce)
        .Field("strTip", &OrvanProfiler::strTip);
}

void OrvanProfiler::AddError(std::string tip) {
    // Drops the oldest line first, so the list never grows beyond kMaxErrors.
    if (_queueError.size() >= kMaxErrors) _queueError.erase(_queueError.begin());
    _queueError.push_back(std::move(tip));
}

void OrvanProfiler::AddErrorWithParams(const ValueList& params) {
    AddError(UtilLog::GetLog(params));
}

void OrvanProfiler::OnFrame() {
    ++m_FrameCount;
    timePassed += EngineTime::UnscaledDeltaTime();
    if (timePassed > fpsMeasuringDelta) {
        // Divides by the time that really passed, not by the nominal span: with frames of 0.1 s
        // the fourth one passes 0.33, and 4 / 0.4 gives 10 FPS.
        m_FPS = static_cast<float>(m_FrameCount) / timePassed;
        timePassed = 0;
        m_FrameCount = 0;
    }
}

void OrvanProfiler::DrawOverlay() {
    // A rate of exactly 15 is yellow and one of 25 blue; before the first measurement the rate is
    // 0 and red.
    const Color rateColor = m_FPS < 15 ? Color::Red : m_FPS < 25 ? Color::Yellow : Color::Blue;
    Gui::Label(fmt::format("{:.2f}FPS", m_FPS), {fontSize, rateColor});
    if (IsShowResouce) {
        // Summing goes through all types, so it is done in every 60th frame only; until then the
        // last figures stay, at first 0.
        if (EngineTime::FrameCount() % 60 == 0) {
            total = Texture::TotalByteSize();
            allTotal = total + EngineObjectBytes();
        }
        Gui::Label(fmt::format("texture mem: {:.2f}m", Mebibytes(total)));
        Gui::Label(fmt::format("total mem: {:.2f}m", Mebibytes(allTotal)));
    }
    Gui::SetColor(Color::Red);
    Gui::Label(strTip);
    Gui::NewestLabels(_queueError, {18, Color::Red});
}

} // namespace Orvan
