#pragma once

#include "platform/host/IPlatform.h"

namespace Orvan {

// A device without any services. Logging in succeeds at once.
class PlatformNoSDK : public IPlatform {
public:
    void LoginResult(const std::string& data) final;
    void OnLogOut(const std::string& data) final;
    void JavaToVexel(const std::string& data) final;
    void VexelToPlatform(const std::string& type, const std::string& data) final;

    void Install(const std::string&) override {}
    void Restart(int) override { OnLogOut("restart"); }
    void Login(const std::string& data) override { LoginResult(data); }
    void Pay(const std::string&) override {}
    void PayResult(const std::string&) override {}
    void Logout(const std::string&) override {}
    void CheckPay() override {}
    void Quit(const std::string&) override {}
    void SendNotification(const std::string&, const std::string&, int, bool, int, int) override {}
    void ClearNotification() override {}
    int GetNetSpeed() override { return 0; }
    std::string GetChannelId() override { return {}; }
    void SwitchAccount() override {}
    void SubmitRoleData(const std::string&) override {}
    void ReportChat(const std::string&, const std::string&, const std::string&, const std::string&, int,
                    const std::string&, const std::string&) override {}
    std::string GetGameName() override { return "Zorune"; }
    int GetUseMemory() override { return 0; }
    std::string GetBirthdayFromSDK() override { return {}; }
    Rect GetSafeArea() override;
    void OnSaveImageToAlbum(const std::string&, const ScriptFunction&) override {}

protected:
    virtual void CallVexelToPlatform(const std::string& json);
};

} // namespace Orvan
