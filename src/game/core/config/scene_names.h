#pragma once
#include <string>

// The scenes that follow each other, by their names in the build. Those of battles stand with their kinds, in
// battle_kind.cpp.
namespace SceneNames {
inline const std::string Patcher = "Tarvex_PatcherScene";
inline const std::string Login = "Tarvex_LoginScene";
inline const std::string Loading = "Tarvex_LoadingScene";
inline const std::string Main = "Tarvex_MainScene";
inline const std::string CleanUp = "Tarvex_CleanUpScene";
}
