#pragma once
#include <string>
#include <string_view>

class Referable;

// The name of an object; for a component, that of its object.
const std::string& nameOfAsset(const Referable& asset);
// Of a project path: the file without folders and ending.
std::string_view fileNameOf(std::string_view assetPath);
// Below the resources folder: "UI/Icon" for Assets/Resources/UI/Icon.png. A path that lies elsewhere only loses its
// ending.
std::string resourcesPathOf(std::string_view assetPath);

inline constexpr std::string_view RESOURCES_FOLDER = "Assets/Resources/";
