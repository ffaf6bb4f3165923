#pragma once
#include <string>

enum class StageType;

// The scenes that follow each other, by their names in the build.
namespace SceneNames {
inline const std::string Patcher = "Tarvex_PatcherScene";
inline const std::string Login = "Tarvex_LoginScene";
inline const std::string Loading = "Tarvex_LoadingScene";
inline const std::string Main = "Tarvex_MainScene";
inline const std::string CleanUp = "Tarvex_CleanUpScene";

// The course and the display of a battle, which come on top of the stage's map.
std::string battleOf(StageType type);
}
