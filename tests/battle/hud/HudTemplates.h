#pragma once

#include "support/AssetLoader.h"

namespace Orvan {

// Gives the loader what texts and bars are made of.
inline void AddHudTemplates(AssetLoader& loader) {
    const std::string image = R"("components": [{"type": "Orvan.ImageEx"}])";
    const std::string text = R"("components": [{"type": "Orvan.Text"}])";
    const auto child = [](const std::string& name, const std::string& content) {
        return R"({"name": ")" + name + R"(", "rect": {}, )" + content + "}";
    };
    const auto with = [](const std::string& children) { return R"("children": [)" + children + "]"; };
    const std::string top = child("top", with(child("turn", with(child("text", text)))));

    for (const char* name :
         {"DamageNormal", "DamageCrit", "DamagePVPNormal", "DamagePVPCrit", "DamagePVPTotal", "DamageBuff",
          "PVPAddHpText", "DodgeText", "GuardText", "InvinsibleText"})
        loader.AddTemplate("Battle/UI/" + std::string(name) + ".prefab", child("text", with(top)));
    for (const char* name : {"DamageTotal", "DamageTotal_02"})
        loader.AddTemplate("Battle/UI/" + std::string(name) + ".prefab",
                           child("text", with(child(name, with(top)))));

    const std::string bar =
        R"("components": [{"type": "Orvan.Slider"}], )" +
        with(child("Fill_bg", image) + "," + child("Fill Area", with(child("Fill", image))) + "," +
             child("txt_HpCount", text) + "," + child("img_defence", image));
    for (const char* name : {"NormalHp", "EliteHp", "BossHp", "SpecialHp", "ChantBar"})
        loader.AddTemplate("Battle/UI/" + std::string(name) + ".prefab", child(name, bar));

    const std::string slider = R"("components": [{"type": "Orvan.Slider"}])";
    const std::string heroBar =
        R"("components": [{"type": "Orvan.Animator"}, {"type": "Orvan.CanvasGroup"}], )" +
        with(child("sld_hp", slider) + "," + child("sld_handle", slider) + "," + child("sld_shield", slider) +
             "," + child("rect_buff", with("")) + "," + child("img_tribal", image) + "," +
             child("txt_level", text));
    for (const char* name : {"PVPHPBar", "PVPDefenderHPBar"})
        loader.AddTemplate("Battle/UI/" + std::string(name) + ".prefab", child(name, heroBar));
    loader.AddTemplate("UIParts/Battle/prefab_buff_info.prefab",
                       child("buff", with(child("img_icon", image))));
}

} // namespace Orvan
