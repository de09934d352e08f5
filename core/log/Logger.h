#pragma once

#include <concepts>
#include <exception>
#include <memory>
#include <string>

#include "base/Value.h"

namespace Orvan {

// Where log entries go. Called from any thread.
class ILog {
public:
    virtual ~ILog() = default;
    virtual void Info(const std::string& text) = 0;
    virtual void Error(const std::string& text) = 0;
    virtual void Warning(const std::string& text) = 0;
    virtual void Normal(const std::string& text) = 0;
    virtual void LogException(const std::exception& exception) = 0;
};

// The sink in use: the engine's console.
class VexelLog : public ILog {
public:
    void Info(const std::string& text) override;
    void Error(const std::string& text) override;
    void Warning(const std::string& text) override;
    void Normal(const std::string& text) override;
    void LogException(const std::exception& exception) override;
};

// The one way to the log, from any thread. Texts pass through unchanged.
class Logger {
public:
    static void Log(const std::string& text) { LogNormal(text); }
    static void LogNormal(const std::string& text);
    static void LogInfo(const std::string& text);
    static void LogWarning(const std::string& text);
    static void LogError(const std::string& text);
    static void LogError(const std::exception& exception); // kind, message and stack
    // For faults of content that come in every frame.
    static void LogErrorOnce(const std::string& text);
    static void LogWarningOnce(const std::string& text);

    // The value's text, "none" for nothing.
    template <std::same_as<Value> V> static void LogError(const V& value) { LogError(value.ToText()); }
    static void LogException(const std::exception& exception);

private:
    static ILog& Sink();
};

} // namespace Orvan
