#pragma once

#include "core/MonoSingleton.h"
#include "platform/host/IPlatform.h"

namespace Orvan {

// The game's one way to the host. The host sends its messages to this behaviour's object by the names of the
// methods.
class ComPlatform : public SingletonBehaviour<ComPlatform> {
    ORVAN_TYPE(ComPlatform, SBehaviour)
    static void Describe(TypeInfo& type);

public:
    std::unique_ptr<IPlatform> mPlatform;

    ComPlatform(); // ready even on an object that is hidden

    static void SetIsUseAntiAddiction(int ret); // whether the host limits the time of play
    static bool IsHasSDK();                     // test builds have no services
    std::string Channel() { return GetChannelId(); }
    void GoUpdatePackage(const std::string& downloadUrl, const std::string& title,
                         const std::string& updateTip);

    // As `IPlatform` has them.
    void Install(const std::string& path) { mPlatform->Install(path); }
    void Restart(int miliSeconds) { mPlatform->Restart(miliSeconds); }
    void Login(const std::string& data) { mPlatform->Login(data); }
    void LoginResult(const std::string& data) { mPlatform->LoginResult(data); }
    void Pay(const std::string& data) { mPlatform->Pay(data); }
    void PayResult(const std::string& data) { mPlatform->PayResult(data); }
    void Logout(const std::string& data) { mPlatform->Logout(data); }
    void CheckPay() { mPlatform->CheckPay(); }
    void Quit(const std::string& data) { mPlatform->Quit(data); }
    void SendNotification(const std::string& title, const std::string& content, int time, bool isLoop, int id,
                          int schedule) {
        mPlatform->SendNotification(title, content, time, isLoop, id, schedule);
    }
    void ClearNotification() { mPlatform->ClearNotification(); }
    int GetNetSpeed() { return mPlatform->GetNetSpeed(); }
    std::string GetChannelId() { return mPlatform->GetChannelId(); }
    void SwitchAccount() { mPlatform->SwitchAccount(); }
    void SubmitRoleData(const std::string& data) { mPlatform->SubmitRoleData(data); }
    void ReportChat(const std::string& content, const std::string& type, const std::string& accountId,
                    const std::string& accountName, int level, const std::string& serverId,
                    const std::string& serverName) {
        mPlatform->ReportChat(content, type, accountId, accountName, level, serverId, serverName);
    }
    void OnLogOut(const std::string& data) { mPlatform->OnLogOut(data); }
    std::string GetGameName() { return mPlatform->GetGameName(); }
    void JavaToVexel(const std::string& data) { mPlatform->JavaToVexel(data); }
    int GetUseMemory() { return mPlatform->GetUseMemory(); }
    std::string GetBirthdayFromSDK() { return mPlatform->GetBirthdayFromSDK(); }
    Rect GetSafeArea() { return mPlatform->GetSafeArea(); }
    void OnSaveImageToAlbum(const std::string& fileName, const ScriptFunction& callback) {
        mPlatform->OnSaveImageToAlbum(fileName, callback);
    }
    void VexelToPlatform(const std::string& type, const std::string& data) {
        mPlatform->VexelToPlatform(type, data);
    }

protected:
    void InitMono() override;
};

} // namespace Orvan
